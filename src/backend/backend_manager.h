// Chooses who keeps the account. It is there before the first scene, so nobody has to wait for it.
#pragma once
#include <map>
#include <vector>

#include "i_backend_service.h"

// From data/backend.json.
struct BackendSettings {
  Q_GADGET
  FIELD(BackendOption, option)
  FIELD(QString, serverUrl)
  FIELD(QString, relay)  // where players meet; none: on this machine
  FIELD(QString, serviceUrl)  // takes reports and knows the newest version; none: nothing is told, and nobody asked
  bool operator==(const BackendSettings&) const = default;
};

class BackendManager {
 public:
  // The backend in use. The first one refuses everything.
  class InUse {
   public:
    InUse() { *this = std::make_unique<IBackendService>(); }
    void operator=(std::unique_ptr<IBackendService> next) { all.push_back(std::move(next)); }
    IBackendService& operator*() const { return *all.back(); }
    IBackendService* operator->() const { return &**this; }

   private:
    std::vector<std::unique_ptr<IBackendService>> all;  // somebody may still wait for an earlier one
  };
  static inline const PerGame<InUse> Service;

  // Makes the one that is named there. Throws if nobody has signed up for it.
  static void Start(const BackendSettings& settings = ShippedSettings());
  static BackendSettings ShippedSettings();

  // For a backend that lies in a later module.
  using Maker = std::function<std::unique_ptr<IBackendService>(const BackendSettings& settings)>;
  static void SignUp(BackendOption option, const Maker& make);
};

// Whose data it is that somebody keeps: another player, or another backend, has another key.
QString AccountKey();
