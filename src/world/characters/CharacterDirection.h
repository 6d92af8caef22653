#pragma once

#include "engine/values/EnumNames.h"
#include "puzzle/board/EDirection.h"

// Facings as the story's scripts and the player's records write them.
inline constexpr EnumName CHARACTER_DIRECTION_NAMES[] = {
    {"NONE", ECharacterDirection::NONE},
    {"LEFT", ECharacterDirection::LEFT},
    {"RIGHT", ECharacterDirection::RIGHT},
    {"BOTTOM", ECharacterDirection::BOTTOM},
    {"BOTTOM_LEFT", ECharacterDirection::BOTTOM_LEFT},
    {"BOTTOM_RIGHT", ECharacterDirection::BOTTOM_RIGHT},
    {"TOP", ECharacterDirection::TOP},
    {"TOP_LEFT", ECharacterDirection::TOP_LEFT},
    {"TOP_RIGHT", ECharacterDirection::TOP_RIGHT},
};
constexpr EnumNames NamesOf(ECharacterDirection) { return CHARACTER_DIRECTION_NAMES; }
