#include "account_test.h"
#include "language_manager.h"
#include "mailbox_state.h"

class MailTest : public AccountTest {
 protected:
  using Mails = QList<MailInboxItemDto>;

  static MailInboxItemDto Mail(qint64 id, const QString& status = "UNREAD") {
    MailInboxItemDto mail;
    mail.inboxId = id;
    mail.status = status;
    return mail;
  }

  // "1 UNREAD, 2 READ"
  static std::string Told(const Mails& mails) {
    QStringList all;
    for (const auto& mail : mails) all << QString::number(mail.inboxId) + " " + mail.status;
    return all.join(", ").toStdString();
  }
  static std::string Shown() { return Told(MailboxState::Items()); }
  static std::string List(const Mails& mails) { return Told(MailboxState::ApplyListing(mails)); }

  static IBackendService& Service() { return **BackendManager::Service; }
  Mails Inbox() { return Answer(Service().Mail_ListInboxAsync()); }
  RequestResult Claim(const MailInboxItemDto& mail) { return Answer(Service().Mail_ClaimAsync(mail)); }
  void Send(int seconds, const QList<MailAttachmentDto>& gifts = {}, const QString& title = "Hello") {
    EXPECT_TRUE(Answer(Service().GM_SendGiftMailAsync(title, "", seconds, gifts, "", {}, false)).Success);
  }
};

TEST_F(MailTest, WhatIsReadStaysReadWhileAListingIsUnderWay) {
  List({Mail(1), Mail(2), Mail(1, "READ")});
  EXPECT_EQ(MailboxState::Advance(1, "READ", true), "UNREAD");
  EXPECT_EQ(List({Mail(1), Mail(2, "read"), Mail(3, "Deleted")}), "1 READ, 2 read");
  EXPECT_EQ(MailboxState::CountUnread({Mail(1), Mail(4), Mail(4)}), 1);
  MailboxState::Confirm(1, "READ");
  EXPECT_EQ(List({Mail(1)}), "1 UNREAD");
}

TEST_F(MailTest, ARefusedClaimIsAsItWasBefore) {
  List({Mail(1)});
  const QString first = MailboxState::Advance(1, "READ", true), second = MailboxState::Advance(1, "CLAIMED", true);
  EXPECT_EQ(MailboxState::Advance(1, "READ", true), "CLAIMED");
  EXPECT_EQ(MailboxState::Find(1)->claimedAt, "2026-03-09T12:00:00.0000000Z");
  MailboxState::Revert(1, second);
  EXPECT_EQ(Shown(), "1 READ");
  EXPECT_EQ(MailboxState::Find(1)->claimedAt, "");
  EXPECT_EQ(List({Mail(1)}), "1 READ");
  MailboxState::Revert(1, first);
  EXPECT_EQ(MailboxState::Find(1), Mail(1));
}

TEST_F(MailTest, WhatIsThrownAwayComesBackOnlyToItsOldPlace) {
  const Mails all = {Mail(1), Mail(2), Mail(3), Mail(4)};
  List(all);
  for (const int id : {1, 2, 4}) EXPECT_TRUE(MailboxState::Remove(id, true));
  EXPECT_FALSE(MailboxState::Remove(2, true));
  EXPECT_EQ(List(all), "3 UNREAD");
  MailboxState::ConfirmRemove(4);
  MailboxState::RestoreRemoved(1);
  MailboxState::RestoreRemoved(2);
  EXPECT_EQ(Shown(), "1 UNREAD, 2 UNREAD, 3 UNREAD");
  MailboxState::Remove(3, true);
  List({Mail(1)});
  MailboxState::RestoreRemoved(3);
  EXPECT_EQ(Shown(), "1 UNREAD, 3 UNREAD");
}

TEST_F(MailTest, WelcomesAPlayerOnce) {
  StartOffline();
  EXPECT_EQ(Answer(Service().Mail_GetUnreadCountAsync()), 1);
  const Mails inbox = Inbox();
  ASSERT_EQ(inbox.size(), 1);
  const MailInboxItemDto& welcome = inbox.front();
  EXPECT_TRUE(LanguageManager::HasText(welcome.message.body));
  EXPECT_EQ(welcome.message.expiresAt, "2026-04-08T12:00:00.0000000Z");
  EXPECT_EQ(welcome.message.attachments,
            QList<MailAttachmentDto>({{"Currency", "GO", 300}, {"Currency", "DM", 10}}));
  EXPECT_EQ(Answer(Service().Mail_DeleteAsync(welcome.inboxId)).Reason, "not_claimed");
  EXPECT_TRUE(Answer(Service().Mail_MarkReadAsync(welcome.inboxId)).Success);
  EXPECT_TRUE(Claim(welcome).Success);
  EXPECT_EQ(Claim(welcome).Reason, "mail_already_claimed");
  EXPECT_EQ(PlayerSave::GetCurrency("GO"), 800);
  EXPECT_EQ(PlayerSave::GetCurrency("DM"), 60);

  // The next start
  Service().Logout().Detach();
  EXPECT_EQ(Told(Inbox()), "1 CLAIMED");
  for (int i = 0; i < 2; ++i) EXPECT_TRUE(Answer(Service().Mail_DeleteAsync(welcome.inboxId)).Success);
  EXPECT_EQ(Told(Inbox()), "");
}

TEST_F(MailTest, MailsComeExpireAndGo) {
  StartOffline();
  Answer(Service().Mail_DeleteAsync(Inbox().front().inboxId));
  now = now.addSecs(1);
  Send(60, {{" Currency ", "GO", 0}, {"Currency", " ", 5}}, "  ");
  const MailInboxItemDto gift = MailboxState::Items().front();
  EXPECT_EQ(gift.message.title, "GM Gift");
  EXPECT_EQ(gift.message.attachments, QList<MailAttachmentDto>({{"Currency", "GO", 1}}));
  now = now.addSecs(1);
  Send(0);
  EXPECT_EQ(Told(Inbox()), "3 UNREAD, 2 UNREAD, 1 UNREAD");
  EXPECT_EQ(Claim(MailboxState::Items().front()).Reason, "no_attachments");
  now = now.addSecs(60);
  EXPECT_EQ(Claim(gift).Reason, "mail_expired");
  EXPECT_EQ(Told(Inbox()), "3 UNREAD, 1 UNREAD");
  EXPECT_EQ(Claim(gift).Reason, "mail_not_found");
  EXPECT_EQ(Answer(Service().Mail_MarkReadAsync(2)).Reason, "mail_not_found");
  now = now.addDays(3650);
  EXPECT_EQ(Told(Inbox()), "3 UNREAD");
}
