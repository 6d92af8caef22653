/*
 * Keeps the hidden objects of a stage and finds out when one is uncovered. Init takes an object
 * from the pool for each place that HiddenObjectInitiator has chosen. Attack, called for a cell
 * whose tile is gone, catches the objects there that have no ice left. A caught object moves from
 * _wendels to _flyingWendels, and goes back to the pool when its flight has ended.
 */
#include "puzzle/obstacles/hidden/HiddenObjectLayer.h"

#include <utility>

#include "engine/objects/ComponentClasses.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/hidden/HiddenObjectFactory.h"
#include "puzzle/obstacles/hidden/HiddenObjectInitiator.h"
#include "puzzle/stage/StageDataManager.h"

COMPONENT(HiddenObjectLayer);

static HiddenObjectFactory& HiddenObjects() { return InGameObjectPoolManager::it().HiddenObjectFactory(); }

void HiddenObjectLayer::Init() {
    const StageData& stage = StageDataManager::it().stageData;
    if (!stage.missionData.IsMissionType(WENDEL_GOAL)) return;
    InGameObjectPoolManager::it().InitHiddenObject();
    for (const HiddenObjInfo& place : HiddenObjectInitiator::InitHiddenObjects(stage.hiddenObjData)) {
        const Ref<HiddenWendelObject> wendel = HiddenObjects().GetObject();
        wendel->transform->SetParent(transform, Transform::EKeep::LOCAL);
        wendel->Init(place);
        _wendels.push_back(wendel);
    }
}

void HiddenObjectLayer::Clear() {
    // Objects in flight are returned too, not only the hidden ones.
    for (auto* wendels : {&_wendels, &_flyingWendels})
        for (const Ref<HiddenWendelObject>& wendel : std::exchange(*wendels, {})) HiddenObjects().Push(wendel);
}

Ref<HiddenWendelObject> HiddenObjectLayer::GetObjectAt(int cell) const {
    for (const Ref<HiddenWendelObject>& wendel : _wendels)
        if (wendel->OccupyAt(cell)) return wendel;
    return nullptr;
}

// Objects that the stage has placed may overlap, and one tile may then be the last over several.
void HiddenObjectLayer::Attack(int cell) {
    // The loop runs over a copy, because Catch erases from _wendels.
    for (const Ref<HiddenWendelObject>& wendel : std::vector(_wendels)) {
        const auto hides = [&wendel](int covered) {
            return IsStillHidingByType(wendel->Type(), LayerManager::it().BoardLayer()->GetTypeAt(covered));
        };
        // An object over cells 10 and 11 stays hidden when the ice at 10 breaks first; the call
        // for 11 then catches it.
        if (wendel->OccupyAt(cell) && std::ranges::none_of(wendel->GetOccupiedIndice(), hides)) Catch(wendel);
    }
}

bool HiddenObjectLayer::IsStillHidingByType(int type, int boardType) {
    return type == EHiddenObjectType::WENDEL && EBoardTileTypeUtil::IsIceTile(boardType);
}

// Passed by value, so that a reference remains while the object changes lists.
void HiddenObjectLayer::Catch(Ref<HiddenWendelObject> wendel) {
    std::erase(_wendels, wendel);
    _flyingWendels.push_back(wendel);
    // The layer may be gone when the flight ends, hence the test of self. The object is pushed to
    // the pool either way.
    wendel->Catch([self = Ref(this), wendel] {
        if (self) std::erase(self->_flyingWendels, wendel);
        HiddenObjects().Push(wendel);
    });
}
