#pragma once

// One for each kind of monster, by its name. They are there from the first call on.
void MakeMonsterTemplates();
