// A line to the server that stays open for as long as it is wanted: it notices that the other end is gone, and
// joins anew by itself. Text frames with {"type", "data"} travel both ways. It belongs to a login: who signs out
// has left.
#pragma once
#include <QJsonObject>
#include <memory>

#include "per_game.h"

// How a channel gets there: over the net, or to a server in this process.
class ChannelLine {
 public:
  // What happens between two frames only leaves notes.
  struct Notes {
    bool isConnected = false, isLost = false, hasPong = false;
    QStringList texts;
  };
  class End {  // ours; whoever drops it says goodbye
   public:
    virtual ~End() = default;
    virtual void Send(const QString& text) = 0;
    virtual void Ping() = 0;
  };

  virtual ~ChannelLine() = default;
  virtual bool IsInFront() const { return true; }  // else the player looks at something else
  virtual bool IsAwake() const { return true; }    // else he has put the game away, and nobody sees him
  virtual std::unique_ptr<End> Open(const QString& channel, const QByteArray& token,
                                    const std::shared_ptr<Notes>& notes) = 0;
};
inline const PerGame<std::unique_ptr<ChannelLine>> channelLine;  // none: nothing opens

class Channel {
 public:
  static constexpr double beat = 30, patience = 10;  // s of real time

  explicit Channel(const QString& name);  // it has to last as long as the game
  virtual ~Channel() = default;
  Channel(const Channel&) = delete;

  void Join();  // for who is signed in now
  void Leave() { owner = 0; }
  bool IsWanted() const;
  bool IsOpen() const { return isOpen; }
  bool Say(const QString& type, const QJsonValue& data = QJsonObject());  // false: it isn't open

 protected:
  virtual QJsonObject Greeting() const;  // the first frame
  virtual void OnJoined() {}             // also each time anew
  virtual void OnHeard(const QString& type, const QJsonValue& data) = 0;
  virtual void OnBeat() {}
  virtual void OnLeft() {}
  virtual void Forget() {}  // he has signed out

 private:
  void Update();
  void Listen();
  void Open();
  void Drop();

  const QString name;
  int owner = 0;     // his id; 0: it isn't wanted
  QByteArray token;  // that it was opened with
  std::unique_ptr<ChannelLine::End> end;
  std::shared_ptr<ChannelLine::Notes> notes = std::make_shared<ChannelLine::Notes>();
  bool isOpen = false;
  double nextBeat = 0, deadline = 0, nextTry = 0;  // s of real time
};
