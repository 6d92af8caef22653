#include "puzzle/blocks/BlockLayer.h"

#include <algorithm>
#include <string>

#include "core/GameConfig.h"
#include "core/routines/WaitForSignal.h"
#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/InGameWarning.h"
#include "puzzle/blocks/BlockExceptionManager.h"
#include "puzzle/blocks/BlockLanding.h"
#include "puzzle/blocks/ChildBlockManager.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlider.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/removal/BlockRemover.h"
#include "puzzle/cycle/special/SpecialBlock.h"
#include "puzzle/cycle/special/SpecialBlockCreator.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/babies/BabyBlockManager.h"
#include "puzzle/obstacles/books/BookPaperBlock.h"
#include "puzzle/obstacles/trams/TramController.h"
#include "puzzle/obstacles/water/WaterwayController.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(BlockLayer);

BlockLayer::BlockLayer() = default;
BlockLayer::~BlockLayer() = default;

void BlockLayer::Describe(Fields& field) { FIELDS(field, _effector, _foreLayer); }

// The initial board

// The stage's blocks stand where there is a floor for them, and where it isn't flooded from the start.
static bool CanBlockExistAt(int index, int type) {
    const int tile = LayerManager::it().BoardLayer()->GetTypeAt(index);
    if (type == EBlockType::EMPTY_BLOCK || tile == EBoardTileType::NOT_EXIST) return false;
    if (EBoardTileTypeUtil::IsGully(tile)) return false;
    if (EBoardTileTypeUtil::IsTramIntersectionTile(tile)) return type == EBlockType::TRAM;
    if (type < 0) return false;
    const StageData& stage = StageDataManager::it().stageData;
    const WaterwayData* waterway = stage.GetWaterwayData(index);
    return !waterway || !waterway->isDependentOnRain || stage.weatherData.IsRainingFromFirst();
}

// The colours fade in when the stage opens.
static bool IsInitialFadeInMotionRequired(int type) {
    const EveryoneTubeManager& tube = EveryoneTubeManager::it();
    const bool isFirstLevel = !tube.IsPlaying() || tube.CurrentLevel() < 2;
    return EBlockTypeUtil::IsNormalBlock(type) && !GameConfig::INGAME_MAP_EDITOR && isFirstLevel;
}

void BlockLayer::Init() {
    _effector->Preload();
    _flowingBlocks.clear();
    _specialBlockCreator = std::make_unique<SpecialBlockCreator>();
    _specialBlockCreator->Init();
    _blocks.assign(size_t(BoardSize::cells), nullptr);
    for (int index = 0; index < BoardSize::cells; ++index) _blocks[size_t(index)] = CreateInitialBlock(index);
}

Ref<Block> BlockLayer::CreateInitialBlock(int index) {
    int type = BlockBoardManager::it().InitialBlockMap()[size_t(index)];
    if (!CanBlockExistAt(index, type)) return nullptr;
    if (EBlockTypeUtil::IsBabyBlock(type)) {
        type = BabyBlockManager::it().GetBabyBlockType();
        BlockBoardManager::it().SetInitialBlockTypeAt(index, type);
    }

    const Ref<Block> block = InGameObjectPoolManager::it().GetBlockAt(index, type);
    if (block && IsInitialFadeInMotionRequired(type)) {
        block->DisableAnimator();
        if (const auto renderer = block->GetMainRenderer()) renderer->SetAlpha(0);
    }
    return block;
}

void BlockLayer::PostInit() {
    ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    for (int index = 0; index < int(_blocks.size()); ++index) {
        const Ref<Block> block = _blocks[size_t(index)];
        if (!block) continue;
        block->PostInit();
        // A large box below a tram tunnel has to lie between its two ends.
        const bool reachesUp = EBlockTypeUtil::IsOverSizeBlock(block->Type());
        if (!reachesUp || !obstacles.HasTramTunnelAt(index - BoardSize::columns)) continue;
        const Vector2 position = block->transform->LocalPosition();
        block->transform->SetLocalPosition({position, obstacles.GetZPosAt(index)});
        obstacles.AdjustObstacleZPosAt(index);
    }
}

