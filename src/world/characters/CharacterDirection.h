#pragma once

#include "engine/values/EnumNames.h"
#include "puzzle/board/EDirection.h"

// Facings as the story's scripts and the player's records write them.
constexpr EnumNames NamesOf(ECharacterDirection) {
    return MembersBetween<ECharacterDirection::NONE, ECharacterDirection::TOP_RIGHT>();
}
