// The game as players know it: it opens at the login, and leads home. What outlives all scenes is made here.
#pragma once
#include <functional>

// After AddScenes() and with a backend. What builds the scene at home comes from who knows its rooms.
void OpenShell(const std::function<void()>& buildHome);
