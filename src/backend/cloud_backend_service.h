// Stands for a hosted database whose client isn't part of the game: it refuses everything.
#pragma once
#include "i_backend_service.h"

class CloudBackendService : public IBackendService {
 public:
  BackendOption Option() const override { return BackendOption::Cloud; }

 protected:
  RequestResult Refuse(const QString& operation) override;
};
