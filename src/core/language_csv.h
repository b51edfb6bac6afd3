// Texts in several languages as a table for spreadsheets, a column for each language:
//   textID,es,pt
//   "Victory","Victoria","Vitória"
// Quotes only hold a cell together, so none of its texts can have any, nor a line break.
#pragma once
#include "language_data.h"

LanguageDataWrapper LanguagesFromCsv(const QByteArray& content);  // throws what is wrong
QByteArray LanguagesToCsv(const LanguageDataWrapper& data);       // logs which texts it can't hold

QStringList ParseCSVLine(const QString& line);
