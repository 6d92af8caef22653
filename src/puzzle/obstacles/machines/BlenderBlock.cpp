/*
 * Runs a blender that takes matching blocks from the cells around it and turns each into a cup of
 * juice. A loop started by InitData looks for blocks each frame; a find waits as a nominee,
 * becomes a target, leaves the board and flies in, and is then counted in _blendingBlockCount.
 * Cups are made from that count one at a time, once no block is waiting or in flight. The steps
 * run as separate routines that meet only through these lists, the count and a few flags.
 */
#include "puzzle/obstacles/machines/BlenderBlock.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/machines/BlenderController.h"
#include "puzzle/obstacles/machines/BlenderResultBlock.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"

COMPONENT(BlenderBlock);
static const bool loadsBlenders = StageSheets::Add("blenders", EBlockType::BLENDER_1, EBlockType::BLENDER_4);

void BlenderBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _bodyGrip, _bodyTop1, _bodyTop2, _bodyBottom);
    field("fxJuice1", _fxJuice[0]);
    field("fxJuice2", _fxJuice[1]);
    field("fxJuice3", _fxJuice[2]);
    field("fxJuice4", _fxJuice[3]);
    field("fxJuice5", _fxJuice[4]);
}

void BlenderBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    _animator->transform->SetLocalPosition({0, -20, 0});
    // Remembered so that IsAvailable can tell the moment when the lock goes.
    _isLocked = IsLocked();
    Play(_isLocked ? "locked1" : "idle1");
    DrawBlender();
    if (BlenderController* blenders = MissionBlockManager::it().BlenderController()) blenders->AddBlock(*this);
    DoProcess();
}

void BlenderBlock::Clear() {
    Block::Clear();
    _workRoutine = {};
    _targetNominees.clear();
    _targetBlocks.clear();
    // Blocks in flight have already been taken out of their cells, so the blender is the one to
    // dispose of them.
    for (const Ref<Block>& block : std::exchange(_flyingBlocks, {}))
        if (block) GameObject::Destroy(block->gameObject);
    _blendingBlockCount = 0;
    _updateMissionBlockPossible = true;
    _isMakingJuice = _isDisplayingCreate1Animation = false;
}

void BlenderBlock::DrawBlender() {
    const auto part = [this](const char* name) {
        return InGameResourceManager::it().GetSprite(Text::Format("blocks_{0}_{1}", Type(), name));
    };
    _bodyGrip->sprite = part("body_grip");
    _bodyTop1->sprite = part("body_top1");
    _bodyTop2->sprite = part("body_top2");
    _bodyBottom->sprite = part("body_bottom");
    // The first two of the five juice layers share one picture, and the other three share the
    // second.
    for (size_t i = 0; i < _fxJuice.size(); ++i) _fxJuice[i]->sprite = part(i < 2 ? "FX_juice1" : "FX_juice2");
}

void BlenderBlock::Play(const char* motion) { _animator->Animate(std::string("FX1_BlenderBlock_0_") + motion); }

bool BlenderBlock::IsLocked() const {
    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    return obstacles.HasBubbleWrapAt(Index()) || obstacles.HasZarUzuziDhieldAt(Index());
}

bool BlenderBlock::IsAvailable() {
    if (IsLocked()) return false;
    // The exchange makes the idle animation start once, in the first frame without a lock, and not
    // again each frame.
    if (std::exchange(_isLocked, false)) Play("idle1");
    return true;
}

void BlenderBlock::DoProcess() {
    // Two loops at work would nominate and absorb side by side, so an earlier one is stopped
    // first.
    StopRoutine(_workRoutine);
    _workRoutine = StartRoutine(Co_Work());
}

