/*
 * Decides by chance whether a special taco may be made. Init must run first, since it reads the
 * share from the settings.
 */
#include "events/taco_racing/InGameSpecialTacoController.h"

#include "data/statics/Setting.h"
#include "engine/values/Random.h"
#include "puzzle/blocks/EBlockType.h"
#include "stage/tutorials/InGameTutoManager.h"

// The share of special sweets that carry a taco
static constexpr Setting INGAME_SPECIAL_TACO_RATIO{"ingame_special_taco_ratio", 0.2f};

void InGameSpecialTacoController::Init() { _ratio = INGAME_SPECIAL_TACO_RATIO(); }

bool InGameSpecialTacoController::IsCreatable(int blockType) const {
    const bool isTaco = blockType == EBlockType::SPECIAL_TACO_V || blockType == EBlockType::SPECIAL_TACO_H;
    // The draw comes last, so other blocks and tutorials use up no random number.
    return isTaco && !InGameTutoManager::it().IsPlaying() && Random::Float() <= _ratio;
}
