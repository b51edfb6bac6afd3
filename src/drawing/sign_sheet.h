// Texts and icons that stand in the world. Each is painted once, into a sheet that every renderer has a copy of.
#pragma once
#include <QImage>
#include <QPoint>
#include <vector>

#include "sprites.h"

class SignSheet {
 public:
  static constexpr QSize size{2048, 1024};

  struct Sign {
    SheetPart part;
    float aspect = 1;  // width by height
  };
  // For a moment: ask again for each picture.
  static Sign Text(const QString& text);
  static Sign Icon(const QString& file);
  static Sign Made(const QString& name, QImage (*make)());  // like an icon

  // One face for all texts: that of the language that is spoken, since some letters differ between them.
  static void SetFontFamily(const QString& family);

  // For renderers: what was painted since they asked last. A new sheet begins empty.
  struct Version {
    int sheet = 0;
    size_t patches = 0;
  };
  struct Patch {
    QImage image;
    QPoint at;
  };
  static std::vector<Patch> Since(Version& version);
};
