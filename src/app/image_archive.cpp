#include "image_archive.h"

#include <sys/mman.h>

#include <QResource>

ImageArchive::ImageArchive(const QString& name) : file(name) {
  start = file.open(QFile::ReadOnly) ? file.map(0, file.size()) : nullptr;
  if (!start || !QResource::registerResource(start)) qFatal("can't read %s", qPrintable(name));
}

ImageArchive::~ImageArchive() { QResource::unregisterResource(start); }

void ImageArchive::ReleaseMemory() const { madvise(start, size_t(file.size()), MADV_DONTNEED); }
