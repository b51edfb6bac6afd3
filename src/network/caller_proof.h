// Who calls from a forged address never gets the answer. So a word that was sent there, and that nobody can guess,
// shows that a caller is where he says.
#pragma once
#include <enet/enet.h>

#include <array>
#include <optional>
#include <string_view>

class CallerProof {
 public:
  CallerProof();
  std::uint32_t Of(const ENetAddress& address) const;  // never 0

  static std::optional<std::uint32_t> ShownIn(std::string_view datagram);  // by one who calls; 0: nothing yet
  static void Send(ENetHost& host, const ENetAddress& to, std::uint32_t proof);
  static std::optional<std::uint32_t> ToldIn(std::string_view datagram);

 private:
  std::array<std::uint64_t, 2> key;
};
