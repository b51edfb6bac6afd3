// State that belongs to the master and isn't in any `NetworkProperty`, such as loot on the ground. The next master
// sends it before taking over, so a host migration delivers it to all peers, even if the new master's connection
// breaks right then.
#pragma once

struct MasterStateSender {
  virtual ~MasterStateSender() = default;
  virtual void SendToAllAsNextMaster() = 0;  // sends the state by remote calls
};
