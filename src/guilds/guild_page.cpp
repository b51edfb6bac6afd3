#include "guild_page.h"

#include "language_manager.h"
#include "optimistic_sync.h"
#include "player_save.h"
#include "ui_guild.h"

void GuildPage::Awake() {
  accountChanged->Add<&GuildPage::ScheduleRefresh>(*this);
  LanguageManager::Instance->onLanguageChanged.Add<&GuildPage::ScheduleRefresh>(*this);
}

void GuildPage::OnEnable() {
  OnOpened();
  isStale = false;
  RefreshContent();
}

void GuildPage::LateUpdate() {
  if (std::exchange(isStale, false)) RefreshContent();
}

UIGuild& GuildPage::menu() const { return *object().Find<UIGuild>(); }
