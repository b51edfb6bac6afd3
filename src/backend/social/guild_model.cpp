#include "guild_model.h"

#include <QMetaEnum>

#include "dates.h"
#include "guild_rules.h"
#include "guild_ui_util.h"
#include "player_save.h"

namespace {

QString UtcNow() { return UtcText(wallClock->now()); }

QString AddPoints(const QString& points, int more) {
  return more < 1 ? points : QString::number(AddSaturating(GuildUiUtil::ParsePoints(points), more));
}

// False if there was no such row.
template <class Row, class Id> bool RemoveRows(QList<Row>& rows, Id Row::*id, const Id& wantedId) {
  return rows.removeIf([&](const Row& row) { return row.*id == wantedId; }) > 0;
}

template <class Row, class Id> Row RowOf(const QList<Row>& rows, Id Row::*id, const Id& wantedId) {
  const auto found = std::ranges::find(rows, wantedId, id);
  return found == rows.end() ? Row() : *found;
}

template <class Members> auto* MemberIn(Members& members, int userId) {
  const auto found = std::ranges::find(members, userId, &GuildMemberSummaryData::userId);
  return userId < 1 || found == members.end() ? nullptr : &*found;
}

void CountRequests(GuildModel& model) {
  int& count = model.Snapshot.pendingJoinRequestsCount;
  count = model.HasRequests ? int(model.Requests.size()) : std::max(count - 1, 0);
}

void RemoveMember(GuildModel& model, int userId) {
  RemoveRows(model.Snapshot.members, &GuildMemberSummaryData::userId, userId);
}

void BanMember(GuildModel& model, const GuildLocalOp& op) {
  RemoveMember(model, op.UserId);
  if (RemoveRows(model.Requests, &GuildJoinRequestData::userId, op.UserId)) CountRequests(model);
  if (!model.HasBans || std::ranges::count(model.Bans, op.UserId, &GuildBanData::userId) > 0) return;
  const int hours = op.BanHours.value_or(0);
  const QString end = hours > 0 ? UtcText(wallClock->now().addSecs(qint64(hours) * 3600)) : "";
  model.Bans.prepend({op.UserId, model.MyUserId, op.BanReason, end, UtcNow()});
}

void TransferLeadershipTo(GuildModel& model, int userId) {
  GuildMemberSummaryData* const next = model.FindMember(userId);
  if (!next) return;
  next->role = RoleName(GuildMemberRole::Leader);
  if (GuildMemberSummaryData* me = model.FindMember(model.MyUserId)) me->role = RoleName(GuildMemberRole::Officer);
  model.Snapshot.myRole = RoleName(GuildMemberRole::Officer);
  model.Snapshot.myPermissions = PermissionsFor(GuildMemberRole::Officer);
  model.Snapshot.guild.leaderUserId = userId;
}

void AddMember(GuildModel& model, const GuildJoinRequestData& from) {
  if (from.userId < 1 || model.FindMember(from.userId)) return;
  GuildMemberSummaryData member;
  member.userId = from.userId;
  member.displayName =
      from.displayName.trimmed().isEmpty() ? "U" + QString::number(from.userId) : from.displayName;
  member.iconId = from.iconId;
  member.frameId = from.frameId;
  member.role = RoleName(GuildMemberRole::Member);
  member.memberPoints = "0";
  member.friendState = "None";
  model.Snapshot.members << member;
}

void AnswerRequest(GuildModel& model, const GuildLocalOp& op) {
  RemoveRows(model.Requests, &GuildJoinRequestData::requestId, op.Id);
  CountRequests(model);
  if (op.Kind == GuildOp::AcceptRequest) AddMember(model, op.Request);
}

void JoinGuild(GuildModel& model, const GuildLocalOp& op) {
  if (model.InGuild()) return;
  if (!op.JoinedAtOnce()) {
    if (!model.SentRequests.contains(op.Id)) model.SentRequests << op.Id;
    return;
  }
  const GuildSummaryData guild = op.Guild.value_or(GuildSummaryData{.joinPolicy = "OPEN"});
  model.SetGuild(BuildProvisional(model.MyUserId,
                                  {.guildId = op.Id,
                                   .name = guild.name,
                                   .iconId = guild.iconId,
                                   .leaderUserId = guild.leaderUserId,
                                   .level = guild.level,
                                   .joinPolicy = guild.joinPolicy,
                                   .totalPoints = guild.totalPoints},
                                  op.Role));
}

void JoinInvitingGuild(GuildModel& model, const GuildInviteData& invite) {
  model.Invites.clear();
  if (model.InGuild() || invite.guildId.isEmpty()) return;
  model.SetGuild(BuildProvisional(
      model.MyUserId, {.guildId = invite.guildId, .name = invite.guildName, .iconId = invite.guildIconId},
      GuildMemberRole::Member));
}

// Whether a claimed quest starts again at once. Quests for a level don't: once it is reached, they are done.
bool IsRepeating(const GuildQuestData& quest) {
  const QuestRequirementType type = quest.requirement.requirementType;
  return quest.questType == QuestType::Repeat && type != QuestRequirementType::LevelUpAccount &&
         type != QuestRequirementType::LevelUpCharacter;
}

void ClaimRow(GuildModel& model, int questId, const GuildQuestData& quest) {
  const auto row = std::ranges::find(model.Quests, questId, &GuildQuestUiData::guildQuestId);
  if (row == model.Quests.end()) return;
  row->canClaim = false;
  row->completedAt = UtcNow();
  row->completed = !IsRepeating(quest);
  if (!row->completed) row->progress = 0;
}

void GrantQuestReward(GuildModel& model, const GuildQuestData& quest) {
  GuildInfoData& guild = model.Snapshot.guild;
  guild.totalPoints = AddPoints(guild.totalPoints, quest.guildPointsAmount);
  if (GuildMemberSummaryData* me = model.FindMember(model.MyUserId))
    me->memberPoints = AddPoints(me->memberPoints, quest.guildPointsAmount);
  const GuildProgress now =
      ApplyGuildExp({std::max(guild.level, 1), GuildUiUtil::ParsePoints(guild.exp)}, quest.guildExp);
  guild.level = now.level;
  guild.exp = QString::number(now.exp);
  guild.expToNextLevel = GuildExpForLevel(now.level);
}

void ClaimGuildQuest(GuildModel& model, int questId, bool isReapplied) {
  const GuildQuestData quest = RowOf(guildDatabase->guildQuests, &GuildQuestData::guildQuestId, questId);
  ClaimRow(model, questId, quest);
  if (quest.guildQuestId != questId) return;         // this version of the game doesn't know the quest
  if (!isReapplied) GrantQuestReward(model, quest);  // otherwise the server's numbers may contain it already
}

bool IsWithinGuild(GuildOp kind) { return kind < GuildOp::Join || kind == GuildOp::ClaimQuest; }

}  // namespace

