#include "screen_purse.h"

#include <QQmlComponent>

#include "game_instance.h"
#include "player_save.h"
#include "preferences.h"

ScreenPurse::ScreenPurse(QQmlEngine& engine) {
  QQmlComponent access(&engine);
  access.setData(
      "import QtQml; import Kit; QtObject { property var amounts; onAmountsChanged: Purse.amounts = amounts }",
      QUrl());
  kit.reset(access.create());
  accountChanged->Add<&ScreenPurse::Fill>(*this);
  Fill();
}

void ScreenPurse::Fill() {
  QVariantMap amounts;
  for (const auto& currency : GameInstance::Singleton->currencyData)
    amounts[currency->icon.name.section('/', -1)] = PlayerSave::GetCurrency(currency->coinID);
  kit->setProperty("amounts", amounts);
}
