// What a portrait shows: a figure at rest, "Knight", or at a share of one of its clips, "Knight/Cheer/0.25". Whoever
// has eyes of his own can do something with his face beside it: "Knight+closed", "Knight/Cheer/0.25+laugh".
#pragma once
#include <QString>

#include "motion.h"

namespace PortraitName {

bool Exists(const QString& name);
const Figure& FigureIn(const QString& name);
Pose PoseIn(const QString& name);

// What comes after the "+" for the face that is most like this one. None: the face at rest.
QString Expression(const FacePose& face);

}  // namespace PortraitName
