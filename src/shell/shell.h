// Starts the game for players: creates objects that outlive all scenes, and opens the login scene, which leads to
// the hub.
#pragma once
#include <functional>

// Call after AddMapScenes() and with a backend. `buildHome` builds the hub; its menus belong to later modules.
void StartGameAtLogin(const std::function<void()>& buildHome);
