/*
 * Turns hits on a toaster into slices of bread thrown onto the board. Hits are counted up to a
 * limit; then a routine picks the cells, announces them to the controller, throws the slices one
 * by one and makes the toaster ready again. The toaster only aims and launches, and each slice
 * flies and lands by itself. The controller may be null, so its uses check for it.
 */
#include "puzzle/obstacles/toasters/ToasterBlock.h"

#include <algorithm>

#include "core/lists/RandomUtil.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/tiles/BoardTileFactory.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/toasters/BreadTile.h"
#include "puzzle/obstacles/toasters/ToasterController.h"
#include "sound/SoundManager.h"

COMPONENT(ToasterBlock);

static ToasterController* Toasters() { return MissionBlockManager::it().ToasterController(); }

void ToasterBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _motions, _renderer);
}

void ToasterBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    _breadCount = Toasters() ? Toasters()->GetBreadCountAt(index) : ToasterController::DEFAULT_BREAD_COUNT;
    GetReady();
}

void ToasterBlock::GetReady() {
    SetGettingAttack(false);
    _getAttackCount = 0;
    _motions->Play("FX1_ToasterBlock_lv2_idle1");
}

void ToasterBlock::GetAttacked(const RemovalRecord& /*source*/) {
    // The flag is set for the length of a throw. Ordinary hits do not set it, so they count even
    // while the hit animation still plays.
    if (IsGettingAttack()) return;
    _motions->Play("FX1_ToasterBlock_lv2_create1");
    SoundManager::Instance().PlaySFX("Object_Toaster_Hit");
    if (++_getAttackCount == MAX_GET_ATTACK_COUNT) StartRoutine(Co_CreateBread());
}

// The throw

Routine ToasterBlock::Co_CreateBread() {
    // Without a fitting cell nothing is thrown: the count returns to 0 and the full number of hits
    // is needed again.
    const std::vector<int> targets = GetBreadTarget();
    if (targets.empty()) {
        GetReady();
        co_return;
    }
    // Announced together before the first wait, because another toaster may choose its cells while
    // these slices are still to be thrown.
    if (Toasters()) Toasters()->AddFlyingBreadIndice(targets);
    SetGettingAttack(true);
    _motions->Play("FX1_ToasterBlock_lv1_create1");
    SoundManager::Instance().PlaySFX("Object_Toaster_New");
    co_await Seconds(0.25);

    for (const int target : targets) {
        ThrowBread(target);
        co_await Seconds(SECONDS_BETWEEN_SLICES);
    }
    // Fills the throwing up to 0.52 s when the slices are few, so the whole routine takes at least
    // 0.25 + 0.52 + 0.44 = 1.21 s. With many slices the difference turns negative, hence the max.
    co_await Seconds(std::max(0.0f, 0.52f - SECONDS_BETWEEN_SLICES * float(targets.size())));

    _motions->Play("FX1_ToasterBlock_lv1_reload1");
    co_await Seconds(0.44);
    GetReady();
}

void ToasterBlock::ThrowBread(int target) {
    const auto bread = Cast<BreadTile>(InGameObjectPoolManager::it().BoardTileFactory().GetBoardTileAt(
        Index(), *LayerManager::it().EffectLayer()->transform, EBoardTileType::BREAD_LV_2));
    bread->transform->SetLocalPosition(Coordinate::ToBlockPosition(Index()) +
                                       Vector2(0, GameConfig::BLOCK_HALF_HEIGHT));
    bread->FlyToTargetIndex(target, BREAD_FLYING_TIME);
    if (Toasters()) Toasters()->AddFlyingBread(target, bread);
}

// The cells of its record first, then any.
std::vector<int> ToasterBlock::GetBreadTarget() const {
    std::vector<int> targets;
    const auto isShort = [&] { return int(targets.size()) < _breadCount; };
    // The second pass meets the cells of the first one again, so a cell already chosen is refused.
    const auto offer = [&](int cell) {
        if (std::ranges::find(targets, cell) == targets.end() && IsAttackableTarget(cell)) targets.push_back(cell);
    };

    const std::vector<int>* preferred = Toasters() ? Toasters()->GetTargets(Home()) : nullptr;
    // A copy, since the draw empties it. If 3 slices are wanted and one cell of the record fits,
    // this pass gives that one and the next looks for two more on the board. The list may still
    // end short or empty.
    std::vector<int> candidates = preferred ? *preferred : RandomUtil::GetIntList(0, BoardSize::cells);
    while (!candidates.empty()) {
        offer(RandomUtil::RemoveOneItemByRandom(candidates));
        if (!isShort()) break;
    }
    if (!isShort()) return targets;
    for (const int cell : RandomUtil::GetIntList(0, BoardSize::cells))
        if (isShort()) offer(cell);
    return targets;
}

// Asks for a floor that takes bread, no slice already on its way there, and a fitting block, where
// one still moving into the cell counts as present.
bool ToasterBlock::IsAttackableTarget(int cell) {
    const BoardLayer& board = *LayerManager::it().BoardLayer();
    return board.IsBlockPlaceablePosition(cell) && EBoardTileTypeUtil::isToasterBreadTarget(board.GetTypeAt(cell)) &&
           !(Toasters() && Toasters()->HasFlyingBreadTarget(cell)) &&
           EBlockTypeUtil::IsToasterBreadTarget(LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(cell));
}
