/*
 * Holds the controllers of the stage's special blocks and asks them together whether the board may
 * rest. Init goes through the block types and begins the controllers that the stage needs, while
 * popcorn and paint buckets can also begin when they are first asked for. Those two are handed out
 * as references; the others come as pointers that are null where the stage has none. Clear ends
 * the controllers in the order in which they began, then gives the active honey bees back to the
 * pool.
 */
#include "puzzle/obstacles/MissionBlockManager.h"

#include <algorithm>
#include <utility>

#include "engine/Single.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockRules.h"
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

MissionBlockManager& MissionBlockManager::it() { return Single<MissionBlockManager>(); }

// The life of the controllers

void MissionBlockManager::Init() {
    _activeHoneyBees.clear();
    _controllers.clear();  // one that was asked for after the last stage
    const StageData& stage = StageDataManager::it().stageData;
    std::vector<BlockController::Make> begun;
    for (int type = EBlockType::BLOCK_TYPE_START; type < EBlockType::EMPTY_BLOCK; ++type) {
        const auto [make, isNeededBy] = EBlockTypeUtil::GetController(type);
        // Types can share a controller, so the functions that make them are remembered and the
        // first needed type begins it. A type that isn't needed leaves no mark here, so a later
        // one with the same function can still do so.
        if (!make || std::ranges::count(begun, make) > 0) continue;
        // A test that comes with the controller decides alone; only without one does it matter
        // whether this very type is in the stage.
        if (!(isNeededBy ? isNeededBy(stage) : stage.HasBlockByType(type))) continue;
        begun.push_back(make);
        Begin(make());
    }
}

// What begins may look for itself.
void MissionBlockManager::Begin(Owned<ObstacleController> controller) {
    // Refers to the controller itself and not to its place in the list, so it stays good if Init
    // begins another one and the list grows.
    ObstacleController& beginning = *_controllers.emplace_back(std::move(controller));
    beginning.Init();
}

void MissionBlockManager::Clear() {
    // Each controller stays in the list until its own Clear is done, so it and those behind it can
    // still be found meanwhile. Going by the front until the list is empty also ends one that
    // begins during this.
    for (; !_controllers.empty(); _controllers.erase(_controllers.begin())) _controllers.front()->Clear();
    // The member is emptied before the first bee goes back, so nothing that PushBlock sets off can
    // change the list that this loop walks through.
    for (const Ref<Block>& bee : std::exchange(_activeHoneyBees, {})) InGameObjectPoolManager::it().PushBlock(bee, 0);
}

// Inside this class the plain name means the method, so `::` is needed to name the controller's
// class.
BlenderController* MissionBlockManager::BlenderController() const { return Find<::BlenderController>(); }
BushBunnyController* MissionBlockManager::BushBunnyController() const { return Find<::BushBunnyController>(); }
CheeseBallController* MissionBlockManager::CheeseBallController() const { return Find<::CheeseBallController>(); }
JellyBlockController* MissionBlockManager::JellyBlockController() const { return Find<::JellyBlockController>(); }
PigeonBlockController* MissionBlockManager::PigeonBlockController() const { return Find<::PigeonBlockController>(); }
RCBlockController* MissionBlockManager::RCBlockController() const { return Find<::RCBlockController>(); }
ToasterController* MissionBlockManager::ToasterController() const { return Find<::ToasterController>(); }
TramController* MissionBlockManager::TramController() const { return Find<::TramController>(); }

// Asking is enough to begin the controller, so callers get no null but do change what the board
// waits for. Begin returns nothing, hence the second search.
template <class T> T& MissionBlockManager::FindOrBegin() {
    if (!Find<T>()) Begin(MakeOwned<T>());
    return *Find<T>();
}
PopcornController& MissionBlockManager::PopcornController() { return FindOrBegin<::PopcornController>(); }
PaintBucketController& MissionBlockManager::PaintBucketController() { return FindOrBegin<::PaintBucketController>(); }

// What the board waits for

bool MissionBlockManager::CheckStable() const {
    // Honey bees are kept in a list of their own, so they are asked about apart from the
    // controllers. With neither, the board is stable.
    return !HasActiveHoneyBeeBlock() && std::ranges::all_of(_controllers, &ObstacleController::CheckStable);
}

bool MissionBlockManager::IsStableAt(int cell) const {
    return std::ranges::all_of(_controllers, [cell](const auto& controller) { return controller->IsStableAt(cell); }) &&
           !ChildBlockManager::it().IsIndexCreatingChild(cell);
}

bool MissionBlockManager::HasRemainStableJobs() const {
    return std::ranges::any_of(_controllers, &ObstacleController::HasRemainStableJobs);
}

// The stage can end, and others can join them, while one works.
Routine MissionBlockManager::Co_DoRemainStableJobs() {
    // The size and the place are read anew after each wait, since the list may have grown or been
    // emptied by then; an iterator kept across co_await could be stale. Each controller is asked
    // when its turn comes, so work that an earlier one made for it is still done.
    for (size_t next = 0; next < _controllers.size(); ++next)
        if (_controllers[next]->HasRemainStableJobs()) co_await _controllers[next]->Co_DoRemainStableJobs();
    BlockStableJudgeManager::it().Look();
}

// Bunnies and pigeons

bool MissionBlockManager::HasBunnyAt(int cell) const {
    // Without bushes in the stage the controller is null and the answer is false; the two calls
    // below then do nothing.
    return BushBunnyController() && BushBunnyController()->HasBunnyAt(cell);
}

void MissionBlockManager::AttackBush(int cell) {
    if (BushBunnyController()) BushBunnyController()->MakeBunnyAppearAt(cell);
}

void MissionBlockManager::OnBossPigeonRemoved(PigeonBlock& boss) {
    if (PigeonBlockController()) PigeonBlockController()->RemoveBoss(boss);
}
