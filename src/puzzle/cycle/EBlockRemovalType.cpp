/*
 * Holds the rules that follow from a removal's type. Most are plain tests of the type; the last
 * two functions also read the removal's cells, the events or the board, and give -1 when there is
 * no answer. Ranges are compared by enum value, so a type's place in the enum decides which
 * group's rules it gets. Types that a switch doesn't list fall to its default, which differs from
 * function to function.
 */
#include "puzzle/cycle/EBlockRemovalType.h"

#include <algorithm>
#include <initializer_list>

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "stage/events/InGameEventManager.h"

namespace EBlockRemovalTypeUtil {

using enum EBlockRemovalType;

bool IsNormalMatch(EBlockRemovalType type) { return type >= NORMAL_MATCH_START && type <= NORMAL_MATCH_END; }

bool IsSpecialItemRemoval(EBlockRemovalType type) {
    return type == SPECIAL_SKUNK_REMOVAL || type == SPECIAL_CLEANER_BOMB || type == SPECIAL_ZUDAVU_REMOVAL;
}

bool IsRemovableAroundBlock(EBlockRemovalType type) {
    // Settles all blasts before the switch, which therefore sees only normal matches and single
    // causes. A new blast within the range hits nothing beside its cells unless it is named here.
    if (type >= SPECIAL_MATCH_START && type <= SPECIAL_MATCH_END) return type == SPECIAL_RAINBOW;
    switch (type) {
        case CROSS_BLOCK_ATTACK:
        case AROUND_ATTACK:
        case REMOVE_SEAL:
        case REMOVE_ONLY_AT:
        case REMOVE_BY_CLEANER:
        case CANDY_EXPLOSTION:
        case REMOVED_BY_CHEESE_BALL:
        case REMOVE_BABY_BLOCK:
        case REMOVED_BY_PIGEON_BOSS:
        case REMOVED_BY_BLOCK_EMPTY_CHILD:
        case CUP_CAKE_EXPLOSION:
        case RC_RECEIVER_ATTACK:
        case TRAM_ATTACK:
        case SMASH_HANDS:
        case CHAMS_TOBBLE:
        case REMOVE_BOOK:
        case REMOVE_BOOK_COVER: return false;
        // Reached by the normal matches, the two removals by a special block and NOT_DEFINED. A
        // new single cause also hits its surroundings until it is listed above.
        default: return true;
    }
}

bool IsRemovableCheeseBallMachineByOneShot(EBlockRemovalType type) {
    switch (type) {
        case SPECIAL_STRIPE_V:
        case SPECIAL_STRIPE_H:
        case SPECIAL_CIRCLE:
        case SPECIAL_CROSS:
        case SPECIAL_SKUNK_REMOVAL:
        case SPECIAL_CLEANER_BOMB:
        case SPECIAL_ZUDAVU_REMOVAL:
        case SPECIAL_TACO_V:
        case SPECIAL_TACO_H:
        case SPECIAL_DOUBLE_BOMB_STEP_1:
        case SPECIAL_DOUBLE_BOMB_STEP_2:
        case SPECIAL_PIZZA_DRON:
        case SPECIAL_QUILLON:
        case SPECIAL_BURRITO:
        case CROSS_BLOCK_ATTACK:
        case REMOVE_ONLY_AT:
        case REMOVE_BY_CLEANER:
        case CANDY_EXPLOSTION:
        case RC_RECEIVER_ATTACK:
        case SMASH_HANDS:
        case CHAMS_TOBBLE: return true;
        // The default is the other way round here: normal matches, but also blasts such as
        // SPECIAL_RAINBOW and the hyper stripes, don't count, and a new type has to be listed to
        // do so.
        default: return false;
    }
}

bool IsRemovableEmptyBlock(EBlockRemovalType type) { return type == REMOVE_BOOK_COVER; }

int GetSpecialBlockType(const BlockRemovalInfo& info) {
    // Events may put their own block in a stripe's place.
    auto orEventBlock = [](int stripe, int eventBlock) {
        return InGameEventManager::it().IsCreatable(eventBlock) ? eventBlock : stripe;
    };
    switch (info.type) {
        case NORMAL_4_RECT: return EBlockType::SPECIAL_CROSS;
        case NORMAL_4:
            // The stripe lies across the match: a horizontal line of four leaves the vertical
            // kind, a vertical line the horizontal one. The same holds for the event blocks.
            return info.IsHorizontal4Match() ? orEventBlock(EBlockType::SPECIAL_MATCH_4_V, EBlockType::SPECIAL_TACO_V)
                                             : orEventBlock(EBlockType::SPECIAL_MATCH_4_H, EBlockType::SPECIAL_TACO_H);
        case NORMAL_5: return EBlockType::SPECIAL_MATCH_LT;
        case NORMAL_6:
        case NORMAL_7: return EBlockType::SPECIAL_RAINBOW;
        // The one blast that leaves a block behind, and it is of its own kind.
        case SPECIAL_BURRITO: return EBlockType::SPECIAL_BURRITO;
        default: return -1;
    }
}

int GetTargetBlockTypeByRainbowBlock(const BlockRemovalInfo* info) {
    if (!info) return -1;
    // The first cell that isn't the rainbow's own decides. With srcIndex 12 and the cells 12, 30,
    // 41 it is the type at 30; with cell 12 alone there is no target.
    const auto target = std::ranges::find_if(info->indice, [info](int index) { return index != info->srcIndex; });
    return target == info->indice.end() ? -1 : LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(*target);
}

}  // namespace EBlockRemovalTypeUtil