void BlockLayer::Clear() {
    for (auto* blocks : {&_blocks, &_flowingBlocks})
        for (const Ref<Block>& block : std::exchange(*blocks, {})) {
            if (!block) continue;
            InGameObjectPoolManager::it().PushBlock(block, 0);
            if (GameConfig::INGAME_MAP_EDITOR && blocks == &_blocks) GameObject::Destroy(block->gameObject);
        }
    if (_effector) _effector->Clear();
    _typeController.Clear();
    if (_specialBlockCreator) _specialBlockCreator->Clear();
    _specialBlockCreator.reset();
    ClearAllChildren();
    StopAllRoutines();
}

void BlockLayer::ClearAllChildren() {
    const auto blocks = gameObject->GetComponentsInChildren<Block>(true);
    for (const auto& block : blocks) InGameObjectPoolManager::it().PushBlock(block, 0);
}

// What stands in a cell

int BlockLayer::GetBlockTypeAt(int index) const {
    const Ref<Block> block = GetBlockAt(index);
    return block ? block->Type() : int(EBlockType::NOT_DEFINED);
}

Ref<Block> BlockLayer::GetBlockAtOrMovingTo(int index) {
    if (!IsOnBoard(index)) return nullptr;
    const Ref<Block> block = _blocks[size_t(index)];
    if (!block) return BlockSlidingManager::it().GetBlockMovingTo(index);
    return FreeStaleEntry(index, *block) ? nullptr : block;
}

int BlockLayer::GetBlockTypeAtOrMovingTo(int index) {
    const Ref<Block> block = GetBlockAtOrMovingTo(index);
    return block ? block->Type() : int(EBlockType::NOT_DEFINED);
}

// A block that is at home in another cell must not keep this one. The cars of a tram may.
bool BlockLayer::FreeStaleEntry(int index, Block& block) {
    if (block.Index() == index || block.Type() == EBlockType::TRAM) return false;
    Log::Warning("BlockLayer::블록이 없는 데 _blocks를 점유하고 있어 강제적으로 NULL 세팅 - index:" +
                 std::to_string(index));
    InGameObjectPoolManager::it().PushBlock(&block, 0);
    SetNullAt(index, nullptr, true);
    return true;
}

bool BlockLayer::HasJellyAt(int index) const {
    const Ref<Block> block = GetBlockAt(index);
    return block && EBlockTypeUtil::IsJellyBlock(block->Type()) && !block->IsRemoving();
}

bool BlockLayer::HasUnslidableBlockAt(int index) const {
    const Ref<Block> block = GetBlockAt(index);
    return block && !EBlockTypeUtil::IsSlidableBlock(block->Type());
}

bool BlockLayer::IsStableAt(int index) {
    Ref<Block> block = _blocks[size_t(index)];
    if (!block) {
        block = BlockSlidingManager::it().GetBlockMovingTo(index);
        return !block || block->IsStable();
    }
    if (block->Index() == index) return block->IsStable();
    return !FreeStaleEntry(index, *block);
}

bool BlockLayer::IsStable() {
    if (_blocks.empty()) return false;
    for (int index = 0; index < int(_blocks.size()); ++index)
        if (!IsStableAt(index)) return false;
    return !_effector->WaitRequiredForStable();
}

// Changes

void BlockLayer::SetBlockAt(int index, Ref<Block> block) {
    if (!IsOnBoard(index)) return;
    Ref<Block>& entry = _blocks[size_t(index)];
    const Ref<Block> old = entry;
    entry = block;
    if (old && block && old != block) ResolveCollision(index, old, block);
}

// Two blocks on one cell: the rules of the game server say which one goes.
void BlockLayer::ResolveCollision(int index, Ref<Block> old, Ref<Block> block) {
    const int oldType = old->Type(), newType = block->Type(), oldIndex = block->OldIndex();
    if (oldType == EBlockType::TRAM && newType == EBlockType::TRAM)
        if (TramController* trams = MissionBlockManager::it().TramController()) trams->WarningAt(index);

    const std::string warning =
        "BlockLayer::SetBlockAt() - 이미 다른 블록이 존재. SetNullAt() 후에 사용을 권장합니다.\n";
    const bool isOneTram = (oldType == EBlockType::TRAM) != (newType == EBlockType::TRAM);
    const Ref<Block> loser = isOneTram ? (newType == EBlockType::TRAM ? old : block)
                                       : BlockExceptionManager::it().GetTargetToRemoveByException(old, block);
    if (!loser) {
        Log::Warning(warning + "두 블록의 우선순위가 같아 그대로 둠");
        SendWarningLog(oldType, newType, -1, index, oldIndex);
        return;
    }
    const Ref<Block> survivor = loser == old ? block : old;
    const int loserType = loser->Type(), survivorType = survivor->Type();
    _blocks[size_t(index)] = survivor;
    BlockRemover::ForceRemoveBlockByException(loser);
    Log::Warning(warning + "우선순위에 따라 강제로 블록을 제거합니다. " + std::to_string(loserType) + " -> " +
                 std::to_string(survivorType) + " - INDEX : " + std::to_string(index));
    SendWarningLog(oldType, newType, survivorType, index, oldIndex);
}

