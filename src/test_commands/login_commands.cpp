#include "login_commands.h"

#include "log_out.h"
#include "script_driver.h"
#include "scripted_server.h"

namespace {

using Words = ScriptDriver::Words;

ScriptedServer& CurrentScriptedServer() {
  auto* current = dynamic_cast<ScriptedServer*>(&**BackendManager::Service);
  return current ? *current : ScriptedServer::Install();
}

void ScriptServer(Words& words) {
  ScriptedServer& server = CurrentScriptedServer();
  const QString command = words.value(0);
  if (!words.isEmpty()) words.removeFirst();
  server.refusal.clear();
  server.exceptionText.clear();
  server.ban = {};
  if (command.isEmpty()) {
    server.responseDelay = 0;
  } else if (command == "offline") {
    server.option = BackendOption::Offline;
    server.exceptionText = "account.json";
  } else if (command == "refuses") {
    server.refusal = words.Next();
  } else if (command == "bans") {
    const int hours = int(words.NextNumber());
    server.BanFor(hours, words.Next());
  } else if (command == "thinks") {
    server.responseDelay = float(words.NextNumber());
  } else if (command == "fails") {
    server.exceptionText = words.Next().toStdString();
  } else {
    throw std::runtime_error("there is no server command " + command.toStdString());
  }
}

}  // namespace

void RegisterLoginCommands(ScriptDriver& driver) {
  driver.commands["server"] = ScriptServer;
  driver.commands["sign-in"] = [](Words&) { Game::Current().scenes.Load(LogOut::loginScene)->SwitchWhenReady(); };
}
