/*
 * Keeps the leaves of a stage in one list and finds each by its index. Init makes them from the
 * stage data and hides those that begin without water; Clear gives them back to the pool. A
 * waterway moves them from cell to cell, and a leaf takes its new index only when a tween has
 * ended. Every move reports to the waterway controller, even where no leaf floats, because that
 * controller counts reports. SetDry and SetWet follow the rain.
 */
#include "puzzle/obstacles/water/FloatingObjectController.h"

#include <utility>

#include "engine/motion/Tween.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/water/EFloatingObjectType.h"
#include "puzzle/obstacles/water/FloatingObject.h"
#include "puzzle/obstacles/water/FloatingObjectFactory.h"
#include "puzzle/obstacles/water/WaterwayController.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"

static Vector3 LeafPositionAt(int cell) { return {Coordinate::ToBlockPosition(cell), -1}; }

// Says whether the cell lacks water when the stage starts. Rain from the first turn outweighs the
// rest, so it is asked first. A gully then goes by its own flag, and a waterway is dry only if it
// depends on rain and the stage has a rainy turn.
static bool BeginsDry(const StageData& stage, int cell) {
    if (stage.weatherData.IsRainingFromFirst()) return false;
    if (const GullyData* gully = stage.GetGullyData(cell)) return !gully->startWithWater;
    if (const WaterwayData* waterway = stage.GetWaterwayData(cell))
        return waterway->isDependentOnRain && stage.weatherData.HasRainyTurn();
    // A gully tile that has no gully data counts as dry.
    return EBoardTileTypeUtil::IsGully(stage.GetBoardDataAt(cell));
}

void FloatingObjectController::Init() {
    const StageData& stage = StageDataManager::it().stageData;
    if (stage.FloatingData().empty()) return;
    InGameObjectPoolManager::it().InitFloatingObjectFactory();
    for (const auto& [cell, type] : stage.FloatingData()) {
        const Ref<FloatingObject> leaf = type > 0 ? CreateFloatingObjectAt(cell, type) : nullptr;
        if (!leaf) continue;
        _floatingObjects.push_back(leaf);
        leaf->SetSinked(BeginsDry(stage, cell));
        // A leaf under such a receiver is hidden too, but this does not mark it as sunk, which
        // matters to IsEmptyAt.
        if (leaf->Sinked() || stage.HasRCReceiverBlockAt(cell)) leaf->gameObject->SetActive(false);
    }
}

Ref<FloatingObject> FloatingObjectController::CreateFloatingObjectAt(int cell, int type) {
    const Ref<FloatingObject> leaf = InGameObjectPoolManager::it().FloatingObjectFactory().GetObject();
    if (!leaf) return nullptr;
    leaf->Init(cell, type);
    leaf->Draw();
    leaf->transform->SetParent(LayerManager::it().BoardLayer()->FloatingObjectContainer().Get(),
                               Transform::EKeep::LOCAL);
    leaf->transform->SetLocalPosition(LeafPositionAt(cell));
    return leaf;
}

void FloatingObjectController::Clear() {
    // The list is emptied first, so a leaf that is back in the pool can no longer be found here.
    for (const Ref<FloatingObject>& leaf : std::exchange(_floatingObjects, {}))
        InGameObjectPoolManager::it().FloatingObjectFactory().Push(leaf);
}

Ref<FloatingObject> FloatingObjectController::GetFloatingObjectAt(int cell) const {
    for (const Ref<FloatingObject>& leaf : _floatingObjects)
        if (leaf->Index() == cell) return leaf;
    return nullptr;
}

bool FloatingObjectController::IsEmptyAt(int cell) const {
    if (!IndexUtil::IsCell(cell)) return false;
    const Ref<FloatingObject> leaf = GetFloatingObjectAt(cell);
    return !leaf || leaf->Sinked() || leaf->Type() == EFloatingObjectType::WATER_LEFT_SINKED;
}

// Along a waterway

static void ReportMovedLeaf() {
    if (WaterwayController* waterway = InGameController::Instance().Facility()->Waterway())
        waterway->OnObjectMoved(EInGameLayerType::BOARD);
}

void FloatingObjectController::MoveFloatingObject(int from, int to, float seconds) {
    const Ref<FloatingObject> leaf = GetFloatingObjectAt(from);
    if (!leaf) return ReportMovedLeaf();
    leaf->SetIsMoving(true);
    // Until the tween ends the leaf is still found at its old cell. The report comes last because
    // it may finish the whole pass, and the index must be right by then.
    Tween::MoveLocal(*leaf->transform, LeafPositionAt(to), seconds).OnComplete([leaf, to] {
        leaf->SetIndex(to);
        leaf->SetIsMoving(false);
        ReportMovedLeaf();
    });
}

void FloatingObjectController::SinkRiseFloatingObject(int sinking, int rising, float seconds) {
    const Ref<FloatingObject> leaf = GetFloatingObjectAt(sinking);
    if (!leaf) return ReportMovedLeaf();
    // The report comes halfway. With 0.3 seconds the leaf has shrunk at 0.3, jumps and reports
    // there, and has its full size again at 0.6.
    Tween::Scale(*leaf->transform, {0, 0, 1}, seconds).Ease(EEase::IN_BACK).OnComplete([leaf, rising, seconds] {
        leaf->transform->SetLocalPosition(LeafPositionAt(rising));
        Tween::Scale(*leaf->transform, {1, 1, 1}, seconds).Ease(EEase::IN_BACK);
        leaf->SetIndex(rising);
        ReportMovedLeaf();
    });
}

// With the rain

// A machine stands in the water by itself, and its leaf never takes it along: no other would do its work.
static bool HasMachineAt(int cell) {
    return EBlockTypeUtil::IsNotRemovableType(LayerManager::it().BlockLayer()->GetBlockTypeAt(cell));
}

void FloatingObjectController::SetDry(int cell) {
    const Ref<FloatingObject> leaf = GetFloatingObjectAt(cell);
    if (leaf && !HasMachineAt(cell)) leaf->Sink([leaf] { leaf->gameObject->SetActive(false); });
}

void FloatingObjectController::SetWet(int cell, std::function<void()> onWet) {
    const Ref<FloatingObject> leaf = GetFloatingObjectAt(cell);
    if (leaf && !HasMachineAt(cell)) {
        leaf->gameObject->SetActive(true);
        leaf->Rise(std::move(onWet));
    } else if (onWet) {
        // With no leaf to raise the call is made at once, so that a caller who counts cells, as
        // GullyPainter does, is not left waiting.
        onWet();
    }
}
