#include "picture_file.h"

#include <sys/mman.h>

#include <QResource>

PictureFile::PictureFile(const QString& name) : file(name) {
  start = file.open(QFile::ReadOnly) ? file.map(0, file.size()) : nullptr;
  if (!start || !QResource::registerResource(start)) qFatal("can't read %s", qPrintable(name));
}

PictureFile::~PictureFile() { QResource::unregisterResource(start); }

void PictureFile::Forget() const { madvise(start, size_t(file.size()), MADV_DONTNEED); }
