#pragma once

#include "engine/values/Json.h"

// The stages that this game's developers write by hand, in content/stages, as the table "stage". They count until a
// server sends its own.
namespace WrittenStages {

Json Table();  // none when there are no such stages

}
