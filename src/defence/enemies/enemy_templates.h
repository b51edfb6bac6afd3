// The monsters of the campaign, as they stand in data/monsters.
#pragma once
#include "campaign_waves.h"
#include "made_name.h"

TemplateName TemplateOf(FarmEnemy enemy);
