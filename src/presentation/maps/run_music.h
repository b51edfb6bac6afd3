// The music of a run: calm while few monsters are about, the wilder the more there are, and a boss has his own.
#pragma once
#include "component.h"
#include "scenery.h"

class RunMusic : public Component {
 public:
  MusicPlan pieces;

  void Update() override;

 private:
  const QString& Fitting() const;
  void Play(const QString& piece);

  QString playing;
  double begun = 0, crowded = 0, due = 0;  // s of the match: this piece; the last crowd; the next look
};
