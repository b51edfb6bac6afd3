// How far a run has brought the player's quests.
#pragma once
#include <QMap>
#include <QString>

class QuestSteps {
 public:
  void Begin();  // with the run
  QString Farthest()
      const;  // in words, of the one that it has brought nearest to its end; none: it moved no quest

 private:
  QMap<int, int> before;  // progress, by quest
};
