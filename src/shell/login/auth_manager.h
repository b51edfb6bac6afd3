// Signs the player in when the game opens, and leads him home. Only who can't be signed in that way sees a screen.
#pragma once
#include "component.h"

class AuthManager : public Component {
 public:
  void Start() override;

 private:
  Task<> SignIn();
  Task<bool> TryAutoLogin() const;
};