Routine BlenderBlock::Co_Work() {
    for (;;) {
        co_await NextFrame();
        // The last pang ends the loop for good, and the blocks still waiting are let go below and
        // stay on the board.
        if (InGameController::Instance().Flow()->IsLastpang()) break;
        if (!IsAvailable()) continue;
        // A block found here waits WAIT_TIME_TO_ABSORB as a nominee, so it is absorbed in a later
        // pass of the loop.
        CheckAroundBlocks();
        AbsorbTargetBlocks();
        if (IsMissionBlockUpdatePossible()) StartRoutine(Co_CreateBlendedItem());
    }
    _targetNominees.clear();
    _targetBlocks.clear();
    Play("idle1");
}

// Taking blocks

// A block that a waterway carries is stable too, but in no cell.
static bool StandsInItsCell(const Ref<Block>& block) {
    return block && block->IsStable() && LayerManager::it().BlockLayer()->GetBlockAt(block->Index()) == block;
}

// Looks through both waiting lists, which keeps a block from being nominated again in each frame
// of its wait.
bool BlenderBlock::IsCurrentTarget(int cell) const {
    const auto isThere = [cell](const Ref<Block>& block) { return block && block->Index() == cell; };
    return std::ranges::any_of(_targetBlocks, isThere) || std::ranges::any_of(_targetNominees, isThere);
}

void BlenderBlock::CheckAroundBlocks() {
    if (BlockSlidingManager::it().IsAllStopped()) return;
    // The neighbours are worked out again only when the blender has changed its cell, since this
    // runs each frame.
    if (_cell != Index()) _neighbours = IndexUtil::GetAdjacentIndice(_cell = Index());
    for (const int cell : _neighbours) {
        const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(cell);
        if (CanTake(block)) StartRoutine(Co_PushTarget(block));
    }
}

bool BlenderBlock::CanTake(const Ref<Block>& block) const {
    return block && IsValidTarget(*block) && !IsCurrentTarget(block->Index()) &&
           !BlockSwapManager::it().IsSwappingBlock(block->Index()) &&
           BlockStableJudgeManager::it().IsStableAt(block->Index()) && block->IsStable();
}

bool BlenderBlock::IsStable() const {
    // Blocks that are waiting keep the blender unstable, and so does a neighbour that it could
    // take next, even before the loop has seen it. Blocks in flight and cups in the making don't
    // count here.
    if (!_targetNominees.empty() || !_targetBlocks.empty()) return false;
    const Ref<InGameFlowController>& flow = InGameController::Instance().Flow();
    // In these cases the blender will take nothing for now, so its neighbours need no look.
    if (!_workRoutine || !flow || flow->IsLastpang() || IsLocked() || BlockSlidingManager::it().IsAllStopped())
        return true;
    return std::ranges::none_of(IndexUtil::GetAdjacentIndice(Index()), [this](int cell) {
        return CanTake(LayerManager::it().BlockLayer()->GetBlockAt(cell));
    });
}

bool BlenderBlock::IsValidTarget(const Block& block) const {
    return block.Type() == EBlockTypeUtil::GetBlenderTargetType(Type()) &&
           !LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(block.Index());
}

bool BlenderBlock::IsValidTargetBlock(const Ref<Block>& block) {
    // Asked after the wait, in which the block may have moved away, been caught in a swap or been
    // overtaken by the last pang.
    return StandsInItsCell(block) && !BlockSwapManager::it().IsSwappingBlock(block->Index()) &&
           !InGameController::Instance().Flow()->IsLastpang();
}

Routine BlenderBlock::Co_PushTarget(Ref<Block> block) {
    _targetNominees.push_back(block);
    co_await Seconds(WAIT_TIME_TO_ABSORB);
    // The block joins the targets before it leaves the nominees, so there is no moment in which
    // IsCurrentTarget would miss it.
    if (IsValidTargetBlock(block)) _targetBlocks.push_back(block);
    std::erase(_targetNominees, block);
}

