// Signs the player in automatically and opens the hub. Asks for a login if that fails, or after a logout.
#pragma once
#include "component.h"

class AuthManager : public Component {
 public:
  void Start() override;

 private:
  Task<> SignIn();
  Task<bool> TryAutoLogin() const;
};
