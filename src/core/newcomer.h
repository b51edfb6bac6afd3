// Who has just begun: until his first run has ended, nothing at home calls for him.
#pragma once

void CountEndedRun();  // won or lost
bool IsNewcomer();
