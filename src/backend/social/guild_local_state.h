// The player's guild as he sees it: what he does shows at once, and goes to the server in its turn. A refused deed
// drops out again, and `RolledBack` tells it.
//   return GuildLocalState::SubmitOrSend(GuildLocalOp::Kick(user), [=] { return Post("guild/kick", user); });
#pragma once
#include "guild_model.h"
#include "guild_rules.h"
#include "memory_change.h"
#include "per_game.h"

class GuildLocalState {
 public:
  static inline const QString PrefsKey = "TSL_GuildLocalState_v1";  // where the guild is kept till the next start

  static inline const PerGame<MemoryChange> Changed;
  static inline const PerGame<Event<GuildLocalOp, RequestResult>> RolledBack, Confirmed;

  // Answered at once where it can be foreseen what it does, else by the server. For the refusals see
  // `AnswerAtOnce` in guild_checks.cpp; `GuildUiUtil::DescribeStatus` has their texts.
  static Task<RequestResult> SubmitOrSend(GuildLocalOp op, std::function<Task<RequestResult>()> send);
  static void ApplyCreated(const QString& guildId, const QString& name, const QString& iconId,
                           const QString& joinPolicy);  // the player has just founded it
  struct LevelUp {
    int levelsGained = 0, level = 1;  // the new one
    bool operator==(const LevelUp&) const = default;
  };
  static LevelUp PredictClaim(int questId);  // what it would do to the guild

  // What is shown
  static bool IsKnown();  // also that he is in none
  static bool InGuild();
  static GuildSnapshotData Snapshot();
  static QString GuildId();           // empty: in none
  static QString LastKnownGuildId();  // also while nothing else is known of it
  static int MyUserId();
  static bool HasPending();
  static bool IsPending(GuildOp kind, int userId = 0, const QString& id = {});  // 0 and no id: any
  static QList<GuildJoinRequestData> GetRequests();
  static QList<GuildBanData> GetBans();
  static QList<GuildQuestUiData> GetQuests();
  static QList<GuildInviteData> GetInvites();
  static bool HasRequestsListing();
  static bool HasBansListing();
  static bool HasQuestsListing();
  static bool HasInvitesListing();
  static bool HasSentRequest(const QString& guildId);
  static bool MayAskAgain(const QString& guildId);  // nobody is told that he was declined

  // How old it is, in s; endless if it was never told.
  static double SnapshotAgeSeconds();
  static double RequestsAge();
  static double BansAge();
  static double QuestsAge();
  static double InvitesAge();
  static void InvalidateSnapshot();
  static void InvalidateQuests();

  // Asks the server for the guild; whoever comes meanwhile gets the same answer. False: it didn't come.
  using Fetch = std::function<Task<std::optional<GuildSnapshotData>>()>;  // none: it failed
  static void RegisterFetcher(const Fetch& fetch);
  static Task<bool> RefreshAsync(Fetch fetch = {});
  static bool IsRefreshing();
  static bool FetchedThisSession();

  // Whole lists of the server. The ticket is taken before it is asked. Who is in another guild by the time they
  // come doesn't hand them over.
  static qint64 BeginListing();
  static void ApplyRequests(const QList<GuildJoinRequestData>& list, qint64 ticket);
  static void ApplyBans(const QList<GuildBanData>& list, qint64 ticket);
  static void ApplyQuests(const QList<GuildQuestUiData>& list, qint64 ticket);
  static void ApplyInvites(const QList<GuildInviteData>& list, qint64 ticket);

  // What is remembered of all guilds. Pages of the ranking and of searches go by the caller's key.
  static std::optional<QList<GuildSummaryData>> TryGetRanking(const QString& key, float maxAgeSeconds);
  static void StoreRanking(const QString& key, const QList<GuildSummaryData>& list);
  static void InvalidateRanking();
  static void RememberGuilds(const QList<GuildSummaryData>& list);
  static std::optional<GuildSummaryData> FindGuild(const QString& guildId);

  // The rank of one guild, which is kept till the next start.
  struct Rank {
    QString text;
    bool isFresh = false;  // no older than asked
  };
  static Rank TryGetRank(const QString& guildId, float maxAgeSeconds);
  static void SetRank(const QString& guildId, const QString& text);

  // Whose guild it is. Another account has another one, and what was kept of it.
  static void EnsureOwner(const QString& accountKey, int myUserId);
  static void SyncOwnerWithBackend();
  static void PrimeFromLogin(const QString& guildIdAtLogin);  // the account says which one it is in
  static void Reset();
};
