#include "enemy_templates.h"

#include <array>

TemplateName TemplateOf(FarmEnemy enemy) {
  constexpr std::array names{"PloomComun", "PloomSmall",     "PloomMedium", "PloomLarge", "Brujo", "Avestruz",
                             "Mapache",    "GallinaMini",    "GallinaBoss", "Tortuga",    "Buho",  "CerdoMutante",
                             "DinoComun",  "TortugaGigante", "Cerda",       "Dino"};
  return {{names[std::size_t(enemy)]}};
}