void BlockLayer::SendWarningLog(int oldType, int newType, int survivedType, int index, int oldIndex) {
    InGameWarning::Send(
        "BlockLayer::SetBlockAt",
        {{"old", oldType}, {"new", newType}, {"sur", survivedType}, {"idx", index}, {"old idx", oldIndex}});
}

void BlockLayer::SetNullAt(int index, Ref<Block> originBlock, bool byForce) {
    if (!IsOnBoard(index)) return;
    Ref<Block>& entry = _blocks[size_t(index)];
    if (byForce || entry == originBlock) entry = nullptr;
}

void BlockLayer::SwapBlock(int lhs, int rhs) {
    std::swap(_blocks[size_t(lhs)], _blocks[size_t(rhs)]);
    _blocks[size_t(lhs)]->SetIndex(lhs);
    _blocks[size_t(rhs)]->SetIndex(rhs);
}

void BlockLayer::ChangeBlock(int index, int type, std::function<void(Ref<Block>)> onChanged) {
    const auto create = [this, type, onChanged](int cell) {
        if (EBlockTypeUtil::IsSpecialBlock(type))
            return _specialBlockCreator->CreateSpecialBlockAt(cell, type, onChanged);
        const Ref<Block> block = InGameObjectPoolManager::it().GetBlockAt(cell, type);
        SetBlockAt(cell, block);
        BlockSlidingManager::it().SlideBlock(block, -1, 0);
        if (onChanged) onChanged(block);
    };
    StartRoutine(BlockLanding::Co_Find(index, type, [this, create, onChanged](int cell) {
        if (cell >= 0) RemoveBlockAtWithoutAnimation(cell, [create, cell] { create(cell); });
        else if (onChanged) onChanged(nullptr);
    }));
}

void BlockLayer::CreateSpecialBlock(const RemovalRecord& info) {
    if (!_specialBlockCreator) _specialBlockCreator = std::make_unique<SpecialBlockCreator>();
    _specialBlockCreator->CreateSpecialBlock(info);
}

// Removals. Before a stage has begun and after its end there is nothing to remove.

void BlockLayer::RemoveBlockAt(int index, const RemovalRecord& source) {
    if (const Ref<Block> block = GetBlockAt(index)) BlockRemover::RemoveBlock(block, source);
}

void BlockLayer::RemoveBlock(Ref<Block> block, const RemovalRecord& source) {
    if (!block || _blocks.empty()) return;
    if (!block->IsSliding()) return BlockRemover::RemoveBlock(block, source);
    block->StopSliding([block, source](int) { BlockRemover::RemoveBlock(block, source); });
}

void BlockLayer::RemoveBlockAtWithoutAnimation(int index, std::function<void()> onRemoved) {
    if (!_blocks.empty()) BlockRemover::RemoveBlockAtWithoutAnimation(index, std::move(onRemoved));
}

Routine BlockLayer::RemoveBlockAtWithoutAnimation(int index) {
    if (_blocks.empty()) co_return;
    WaitForSignal removed;
    RemoveBlockAtWithoutAnimation(index, removed);
    co_await removed.Wait();
}

void BlockLayer::AnimateSpecialBlockRemoval(Ref<Block> target) {
    const auto special = Cast<SpecialBlock>(target);
    if (!special) return;
    special->SetRemoving(true);
    special->DisplayOnlyRemovalAnimation();
    _effector->DisplayBlockRemovalEffect(special->Index(), special->Type(), EDirection::NONE);
    _effector->DisplaySpecialBlockRemovalEffect(special->Index(), special->Type());
}

