#include "relay_address.h"

#include <QCoreApplication>
#include <QProcess>
#include <stdexcept>

#include "backend_manager.h"
#include "udp_connection.h"

namespace {

const QString thisMachine = "localhost";
constexpr std::uint16_t usualPort = 7777;
constexpr int idleSeconds = 60;  // until a relay that was started here ends without players

}  // namespace

QCommandLineOption RelayAddress::Option() {
  const QString shipped = BackendManager::ShippedSettings().relay;
  return {"relay", "Where players meet: the machine of one of them, or a server.", "host[:port]",
          qEnvironmentVariable("KORVATHS_RELAY", shipped.isEmpty() ? thisMachine : shipped)};
}

RelayAddress::RelayAddress(const QString& text)
    : host(text.section(':', 0, 0)), port(text.contains(':') ? text.section(':', 1).toUShort() : usualPort) {
  if (host.isEmpty() || port == 0) {
    throw std::invalid_argument('"' + text.toStdString() + "\" is no relay: name a host, or host:port");
  }
}

std::unique_ptr<Connection> RelayAddress::Call() const {
  if (host == thisMachine) StartHere();
  return std::make_unique<UdpConnection>(host.toStdString(), port);
}

// It ends at once if there is one already. It outlives this program: the others go on playing.
void RelayAddress::StartHere() const {
  QProcess relay;
  relay.setProgram(QCoreApplication::applicationDirPath() + "/korvaths-relay");
  relay.setArguments({"--port", QString::number(port), "--idle", QString::number(idleSeconds)});
  relay.setStandardOutputFile(QProcess::nullDevice());
  relay.setStandardErrorFile(QProcess::nullDevice());
  relay.startDetached();
}