const GuildMemberSummaryData* GuildModel::FindMember(int userId) const {
  return MemberIn(Snapshot.members, userId);
}
GuildMemberSummaryData* GuildModel::FindMember(int userId) { return MemberIn(Snapshot.members, userId); }

void GuildModel::ClearGuildLists() {
  Requests.clear();
  Bans.clear();
  Quests.clear();
  HasRequests = HasBans = HasQuests = false;
}

void GuildModel::SetGuild(const GuildSnapshotData& guild) {
  Known = true;
  Snapshot = guild;
  SentRequests.clear();
  ClearGuildLists();
}

void GuildModel::SetNoGuild() {
  Known = true;
  Snapshot = {};
  ClearGuildLists();
}

QString GuildLocalOp::Name() const { return QMetaEnum::fromType<GuildOp>().valueToKey(int(Kind)); }

bool GuildLocalOp::JoinedAtOnce() const {
  const QString reason = ConfirmedReason.toLower();
  if (reason == "joined" || reason == "requested") return reason == "joined";
  return Guild && GuildUiUtil::NormalizeJoinPolicy(Guild->joinPolicy) == "OPEN";
}

void GuildLocalOp::Prepare(const GuildModel& view) {
  Request = RowOf(view.Requests, &GuildJoinRequestData::requestId, Id);
  Invite = RowOf(view.Invites, &GuildInviteData::inviteId, Id);
}

