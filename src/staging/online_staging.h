// Commands for a game whose account is kept by the server for trials (`--server`), and for who meets there:
//   server refuse purchase/shop 1   it refuses so many such requests; `server lose …` does them, and says nothing
//   server stall 20                 answers nobody for so many seconds
//   reach purchase/shop             goes on when the server has heard this since it was stalled
//   server cut 10                   can't be reached for so many seconds
//   mail                            a letter with gold comes
//   befriend Bert                   asks him, and goes on when he has asked, too
//   found Eggheads                  a guild; if it is there, he joins it
//   invite Bert                     into the own session
//   friend Bert online              fails unless he is one, and there; or offline
//   members 2                       fails unless so many are in the own guild
//   rename Anna                     the player, whatever that costs
//   truth                           prints what friends in one guild have to see alike
//   warnings                        of the log are expected from now on; errors aren't
//   vanish                          the program ends as if somebody had killed it
#pragma once

class Driver;

void TeachOnlineStaging(Driver& driver, bool& expectsWarnings);