// All cells are emptied before the first one is refilled, or a target could fall into the cell of another.
void BlenderBlock::AbsorbTargetBlocks() {
    if (_targetBlocks.empty()) return;
    std::vector<Ref<Block>> targets = std::exchange(_targetBlocks, {});
    // A target that has left its cell since it was accepted is dropped, because emptying the cell
    // by its index could then remove another block.
    std::erase_if(targets, std::not_fn(StandsInItsCell));
    for (const Ref<Block>& block : targets) LayerManager::it().BlockLayer()->SetNullAt(block->Index(), block, false);
    for (const Ref<Block>& block : targets) {
        BlockSlidingManager::it().SlideBlockTo(block->Index(), 0);
        StartRoutine(Co_FlyBlockTo(block));
    }
}

Routine BlenderBlock::Co_FlyBlockTo(Ref<Block> block) {
    LiftToEffectLayer(*block);
    Tween::MoveLocalY(*block->transform, block->transform->LocalPosition().y + CUT_RISE, 0.3);
    block->Animate(EBlockAnimationType::SLICE);
    SoundManager::Instance().PlaySFX("Object_mixer_cut");
    // Listed until it lands, which holds back the juice and lets Clear find a block that is no
    // longer on the board.
    _flyingBlocks.push_back(block);
    MissionManager::it().UpdateLazyMissionData(EBlockType::BLENDER_RESULT);
    co_await Seconds(CUT_TIME);

    const float height = InGamePoppingBlockController::GetJumpHeight(block->Index());
    Tween::Scale(*block->transform, {0.8f, 0.8f, 0.8f}, JUMP_TIME);
    Tween::Jump(*block->transform, transform->LocalPosition(), height, 1, JUMP_TIME).Ease(EEase::LINEAR);
    co_await Seconds(JUMP_TIME);

    SoundManager::Instance().PlaySFX("Object_mixer_mixing");
    StartRoutine(Co_DisplayCreateAnimation());
    // Off the list before it goes to the pool, or Clear could destroy a block that the pool has
    // already taken back.
    std::erase(_flyingBlocks, block);
    block->StopAnimateBlock();
    InGameObjectPoolManager::it().PushBlock(block, 0);
    ++_blendingBlockCount;
}

Routine BlenderBlock::Co_DisplayCreateAnimation() {
    // Holds back the first cup until the animation of the landing block has played.
    _isDisplayingCreate1Animation = true;
    Play("create1");
    co_await Seconds(0.54);
    _isDisplayingCreate1Animation = false;
}

// Making juice

bool BlenderBlock::IsMissionBlockUpdatePossible() const {
    // The lid thus stays closed until the blocks on their way have landed. _targetBlocks needs no
    // check, as AbsorbTargetBlocks has emptied it just before in the same pass.
    return _updateMissionBlockPossible && !_isDisplayingCreate1Animation && _blendingBlockCount > 0 &&
           _flyingBlocks.empty() && _targetNominees.empty();
}

// One cup. The lid goes up for the first of a run, and down after the last.
Routine BlenderBlock::Co_CreateBlendedItem() {
    // Cleared before the first wait, or the loop would start another cup in the next frame.
    _updateMissionBlockPossible = false;
    // For three blocks the first cup plays create4 and waits for the lid, and the next two play
    // create3 at once.
    Play(_isMakingJuice ? "create3" : "create4");
    if (!_isMakingJuice) co_await Seconds(0.3);

    _isMakingJuice = true;
    const Ref<Block> cup = InGameObjectPoolManager::it().GetBlockAt(Index(), EBlockType::BLENDER_RESULT);
    Cast<BlenderResultBlock>(cup)->UpdateMission(Type());
    --_blendingBlockCount;
    co_await Seconds(DELAY_FOR_MISSION_BLOCK_UPDATE);

    _updateMissionBlockPossible = true;
    // With blocks left, _isMakingJuice stays set and the loop starts the next cup; only the last
    // one goes on to close the lid.
    if (_blendingBlockCount > 0) co_return;
    _isMakingJuice = false;
    Play("closed1");
    co_await Seconds(0.5);
    if (_blendingBlockCount == 0 && !_isMakingJuice) Play("idle1");  // unless it is at work again
}
