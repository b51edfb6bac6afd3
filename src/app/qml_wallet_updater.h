// Shows the player's currencies on all screens: keeps the kit's `Wallet` up to date, by the names of their icons.
#pragma once
#include <QQmlEngine>
#include <memory>

#include "ref.h"

class QmlWalletUpdater : public RefTarget {
 public:
  explicit QmlWalletUpdater(QQmlEngine& engine);  // for the current game; has to be destroyed before both
  ~QmlWalletUpdater() override { MarkDestroyed(); }

  std::string LogName() const override { return "QmlWalletUpdater"; }

 private:
  void UpdateAmounts();

  std::unique_ptr<QObject> kit;
};
