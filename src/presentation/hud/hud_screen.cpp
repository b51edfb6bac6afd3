#include "hud_screen.h"

#include "gameplay_manager.h"
#include "language_manager.h"
#include "run_kind.h"
#include "run_screen.h"

void HudScreen::OnEnable() {
  Listen(true);
  LanguageManager::Instance->onLanguageChanged.Add<&HudScreen::OnLanguage>(*this);
}

void HudScreen::OnDisable() {
  Listen(false);
  LanguageManager::Instance->onLanguageChanged.Remove<&HudScreen::OnLanguage>(*this);
}

Ref<CharacterEntity> HudScreen::Hero() { return runScreen->GetCharacterEntity(); }
const Ref<GameplayManager>& HudScreen::Run() { return *GameplayManager::Singleton; }

bool HudScreen::HasLevels() { return !Run() || runKind->HasMonsters() || !Run()->xpToNextLevel.isEmpty(); }

void Moment::Mark() { at = Game::Current().real.now; }
double Moment::Age() const { return Game::Current().real.now - at; }
