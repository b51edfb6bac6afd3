// Friends who are called into the own session, and what they say to it.
#pragma once
#include "presence_records.h"
#include "request_result.h"
#include "task.h"

Task<RequestResult> CallIntoSession(int userId);
bool WasCalled(int userId);  // since the game began; anybody can say that he declines
QString TextFor(const CoopInviteAnswerData& answer);

bool IsSameSession(const QString& roomId, const QString& other);  // also by its code alone
