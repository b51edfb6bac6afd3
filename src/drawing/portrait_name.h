// What a portrait shows: a figure at rest, "Knight", or at a share of one of its clips, "Knight/Cheer/0.25".
#pragma once
#include <QString>

#include "motion.h"

namespace PortraitName {

bool Exists(const QString& name);
const Figure& FigureIn(const QString& name);
Pose PoseIn(const QString& name);

}  // namespace PortraitName