void GuildLocalOp::ApplyTo(GuildModel& model, bool isReapplied) const {
  if (IsWithinGuild(Kind) && !model.InGuild()) return;
  GuildInfoData& guild = model.Snapshot.guild;
  switch (Kind) {
    case GuildOp::SetIcon:
      guild.iconId = Text;
      break;
    case GuildOp::SetMessage:
      guild.guildMessage = Text;
      guild.guildMessageUpdatedAt = UtcNow();
      break;
    case GuildOp::SetJoinPolicy:
      guild.joinPolicy = Text;
      break;
    case GuildOp::Kick:
      RemoveMember(model, UserId);
      break;
    case GuildOp::Ban:
      BanMember(model, *this);
      break;
    case GuildOp::Unban:
      RemoveRows(model.Bans, &GuildBanData::userId, UserId);
      break;
    case GuildOp::SetRole:
      if (GuildMemberSummaryData* member = model.FindMember(UserId)) member->role = RoleName(Role);
      break;
    case GuildOp::TransferLeadership:
      TransferLeadershipTo(model, UserId);
      break;
    case GuildOp::AcceptRequest:
    case GuildOp::RejectRequest:
      AnswerRequest(model, *this);
      break;
    case GuildOp::Leave:
    case GuildOp::Disband:
      model.SetNoGuild();
      break;
    case GuildOp::Join:
      JoinGuild(model, *this);
      break;
    case GuildOp::CancelJoinRequest:
      model.SentRequests.removeAll(Id);
      break;
    case GuildOp::AcceptInvite:
      JoinInvitingGuild(model, Invite);
      break;
    case GuildOp::RejectInvite:
      RemoveRows(model.Invites, &GuildInviteData::inviteId, Id);
      break;
    case GuildOp::ClaimQuest:
      ClaimGuildQuest(model, QuestId, isReapplied);
      break;
  }
  model.Snapshot.onlineMembersCount =
      int(std::ranges::count(model.Snapshot.members, true, &GuildMemberSummaryData::isOnline));
}

GuildSnapshotData BuildProvisional(int myUserId, const GuildInfoData& guild, GuildMemberRole role) {
  const QString name = PlayerSave::GetPlayerName();
  GuildMemberSummaryData me;
  me.userId = myUserId;
  me.displayName = name.trimmed().isEmpty() ? "U" + QString::number(myUserId) : name;
  me.iconId = PlayerSave::GetPlayerIcon();
  me.frameId = PlayerSave::GetPlayerFrame();
  me.favouriteCharacterId = PlayerSave::GetFavouriteCharacter();
  me.isOnline = true;
  me.role = RoleName(role);
  me.memberPoints = "0";
  me.friendState = "None";

  GuildSnapshotData snapshot;
  snapshot.guild = guild;
  snapshot.guild.level = std::max(guild.level, 1);
  snapshot.guild.exp = "0";
  snapshot.guild.expToNextLevel = GuildExpForLevel(snapshot.guild.level);
  snapshot.guild.joinPolicy = GuildUiUtil::NormalizeJoinPolicy(guild.joinPolicy);
  if (guild.totalPoints.isEmpty()) snapshot.guild.totalPoints = "0";
  snapshot.myRole = me.role;
  snapshot.myPermissions = PermissionsFor(role);
  snapshot.members = {me};
  snapshot.onlineMembersCount = 1;
  return snapshot;
}
