// Tells the maker how the game runs: once at the start, after each run, and of each error once. It never waits for
// him and never repeats itself: what doesn't arrive is lost.
#pragma once
#include <QStringList>
#include <functional>
#include <set>
#include <vector>

#include "component.h"
#include "device_facts.h"
#include "log.h"

class TestTelemetry : public Component {
 public:
  static constexpr const char* KeyInstall = "korvath.telemetry.install";
  static constexpr int MaxErrors = 20;  // that are told, a game
  static constexpr double FlushSeconds = 30;

  // A JSON object, its members in the order in which they were added.
  class Json {
   public:
    Json& Add(const char* key, const QString& value) { return Raw(key, Quote(value)); }
    Json& Add(const char* key, int value) { return Raw(key, QString::number(value)); }
    Json& Add(const char* key, double value);  // with at most three decimals
    Json& Raw(const char* key, const QString& json);
    QString Text() const { return text + '}'; }

    static QString Quote(const QString& text);

   private:
    QString text = "{";
  };

  // How many pictures a second one saw, on average and in the slowest hundredth.
  struct FrameRate {
    int avg = 0, low1 = 0;
    static FrameRate Of(std::vector<float> frames);  // s each
  };

  static void Begin();  // once a game

  std::function<double()> clock;  // s, of pictures as they are seen: that of the game stops at a tenth

  void Enqueue(const QString& json) { queue << json; }
  void Flush() { Send().Detach(); }

  void Awake() override;
  void Update() override;

 private:
  void OnLog(const Log::Line& line);
  Task<> Send();
  Task<bool> SayGoodbye();

  void BeginMatch(const QString& scene);
  void TrackMatch(double frame);
  void EndMatch(const QString& forced = {});
  QString Result() const;
  QString Session(const DeviceFacts& facts) const;
  Json Begun(const char* kind) const;

  QString install, model;
  QStringList queue;
  std::set<std::string> errors;
  double nextFlush = 0, lastFrame = 0;
  bool isSending = false, isAwake = true;

  struct Match {
    QString scene;
    double begun = 0;
    int night = 0, nights = 0;
    bool isWon = false, isCoreLost = false;
    std::vector<float> frames;
  };
  std::optional<Match> watched;
};
