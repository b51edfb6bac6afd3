// Commands for a store that sells packs:
//   store                        the platform sells packs; nobody pays. It answers at once
//   store thinks 3               s until it answers from now on
//   store refuses                the next purchase is called off by the player
//   store defers                 somebody has to allow the next purchase first
#pragma once

class Driver;

void TeachShopStaging(Driver& driver);
