// The light of a picture, for the shaders that stand on `lighting.glsl`.
#pragma once
#include <QVector4D>

#include "exposure.h"
#include "shader.h"

struct Lighting {
  const Exposure& exposure;
  QVector4D mapping;  // from the world's x and z to the ground map, which is bound as texture 0

  QOpenGLShaderProgram& Use(Shader& shader, QByteArrayList defined = {}) const;
};
