// Commands for the login, with a server that only stands in for one. It is known from the first of them on:
//   server                       lets everybody in, at once
//   server offline               there is none, and the account of this device can't be opened
//   server refuses auth_failed   everybody, for this reason
//   server bans 50 "Bad eggs"    for so many hours, 0 for good, and why
//   server thinks 3              s before each answer
//   server fails "No line"       an error in place of an answer
//   sign-in                      opens the login anew
#pragma once

class Driver;

void TeachLoginStaging(Driver& driver);
