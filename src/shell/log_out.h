// Ends the login and goes back to where one signs in.
#pragma once
#include "component.h"

class LogOut : public Component {
 public:
  static constexpr const char* loginScene = "Login";
  static constexpr int BackendLogoutTimeoutSeconds = 5;

  Task<> PerformLogOut();

 private:
  Task<> LogOutFromBackend();
};
