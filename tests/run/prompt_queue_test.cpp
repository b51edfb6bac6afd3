#include "prompt_queue.h"

#include "game_test.h"
#include "run_test.h"

class PromptQueueTest : public GameTest {
 protected:
  static PromptQueue::ShowPrompt PromptNamed(const std::string& name, bool hasAnswers = true) {
    return [=] {
      recordedEvents->push_back(name);
      return hasAnswers;
    };
  }

  PromptQueue& prompts = *MakeRun()->prompts;
};

TEST_F(PromptQueueTest, ComeOneAfterAnotherAndTheRunGoesOnAfterTheLast) {
  prompts.Enqueue(PromptNamed("level"));
  prompts.Enqueue(PromptNamed("nothing to choose", false));
  prompts.Enqueue([]() -> bool { throw std::runtime_error("there is no panel"); });
  prompts.Enqueue(PromptNamed("dawn"));
  EXPECT_EQ(*recordedEvents, EventList{"level"});
  prompts.CloseOpenPrompt();
  EXPECT_EQ(*recordedEvents, (EventList{"level", "nothing to choose", "dawn"}));
  EXPECT_TRUE(game.IsPaused());
  prompts.CloseOpenPrompt();
  prompts.CloseOpenPrompt();  // one answer too many
  EXPECT_FALSE(game.IsPaused());
  expectedErrors = {"run/PromptQueue: there is no panel"};
}

TEST_F(PromptQueueTest, DoNotEndOtherPauses) {
  Game::Pause other = game.PauseGameplay();
  prompts.Enqueue(PromptNamed("level"));
  prompts.CloseOpenPrompt();
  EXPECT_TRUE(game.IsPaused());
  other = {};
  EXPECT_FALSE(game.IsPaused());
}
