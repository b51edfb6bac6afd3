#include "qml_wallet_updater.h"

#include <QQmlComponent>

#include "game_instance.h"
#include "player_save.h"
#include "preferences.h"

QmlWalletUpdater::QmlWalletUpdater(QQmlEngine& engine) {
  QQmlComponent access(&engine);
  access.setData(
      "import QtQml; import Kit; QtObject { property var amounts; onAmountsChanged: Wallet.amounts = amounts }",
      QUrl());
  kit.reset(access.create());
  accountChanged->Add<&QmlWalletUpdater::UpdateAmounts>(*this);
  UpdateAmounts();
}

void QmlWalletUpdater::UpdateAmounts() {
  QVariantMap amounts;
  for (const auto& currency : GameInstance::Singleton->currencyData)
    amounts[currency->icon.name.section('/', -1)] = PlayerSave::GetCurrency(currency->coinID);
  kit->setProperty("amounts", amounts);
}
