// Lets all screens know what the player owns: it fills the kit's `Purse`, by the icons of the currencies.
#pragma once
#include <QQmlEngine>
#include <memory>

#include "ref.h"

class ScreenPurse : public Living {
 public:
  explicit ScreenPurse(QQmlEngine& engine);  // of the game that is running here; goes before both
  ~ScreenPurse() override { EndLife(); }

  std::string LogName() const override { return "ScreenPurse"; }

 private:
  void Fill();

  std::unique_ptr<QObject> kit;
};
