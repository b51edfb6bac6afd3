#include "portrait_name.h"

#include <QStringList>

#include "catalogue.h"
#include "clips.h"

namespace {

const Clip* ClipIn(const QString& name) { return clips::Find(name.section('/', 1, 1).toStdString()); }

}  // namespace

bool PortraitName::Exists(const QString& name) {
  return FigureNames().contains(name.section('/', 0, 0)) && (!name.contains('/') || ClipIn(name));
}

const Figure& PortraitName::FigureIn(const QString& name) { return FigureNamed(name.section('/', 0, 0)); }

Pose PortraitName::PoseIn(const QString& name) {
  Pose pose;
  if (const Clip* const clip = ClipIn(name)) clip->shape(FigureIn(name), name.section('/', 2).toFloat(), pose);
  return pose;
}
