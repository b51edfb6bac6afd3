#include "fake_social_data.h"

#include "backend_manager.h"
#include "dates.h"
#include "friends_local_state.h"
#include "game_instance.h"
#include "guild_local_state.h"
#include "guild_ui_util.h"

namespace {

constexpr int applicants = 100, banned = 100, rivals = 20;

QString NameOf(int number) {
  static const QStringList names = {"Henrietta the Magnificent", "Ovo Cozido", "ひだまり農場の王様",
                                    "WWWWWWWWWWWWWWWWWWWW", "Bartholomew"};
  return names[number % names.size()] + " " + QString::number(number);
}

QString RoomTypeOf(int number) {
  return number % 4 > 1 ? "coop|" + GameInstance::Singleton->mapInfoData.front()->scene : QString();
}

template <class Person> Person Named(int number) {
  const auto& data = *GameInstance::Singleton;
  Person one;
  one.userId = number;
  one.displayName = NameOf(number);
  one.iconId = data.iconItems[number % data.iconItems.size()]->iconId;
  one.frameId = data.frameItems[number % data.frameItems.size()]->frameId;
  return one;
}

template <class Person> Person Somebody(int number) {
  Person one = Named<Person>(number);
  one.isOnline = number % 4 > 0;
  one.currentRoomId = number % 4 > 1 ? "K7M2QX" : "";
  one.currentRoomType = RoomTypeOf(number);
  return one;
}

GuildSnapshotData Guild() {
  GuildSnapshotData full;
  full.guild = {.guildId = "G1",
                .name = "Os Galos da Aurora",
                .iconId = guildDatabase->guildIcons.front().iconId,
                .leaderUserId = 1,
                .level = 12,
                .exp = "2100",
                .expToNextLevel = 3000,
                .joinPolicy = "REQUEST",
                .guildMessage = QString("Defend the farm together each evening. ").repeated(5),
                .totalPoints = "1234500"};
  full.myRole = "LEADER";
  full.myPermissions = {true, true, true, true, true, true, true, true, true, true, true, true};
  for (int i = 1; i <= GuildUiUtil::MaxMembers(); ++i) {
    auto member = Somebody<GuildMemberSummaryData>(i);
    member.role = i == 1 ? "LEADER" : i < 6 ? "OFFICER" : "MEMBER";
    member.memberPoints = QString::number(i * 12'345);
    full.members << member;
  }
  full.onlineMembersCount = int(full.members.size()) * 3 / 4;
  full.pendingJoinRequestsCount = applicants;
  return full;
}

QList<GuildJoinRequestData> Requests() {
  QList<GuildJoinRequestData> all;
  for (int i = 1; i <= applicants; ++i) {
    auto request = Named<GuildJoinRequestData>(1000 + i);
    request.requestId = "R" + QString::number(i);
    request.note = i % 2 ? "Let me in, I bring breakfast for everybody who fights in the morning!" : "";
    request.createdAt = wallClock->now().addSecs(-i * 1000).toString(Qt::ISODate);
    all << request;
  }
  return all;
}

QList<GuildBanData> Bans() {
  QList<GuildBanData> all;
  for (int i = 1; i <= banned; ++i) all << GuildBanData{.userId = i, .reason = "Threw eggs at the mayor"};
  return all;
}

QList<GuildQuestUiData> Quests() {
  QList<GuildQuestUiData> all;
  for (const GuildQuestData& quest : guildDatabase->guildQuests)
    all << GuildQuestUiData{.guildQuestId = quest.guildQuestId, .progress = 3, .targetAmount = 10};
  return all;
}

QList<GuildSummaryData> Rivals() {
  QList<GuildSummaryData> all;
  const auto& emblems = guildDatabase->guildIcons;
  for (int i = 1; i <= rivals; ++i)
    all << GuildSummaryData{.guildId = "G" + QString::number(100 + i),
                            .name = "The Hard-Boiled " + QString::number(i),
                            .iconId = emblems[i % emblems.size()].iconId,
                            .leaderUserId = i,
                            .totalPoints = QString::number(1'234'500 / i),
                            .level = i,
                            .joinPolicy = i % 3 ? "OPEN" : "REQUEST",
                            .membersCount = i,
                            .maxMembers = GuildUiUtil::MaxMembers()};
  return all;
}

struct Server : IBackendService {  // answers at once, and always the same
  BackendOption Option() const override { return BackendOption::WebSocketSql; }
  int GetUserId() override { return 1; }

  Task<bool> IsSupportOrGmAsync() override { return CompletedTask(true); }
  Task<GuildSnapshotData> Guild_GetMySnapshotAsync() override {
    co_await GuildLocalState::RefreshAsync(
        [this] { return CompletedTask(std::optional(isMember ? Guild() : GuildSnapshotData())); });
    co_return GuildLocalState::Snapshot();
  }
  Task<QList<GuildSummaryData>> Guild_GetRankingAsync(int, int) override { return CompletedTask(Rivals()); }
  Task<QList<GuildJoinRequestData>> Guild_ListPendingJoinRequestsAsync() override {
    GuildLocalState::ApplyRequests(Requests(), GuildLocalState::BeginListing());
    return CompletedTask(Requests());
  }
  Task<QList<GuildBanData>> Guild_ListBansAsync() override {
    GuildLocalState::ApplyBans(Bans(), GuildLocalState::BeginListing());
    return CompletedTask(Bans());
  }
  Task<QList<GuildQuestUiData>> Guild_ListQuestsAsync() override {
    GuildLocalState::ApplyQuests(Quests(), GuildLocalState::BeginListing());
    return CompletedTask(Quests());
  }

  bool isMember = false;
};

void Serve(bool isMember) {
  auto server = std::make_unique<Server>();
  server->isMember = isMember;
  *BackendManager::Service = std::move(server);
  GuildLocalState::SyncOwnerWithBackend();
  BackendManager::Service->Guild_GetMySnapshotAsync().Detach();
}

}  // namespace

void MakeFriends(int count) {
  QList<FriendSummaryData> all;
  for (int i = 1; i <= count; ++i) {
    auto one = Somebody<FriendSummaryData>(i);
    one.level = i % 50;
    one.lastSeen = 1;
    all << one;
  }
  Serve(false);
  FriendsLocalState::ApplyFriendsListing(all, FriendsLocalState::BeginListing());
}

void FillGuild() {
  Serve(true);
  BackendManager::Service->Guild_ListQuestsAsync().Detach();
  BackendManager::Service->Guild_ListPendingJoinRequestsAsync().Detach();
  BackendManager::Service->Guild_ListBansAsync().Detach();
}

void LeaveGuild() { Serve(false); }
