// Requests to the game server. Each is sent once, whatever becomes of the line. Answers are handed in at the start
// of a frame; what an earlier login has asked is answered with nothing.
//   const HttpAnswer answer = co_await http->Send("POST", "auth/craft/fuse", body);
#pragma once
#include <QByteArray>
#include <QString>
#include <functional>
#include <memory>
#include <vector>

#include "per_game.h"
#include "task.h"

struct HttpRequest {
  QByteArray method;
  QString path;      // relative to the server's address
  QByteArray token;  // of who asks
  QByteArray body;   // none: none is sent
};

struct HttpAnswer {
  int status = 0;  // 0: none came
  QByteArray text;
  bool neverLeft = false;  // there was no connection at all: so the server hasn't done it

  bool IsSuccess() const { return status >= 200 && status < 300; }
};

// How a request gets there and back: over the net, or to a server in this process.
class HttpLine {
 public:
  using Answered = std::function<void(const HttpAnswer&)>;
  virtual ~HttpLine() = default;
  virtual void Send(const HttpRequest& request, const Answered& answered) = 0;  // answered between two frames
};

class Http {
 public:
  Http();

  std::unique_ptr<HttpLine> line;  // none: nothing arrives

  void BeginLogin(const QByteArray& next);  // or ends one, without a token
  const QByteArray& Token() const { return token; }

  Completion<HttpAnswer> Send(const QByteArray& method, const QString& path, const QByteArray& body = {});

 private:
  struct Arrived {
    Completion<HttpAnswer> answer;
    int login = 0;
    HttpAnswer what;
  };
  void HandIn();

  QByteArray token;
  int login = 0;
  std::shared_ptr<std::vector<Arrived>> arrived = std::make_shared<std::vector<Arrived>>();
};
inline const PerGame<Http> http;
