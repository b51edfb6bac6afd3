#include "password_rules.h"

#include <algorithm>

#include "text_pattern.h"

QList<PasswordRule> PasswordRules(const GameSettings& settings, const QString& password) {
  const int shortest = std::max(settings.minPasswordLength, 1);
  const int longest = std::max(settings.maxPasswordLength, shortest);
  const bool fits = shortest <= password.size() && password.size() <= longest;
  QList<PasswordRule> rules{{FillPattern("{0}-{1}", {shortest, longest}), fits}};
  const auto add = [&](bool isWanted, const QString& label, bool (*matches)(QChar)) {
    if (isWanted) rules << PasswordRule{label, std::ranges::any_of(password, matches)};
  };
  add(settings.requireUppercase, "ABC", [](QChar letter) { return letter.isUpper(); });
  add(settings.requireLowercase, "abc", [](QChar letter) { return letter.isLower(); });
  add(settings.requireNumbers, "123", [](QChar letter) { return letter.isDigit(); });
  add(settings.requireSpecial, "#!?",
      [](QChar letter) { return !letter.isLetter() && !letter.isDigit() && !letter.isSpace(); });
  return rules;
}
