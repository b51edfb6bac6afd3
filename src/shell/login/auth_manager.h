// Signs the player in when the game opens, and leads him home.
#pragma once
#include "component.h"

class AuthManager : public Component {
 public:
  void Start() override;

 private:
  Task<> SignIn();
};
