#include "look_around.h"

#include "game.h"
#include "session_list.h"

namespace {

constexpr double patience = 8;  // s

// Gone with the task, however that ends.
struct Eyes {
  const Ref<GameObject> object = GameObject::Create("session list");
  const Ref<SessionList> list = (object->persistent = true, object->Add<SessionList>());
  Eyes() = default;
  Eyes(const Eyes&) = delete;
  ~Eyes() {
    if (object) Destroy(object);
  }
};

}  // namespace

Task<std::optional<std::vector<SessionInfo>>> LookAround() {
  const Eyes eyes;
  const Clock& clock = Game::Current().real;
  const double latest = clock.now + patience;
  while (!eyes.list->hasArrived && clock.now < latest) co_await NextFrame();
  if (!eyes.list->hasArrived) co_return std::nullopt;
  co_return eyes.list->sessions;
}
