// The panel in which a guide and an enemy speak. Lines are typed in real time while game time stands. A press of a
// finger, the mouse, Enter or Space completes the line, and the next one goes on.
// A panel that doesn't pause the game speaks aside: small, it lets every press through, and goes on by itself, in
// its own time: who fights presses all the while.
#pragma once
#include "screen.h"
#include "story_data.h"

class DialogueManager : public Screen {
  Q_OBJECT
  SHOWN(bool, isOpen)
  SHOWN(bool, isEnemySpeaking)
  SHOWN(QString, speakerName)
  SHOWN(QString, portrait)     // a sprite
  SHOWN(QStringList, sprites)  // all that this line shows: they are drawn ahead
  SHOWN(QString, currentFullSentence)
  SHOWN(QString, typed)  // its beginning
  SHOWN(bool, pauseGameOnDialogue, true)
  SHOWN(bool, isOverResult)  // the run has ended: it speaks in front of the result
  SHOWN(bool, isAbove)       // aside it speaks at the top, where the run has room for it
  SHOWN(bool, isUnderCards)  // aside it has only the strip below those of a level-up
  SHOWN(bool, isHeld)        // something covers it: the line waits

 public:
  using Callback = std::function<void()>;

  static inline const PerGame<Ref<DialogueManager>> Instance;
  static bool IsAnyOpen() { return *Instance && Instance->IsOpen(); }
  static bool IsInTheWay();  // keys are meant for it, also the one that closes it

  Asset<CharacterProfile> guideProfile, enemyProfile;
  float typingSpeed = .02f;    // s for a character
  float animationSpeed = .1f;  // s for a talking sprite
  bool isTyping = false;

  // Behind what is being said. All callbacks run when the panel closes; without lines, this one runs at once.
  void StartDialogue(const Conversation& lines, Callback finished = {});
  void DisplayNextSentence();
  bool IsOpen() const { return isOpen; }
  const QString& CurrentMessage() const { return currentFullSentence; }

  void Awake() override;
  void Update() override;
  void OnDisable() override { pause.reset(); }

 private:
  const Asset<CharacterProfile>& Speaker() const { return isEnemySpeaking ? enemyProfile : guideProfile; }
  void Say(const DialogueLine& line);
  void Type();
  void FinishTyping();
  bool IsRead() const;
  void End();

  Conversation sentences;
  std::vector<Callback> onFinished;
  TimeScale::Wish pause;
  QStringList talking;                  // the sprites of this line, while it is typed
  double lineBegan = 0, closedAt = -1;  // s of real time
};
