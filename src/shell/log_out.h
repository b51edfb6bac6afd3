// Ends the login and goes back to where one signs in.
#pragma once
#include "component.h"
#include "per_game.h"

class LogOut : public Component {
 public:
  static constexpr const char* loginScene = "Login";
  static constexpr int BackendLogoutTimeoutSeconds = 5;

  static inline const PerGame<bool> hasLeft;  // an account at a server: he isn't signed in there by himself

  Task<> PerformLogOut();
  Task<> ForgetAccount();  // ends the login alone

 private:
  Task<> LogOutFromBackend();
};