// Babies that have reached their goal

static void RemoveArrivedBaby(int index, int type) {
    if (EBlockTypeUtil::IsBabyBlock(type) && BabyBlockManager::it().HasBabyBlockDstAt(index, type))
        BlockRemovalManager::it().RemoveAt(index, EBlockRemovalType::REMOVE_BABY_BLOCK, false);
}

void BlockLayer::CheckSwappedBabyBlock(int source, int destination) {
    for (int index : {source, destination}) RemoveArrivedBaby(index, GetBlockTypeAt(index));
}

void BlockLayer::CheckBabyBlockArrived() {
    for (int index = 0; index < int(_blocks.size()); ++index) {
        const Ref<Block> block = GetBlockAtOrMovingTo(index);
        if (block && !block->IsRemoving() && !block->IsSliding()) RemoveArrivedBaby(block->Index(), block->Type());
    }
}

// Water

// The player can still get more of them.
static bool ComesAnew(int type) {
    const StageData& stage = StageDataManager::it().stageData;
    const int family = EBlockTypeUtil::GetPrimaryTypeId(type);
    const auto bringsIt = [family](const BlockPlantData& plant) {
        return std::ranges::find(plant.list, family, EBlockTypeUtil::GetPrimaryTypeId) != plant.list.end();
    };
    return EBlockTypeUtil::IsNormalBlock(type) || EBlockTypeUtil::IsSpecialBlock(type) ||
           stage.missionData.GetMaxBlockCount(family) > 0 || std::ranges::any_of(stage.BlockPlantDatas(), bringsIt) ||
           (type == EBlockType::POPCORN && stage.HasBlockByType(EBlockType::POPCORN_MACHINE));
}

// What reaches over several cells goes as a whole, as after its last hit.
void BlockLayer::Sink(int index) {
    const Ref<Block> block = _blocks[size_t(index)];
    if (!block || block->IsRemoving()) return;
    if (const int whole = ChildBlockManager::it().GetWholeAt(index); whole >= 0) return RemoveBlockAt(whole, nullptr);
    if (block->BlockSlider()) block->BlockSlider()->Clear();
    if (EBlockTypeUtil::IsBabyBlock(block->Type())) BabyBlockManager::it().UpdateBabyBlockCount(block->Type());
    if (!ComesAnew(block->Type())) BlockRemover::CollectWithoutHits(*block);
    if (const auto paper = Cast<BookPaperBlock>(block)) paper->ReturnToBook();
    block->SetRemoving(true);
    block->Sink(WaterwayController::SINK_TIME, [this, index, block] {
        InGameObjectPoolManager::it().PushBlock(block, 0);
        SetNullAt(index, nullptr, true);
    });
}

static void ReportFlownBlock() {
    if (WaterwayController* waterway = InGameController::Instance().Facility()->Waterway())
        waterway->OnObjectMoved(EInGameLayerType::BLOCK);
}

void BlockLayer::FlowBlock(int source, int destination, float seconds) {
    const Ref<Block> block = std::exchange(_blocks[size_t(source)], nullptr);
    if (!block) return ReportFlownBlock();
    _flowingBlocks.push_back(block);
    block->MoveTo(Coordinate::ToBlockPosition(destination), seconds, [this, block, destination] {
        std::erase(_flowingBlocks, block);
        block->SetIndex(destination);
        _blocks[size_t(destination)] = block;
        ReportFlownBlock();
    });
}

// The whole board

int BlockLayer::CountSpecialBlocks(bool lockedToo) {
    int count = 0;
    for (int index = 0; index < int(_blocks.size()); ++index)
        count += EBlockTypeUtil::IsSpecialBlock(GetBlockTypeAtOrMovingTo(index)) &&
                 (lockedToo || !LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(index));
    return count;
}

int BlockLayer::GetBlockCountByType(int type, bool includeRemovingBlock) {
    int count = 0;
    for (int index = 0; index < int(_blocks.size()); ++index) {
        const Ref<Block> block = GetBlockAtOrMovingTo(index);
        count += block && block->Type() == type && (includeRemovingBlock || !block->IsRemoving());
    }
    return count;
}

void BlockLayer::DisplayTensionAround(int index) { _effector->DisplayTensionAround(index); }
