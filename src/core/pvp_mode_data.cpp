#include "pvp_mode_data.h"

#include <QMetaEnum>

#include "language_manager.h"
#include "popup_text.h"

namespace {

constexpr int shortestMatch = 30;  // s

QString NameOf(PvpModeType type) { return QMetaEnum::fromType<PvpModeType>().valueToKey(int(type)); }

}  // namespace

QString PvpModeData::Fault() const {
  if (battleName.isEmpty()) return "it has no battleName";
  if (sceneName.trimmed().isEmpty()) return "it has no sceneName";
  if (teamCount < 2 || playersPerTeam < 1) return "two have to play at least";
  if (modeType == PvpModeType::BattleRoyale && playersPerTeam != 1) return "everybody is alone there";
  if (maxBots > GetMaxPlayers() - 1) return "it has more bots than places";
  if (pointsPerKill < 1 || killLimit < 1 || ball.goalLimit < 1 || gems.gemsToWin < 1 || vaults.vaultMaxHP < 100)
    return "a limit is too low";
  if (stars.startingBounty < 1 || stars.maxBounty < stars.startingBounty) return "a bounty makes no sense";
  return {};
}

QString PvpModeData::GetModeKey() const {
  if (const QString key = modeKeyOverride.trimmed(); !key.isEmpty()) return key;
  const QString scene = sceneName.trimmed();
  return NameOf(modeType) + ":" + (scene.isEmpty() ? "?" : scene) + ":" + QString::number(GetMaxPlayers());
}

QString PvpModeData::GetBattleName() const { return PopupText::Translate(battleNameTranslated, battleName); }

int PvpModeData::GetMatchTimeSeconds() const {
  if (modeType == PvpModeType::Arena || modeType == PvpModeType::BattleRoyale) return 0;
  return modeType == PvpModeType::Moba ? matchTimeSeconds : std::max(matchTimeSeconds, shortestMatch);
}

QString PvpModeData::FormatTime(int seconds) {
  seconds = std::max(seconds, 0);
  return Fill("{0}:{1:00}", {seconds / 60, seconds % 60});
}

QString PvpModeData::GetFormatLabel() const {
  if (teamCount >= 3 && playersPerTeam <= 1) return Tr("Free for all, {0} players", {GetMaxPlayers()});
  return QStringList(teamCount, QString::number(playersPerTeam)).join("v");
}

QString PvpModeData::GetRulesSummary() const {
  const QString own = rulesDescription.trimmed();
  return own.isEmpty() ? BuildRulesSummary() : own;
}

QString PvpModeData::BuildRulesSummary() const {
  const QString time = FormatTime(GetMatchTimeSeconds());
  switch (modeType) {
    case PvpModeType::TeamDeathmatch:
      if (pointsPerKill == 1)
        return Tr("{0} teams of {1}. Every kill scores 1 point; the team with the most points after {2} wins.",
                  {teamCount, playersPerTeam, time});
      return Tr("{0} teams of {1}. Every kill scores {2} points; the team with the most points after {3} wins.",
                {teamCount, playersPerTeam, pointsPerKill, time});
    case PvpModeType::Arena:
      if (playersPerTeam == 1)
        return Tr(
            "A one-on-one duel in the arena. The first to reach {0} kills wins. Fallen players revive after "
            "{1:0.#}s.",
            {killLimit, reviveDelay});
      return Tr(
          "Two teams of {0} fight in the arena. The first to reach {1} kills wins. Fallen players revive after "
          "{2:0.#}s.",
          {playersPerTeam, killLimit, reviveDelay});
    case PvpModeType::BattleRoyale:
      return Tr(
          "Every player for themselves, up to {0} fighters. The safe zone keeps shrinking: stay inside and be "
          "the last one standing.",
          {GetMaxPlayers()});
    case PvpModeType::Moba:
      if (lanes.laneCount == 1)
        return Tr("Push 1 lane with your minions, tear down the enemy towers and destroy their Nexus to win.");
      return Tr("Push {0} lanes with your minions, tear down the enemy towers and destroy their Nexus to win.",
                {lanes.laneCount});
    case PvpModeType::GoalRush:
      if (ball.goalLimit == 1)
        return Tr("Kick the ball into the enemy goal. First team to 1 goal, or the one ahead after {0}, wins.",
                  {time});
      return Tr("Kick the ball into the enemy goal. First team to {0} goals, or the one ahead after {1}, wins.",
                {ball.goalLimit, time});
    case PvpModeType::CrystalRun:
      return Tr("Collect crystals as a team. Hold {0} crystals for {1:0.#}s to win the match.",
                {gems.gemsToWin, gems.holdTimeToWin});
    case PvpModeType::StarHunt:
      return Tr(
          "Take down enemies to claim their bounty stars; every kill raises yours (up to {0}). The team with "
          "more stars after {1} wins.",
          {stars.maxBounty, time});
    case PvpModeType::VaultRaid:
      return Tr(
          "Break the enemy vault ({0} HP) while you defend yours. If time runs out, the team with the healthier "
          "vault wins.",
          {vaults.vaultMaxHP});
  }
  return {};
}
