#include "puzzle/obstacles/MissionBlockManager.h"

#include <algorithm>
#include <utility>

#include "core/routines/WaitForSignal.h"
#include "engine/Single.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/ChildBlockManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/bunnies/BushBunnyController.h"
#include "puzzle/obstacles/cheese/CheeseBallController.h"
#include "puzzle/obstacles/jelly/JellyBlockController.h"
#include "puzzle/obstacles/machines/BlenderController.h"
#include "puzzle/obstacles/paint/PaintBucketController.h"
#include "puzzle/obstacles/pigeons/PigeonBlockController.h"
#include "puzzle/obstacles/popcorn/PopcornController.h"
#include "puzzle/obstacles/remotecontrol/RCBlockController.h"
#include "puzzle/obstacles/toasters/ToasterController.h"
#include "puzzle/obstacles/trams/TramController.h"
#include "puzzle/stage/StageDataManager.h"

MissionBlockManager::MissionBlockManager() = default;
MissionBlockManager::~MissionBlockManager() = default;

MissionBlockManager& MissionBlockManager::it() { return Single<MissionBlockManager>(); }

// The life of the controllers

template <class T> static void Begin(std::unique_ptr<T>& controller) {
    controller = std::make_unique<T>();
    controller->Init();
}

template <class T> static void BeginFor(int firstBlockType, int lastBlockType, std::unique_ptr<T>& controller) {
    if (StageDataManager::it().stageData.HasBlockBetween(firstBlockType, lastBlockType)) Begin(controller);
}

template <class T> static void End(std::unique_ptr<T>& controller) {
    if (controller) controller->Clear();
    controller.reset();
}

void MissionBlockManager::Init() {
    _activeHoneyBees.clear();
    const StageData& stage = StageDataManager::it().stageData;
    if (const BushBunnyData& bunnies = stage.missionObjectData.bushBunnyData; bunnies.bunnyCount > 0) {
        _bunnies = std::make_unique<::BushBunnyController>();
        _bunnies->Init(bunnies);
    }
    BeginFor(EBlockType::PIGEON_NORMAL, EBlockType::PIGEON_BOSS_LV_2, _pigeons);
    BeginFor(EBlockType::JELLY_LV_1, EBlockType::JELLY_LV_2, _jelly);
    BeginFor(EBlockType::TRAM, EBlockType::TRAM, _trams);
    BeginFor(EBlockType::CHEESE_BALL_MACHINE_LV_1, EBlockType::CHEESE_BALL, _cheeseBalls);
    BeginFor(EBlockType::TOASTER, EBlockType::TOASTER, _toasters);
    BeginFor(EBlockType::POPCORN, EBlockType::POPCORN_MACHINE, _popcorn);
    BeginFor(EBlockType::BLENDER_1, EBlockType::BLENDER_4, _blenders);
    if (stage.HasRemoteCtrl()) Begin(_remoteControls);
    BeginFor(EBlockType::PAINT_BUCKET_LV_1, EBlockType::PAINT_BUCKET_LV_2, _paintBuckets);
}

void MissionBlockManager::Clear() {
    End(_bunnies);
    End(_pigeons);
    End(_jelly);
    End(_trams);
    End(_cheeseBalls);
    End(_toasters);
    End(_popcorn);
    End(_blenders);
    End(_remoteControls);
    End(_paintBuckets);
    for (const Ref<Block>& bee : std::exchange(_activeHoneyBees, {})) InGameObjectPoolManager::it().PushBlock(bee, 0);
}

PopcornController& MissionBlockManager::PopcornController() {
    if (!_popcorn) Begin(_popcorn);
    return *_popcorn;
}

PaintBucketController& MissionBlockManager::PaintBucketController() {
    if (!_paintBuckets) Begin(_paintBuckets);
    return *_paintBuckets;
}

// What the board waits for

bool MissionBlockManager::CheckStable() const {
    return !(_trams && !_trams->IsAllTramStable()) && !(_remoteControls && _remoteControls->HasShootingRCBlock()) &&
           !HasActiveHoneyBeeBlock();
}

bool MissionBlockManager::IsStableAt(int cell) const {
    return !(_cheeseBalls && _cheeseBalls->IsIndexOnCreatingList(cell)) && !(_trams && _trams->HasTramMovingTo(cell)) &&
           !(_blenders && _blenders->IsBlenderCurrentTarget(cell)) && !(_jelly && _jelly->IsJellyAttackingAt(cell)) &&
           !ChildBlockManager::it().IsIndexCreatingChild(cell);
}

bool MissionBlockManager::HasRemainStableJobs() const {
    return (_jelly && _jelly->CountToAttack() > 0) || (_paintBuckets && _paintBuckets->HasWeakBlocks()) ||
           (_pigeons && _pigeons->HasStragglers());
}

Routine MissionBlockManager::Co_DoRemainStableJobs() {
    if (_jelly && _jelly->CountToAttack() > 0) {
        WaitForSignal spread;
        _jelly->Proliferate([spread]() mutable { spread.Signal(); });
        co_await spread.Wait();
    }
    if (_paintBuckets) _paintBuckets->RecoverWeakBlocks();
    if (_pigeons) _pigeons->RemoveStragglers();
    BlockStableJudgeManager::it().Look();
}

// Bunnies and pigeons

bool MissionBlockManager::HasBunnyAt(int cell) const { return _bunnies && _bunnies->HasBunnyAt(cell); }

void MissionBlockManager::AttackBush(int cell) {
    if (_bunnies) _bunnies->MakeBunnyAppearAt(cell);
}

void MissionBlockManager::OnBossPigeonRemoved(PigeonBlock& boss) {
    if (_pigeons) _pigeons->RemoveBoss(boss);
}
