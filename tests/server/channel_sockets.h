// Channels of the stand-in server for players who come over the net.
#pragma once
#include <QWebSocketServer>

#include "stand_in_channels.h"

// Lets in all who come to `door` from now on.
void AdmitTo(StandInChannels& channels, QWebSocketServer& door);
