// Language files, as translators get and return them. Their format is "JSON", "XML" or "CSV".
#pragma once
#include "language_data.h"

// Both throw what is wrong.
LanguageDataWrapper ReadLanguages(const QString& format, const QString& path);
void WriteLanguages(const QString& format, const QString& path, const LanguageDataWrapper& data);

// What the files of a folder say, one after the other; what comes later counts. "globalLanguages.csv" has all
// languages, "es.csv" only that one. A file that can't be read is logged.
std::vector<LanguageDataWrapper> ReadLanguageFolder(const QString& folder);
