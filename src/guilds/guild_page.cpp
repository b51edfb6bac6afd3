#include "guild_page.h"

#include "language_manager.h"
#include "optimistic_sync.h"
#include "player_save.h"
#include "ui_guild.h"

void GuildPage::Awake() {
  accountChanged->Add<&GuildPage::ReadSoon>(*this);
  LanguageManager::Instance->onLanguageChanged.Add<&GuildPage::ReadSoon>(*this);
}

void GuildPage::OnEnable() {
  Opened();
  isStale = false;
  Read();
}

void GuildPage::LateUpdate() {
  if (std::exchange(isStale, false)) Read();
}

UIGuild& GuildPage::room() const { return *object().Find<UIGuild>(); }
