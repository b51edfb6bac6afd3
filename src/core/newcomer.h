// Who has just begun: until his first run has ended, nothing at home calls for him.
#pragma once

void CountEndedRun();  // won or lost
bool IsNewcomer();

// He gets to know home step by step: so many of the things that wait there may call for him at once, one more
// after each run, and after each day on which he has come back.
int CallsAtHome();
void CountDayAtHome();
