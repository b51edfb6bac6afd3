// What became of a pack that was paid with real money.
#pragma once
#include <QString>

enum class IapRedeemStatus {
  Credited,         // now
  AlreadyRedeemed,  // the same payment, before
  Rejected,         // for good
  Retry             // not yet: the money is paid, so ask again
};

struct IapRedeemResult {
  IapRedeemStatus Status = IapRedeemStatus::Retry;
  QString ProductId, CurrencyId;
  int Credited = 0;  // by this call
  int Balance = -1;  // afterwards; -1: not known
  QString Reason;

  bool IsSettled() const { return Status < IapRedeemStatus::Rejected; }
  bool operator==(const IapRedeemResult&) const = default;

  static IapRedeemResult CreditedNow(const QString& productId, const QString& currencyId, int credited,
                                     int balance) {
    return {IapRedeemStatus::Credited, productId, currencyId, credited, balance, {}};
  }
  static IapRedeemResult Replayed(const QString& productId, const QString& currencyId, int balance) {
    return {IapRedeemStatus::AlreadyRedeemed, productId, currencyId, 0, balance, {}};
  }
  static IapRedeemResult Refused(const QString& productId, const QString& reason) {
    return {IapRedeemStatus::Rejected, productId, {}, 0, -1, reason};
  }
  static IapRedeemResult RetryLater(const QString& productId, const QString& reason) {
    return {IapRedeemStatus::Retry, productId, {}, 0, -1, reason};
  }
};
