/*
 * Keeps the pretzels of the board, finds them by cell, breaks them and moves them with the water.
 * A pretzel starts in _pretzels and goes to _brokenPretzels with the hit that breaks it, while its
 * cell stays in _removingPretzelIndice for a short time. Broken pretzels return themselves to the
 * pool, and Clear returns the rest.
 */
#include "puzzle/obstacles/locks/PretzelController.h"

#include <algorithm>
#include <utility>

#include "core/routines/DelayedCall.h"
#include "engine/motion/Tween.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "puzzle/obstacles/locks/PretzelObject.h"
#include "puzzle/obstacles/water/WaterwayController.h"
#include "puzzle/stage/StageData.h"
#include "puzzle/stage/StageSheets.h"
#include "stage/InGameController.h"

static const bool loadsPretzels =
    StageSheets::Add("pretzels", [](const StageData& stage) { return stage.obstacleData.HasPretzelData(); });

void PretzelController::CreatePretzelObject(Transform& container, int cell, int type) {
    const Ref<PretzelObject> pretzel = InGameObjectPoolManager::it().ObstacleFactory().GetPretzel();
    pretzel->transform->SetParent(&container, Transform::EKeep::LOCAL);
    pretzel->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell));
    pretzel->Init(cell, type);
    pretzel->Draw();
    _pretzels.push_back(pretzel);
    // The pool may hand out an object that broke earlier and is still listed here; left in both
    // lists, it would be pushed twice by Clear.
    std::erase(_brokenPretzels, pretzel);
}

void PretzelController::Clear() {
    ObstacleFactory& factory = InGameObjectPoolManager::it().ObstacleFactory();
    for (const auto& pretzel : std::exchange(_pretzels, {})) factory.PushPretzel(pretzel);
    // A pretzel that has finished crumbling went back to the pool by itself, so only those still
    // active are pushed.
    for (const auto& pretzel : std::exchange(_brokenPretzels, {}))
        if (pretzel && pretzel->gameObject->IsActiveSelf()) factory.PushPretzel(pretzel);
    _removingPretzelIndice.clear();
}

bool PretzelController::HasRemovingPretzelAt(int cell) const {
    return std::ranges::count(_removingPretzelIndice, cell) > 0;
}

Ref<PretzelObject> PretzelController::GetPretzelObjectAt(int cell) const {
    for (const auto& pretzel : _pretzels)
        if (pretzel->Index() == cell) return pretzel;
    return nullptr;
}

void PretzelController::Attack(int cell, OnAttacked onAttacked) {
    const Ref<PretzelObject> pretzel = GetPretzelObjectAt(cell);
    if (!pretzel || !pretzel->GetAttacked()) {
        if (onAttacked) onAttacked(false);
        return;
    }

    // From here on HasPretzelAt denies the cell, while HasRemovingPretzelAt confirms it for
    // RELEASE_SECONDS, which is 0.3.
    std::erase(_pretzels, pretzel);
    _brokenPretzels.push_back(pretzel);
    _removingPretzelIndice.push_back(cell);
    const auto release = WhileThere(*this, [this, cell, onAttacked = std::move(onAttacked)] {
        // The callback runs before the cell leaves the list, so code that it calls still sees the
        // removal as going on.
        if (onAttacked) onAttacked(true);
        std::erase(_removingPretzelIndice, cell);
    });
    DelayedCall::Instance().Call(RELEASE_SECONDS, release);
}

// Water

void PretzelController::Flow(int from, int to, float seconds) {
    const Ref<PretzelObject> pretzel = GetPretzelObjectAt(from);
    if (!pretzel) return ReportMoved();

    // The index changes only on arrival; until then the pretzel is still found at the cell it
    // left.
    Tween::MoveLocal(*pretzel->transform, Coordinate::ToBlockPosition(to), seconds).OnComplete([pretzel, to] {
        pretzel->SetIndex(to);
        ReportMoved();
    });
}

void PretzelController::SinkRise(int sinkingCell, int risingCell, float seconds) {
    const Ref<PretzelObject> pretzel = GetPretzelObjectAt(sinkingCell);
    if (!pretzel) return ReportMoved();

    // The move is reported halfway: with seconds at 0.5, the pretzel has its new cell and reports
    // after 0.5, and has grown back to full size after 1.
    Tween::Scale(*pretzel->transform, {0, 0, 0}, seconds).Ease(EEase::IN_BACK).OnComplete([=] {
        pretzel->transform->SetLocalPosition({Coordinate::ToBlockPosition(risingCell), RISEN_DEPTH});
        Tween::Scale(*pretzel->transform, {1, 1, 1}, seconds).Ease(EEase::IN_BACK);
        pretzel->SetIndex(risingCell);
        ReportMoved();
    });
}

void PretzelController::ReportMoved() {
    if (WaterwayController* water = InGameController::Instance().Facility()->Waterway())
        water->OnObjectMoved(EInGameLayerType::OBSTACLE);
}
