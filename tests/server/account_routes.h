// What the stand-in server answers about an account, in the game that holds it: by the rules of the offline
// backend.
#pragma once
#include <QJsonObject>

#include "http.h"

HttpAnswer AnswerFor(const QString& method, const QString& path, const QJsonObject& body);
