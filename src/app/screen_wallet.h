// Shows the player's currencies on all screens: keeps the kit's `Wallet` up to date, by the names of their icons.
#pragma once
#include <QQmlEngine>
#include <memory>

#include "ref.h"

class ScreenWallet : public RefTarget {
 public:
  explicit ScreenWallet(QQmlEngine& engine);  // for the current game; has to be destroyed before both
  ~ScreenWallet() override { MarkDestroyed(); }

  std::string LogName() const override { return "ScreenWallet"; }

 private:
  void UpdateAmounts();

  std::unique_ptr<QObject> kit;
};
