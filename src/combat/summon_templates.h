// The bodies of allies, as the design data names them.
#pragma once
#include "made_name.h"
#include "template.h"

const Template* SummonTemplate(const TemplateName& name);  // none: nobody is called so
