#include "cloud_backend_service.h"

#include "log.h"

RequestResult CloudBackendService::Refuse(const QString& operation) {
  WriteLog(Log::Level::Warning, "CloudBackendService",
           operation.toStdString() + ": this game has no cloud backend.");
  return RequestResult::Fail(cloudNotAvailable);
}
