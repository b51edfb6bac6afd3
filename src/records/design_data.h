// The game's design data: JSON files, built into the program from the folder `data`. Each kind is a file, or a
// folder of files, in which every piece has a name:
//   data/elements.json    {"fire": {"strengths": ["wood"]}, "wood": {"weaknesses": ["fire"]}}
// Loading checks everything: that fields, kinds and ranges of numbers are right, that what is named exists, and
// what a record says about itself in `QString Fault() const`, which is empty if all is well.
#pragma once
#include <functional>
#include <map>

#include "asset.h"
#include "json.h"

class DesignData {
 public:
  explicit DesignData(const QString& folder = ":/data") : folder(folder) {}
  DesignData(const DesignData&) = delete;

  template <class T> void Add(const QString& kind);

  // After all kinds are added. Throws an error with one line for each fault.
  void Load();

  template <class T> QList<Asset<T>> All() const;

  // A file that is a single record.
  template <class T> static T Single(const QString& file, const QString& folder = ":/data");

 private:
  struct Shelf {
    QString kind;
    QMetaType reference, record;
    std::function<void*(const QString& name)> make;
    std::function<bool(const QString& name, void* reference)> find;
    std::function<QString(const void* record)> fault;
    std::shared_ptr<const void> entries;
  };

  template <class T> static QString FaultOf(const void* record);
  static void ReadSingle(const QString& path, QMetaType type, void* record);
  void Refer(const QString& name, QMetaType type, void* reference) const;

  const QString folder;
  std::vector<Shelf> shelves;
};

template <class T> void DesignData::Add(const QString& kind) {
  using Entry = typename Asset<T>::Entry;
  const auto entries = std::make_shared<std::deque<Entry>>();
  shelves.push_back({
      .kind = kind,
      .reference = QMetaType::fromType<Asset<T>>(),
      .record = QMetaType::fromType<T>(),
      .make = [entries](const QString& name) { return &entries->emplace_back(name).record; },
      .find =
          [entries](const QString& name, void* reference) {
            for (const Entry& entry : *entries) {
              if (entry.name != name) continue;
              *static_cast<Asset<T>*>(reference) = Asset<T>(entry);
              return true;
            }
            return false;
          },
      .fault = FaultOf<T>,
      .entries = entries,
  });
}

template <class T> QList<Asset<T>> DesignData::All() const {
  QList<Asset<T>> all;
  for (const Shelf& shelf : shelves) {
    if (shelf.record != QMetaType::fromType<T>()) continue;
    for (const auto& entry : *std::static_pointer_cast<const std::deque<typename Asset<T>::Entry>>(shelf.entries))
      all.push_back(Asset<T>(entry));
  }
  return all;
}

template <class T> QString DesignData::FaultOf(const void* record) {
  if constexpr (requires(const T& record) { record.Fault(); }) {
    return static_cast<const T*>(record)->Fault();
  } else {
    return {};
  }
}

template <class T> T DesignData::Single(const QString& file, const QString& folder) {
  T record;
  ReadSingle(folder + "/" + file + ".json", QMetaType::fromType<T>(), &record);
  if (const QString fault = FaultOf<T>(&record); !fault.isEmpty())
    throw JsonError((file + ".json: " + fault).toStdString());
  return record;
}
