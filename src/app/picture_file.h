// All pictures of the screens, as resources. They lie in one file that is read where it is needed, and what has
// been read counts as the program's memory until it is told to go: a run shows few of the pictures that home does.
//   const PictureFile pictures("pictures.rcc");
//   pictures.Forget();  // costs next to nothing, since the system still has them
#pragma once
#include <QFile>

class PictureFile {
 public:
  explicit PictureFile(const QString& name);
  ~PictureFile();
  void Forget() const;

 private:
  QFile file;
  uchar* start;
};
