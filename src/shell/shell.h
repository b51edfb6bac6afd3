// The game as players know it: it opens at the login, and leads home. What outlives all scenes is made here.
#pragma once

void OpenShell();  // after AddScenes() and with a backend
