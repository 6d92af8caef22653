/*
 * Makes the controllers of a stage under one object, advances the board and the passed time on
 * each frame, and takes everything down when the stage ends. Init() fills one list whose order
 * also governs PostInit(), Clear() and Dispose(). After Dispose() the shared instance is gone, and
 * the next call of Instance() makes a fresh one that needs Init() again.
 */
#include "stage/InGameController.h"

#include "engine/Time.h"
#include "engine/values/TypeName.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/shuffle/InGameBlockShuffler.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "stage/InGame.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGamePassedTimeManager.h"
#include "stage/InGameTouchController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"

InGameController& InGameController::Instance() {
    if (!_instance) _instance = GameObject::Create("InGameController")->AddComponent<InGameController>();
    return *_instance;
}

template <class T> void InGameController::Create(Ref<T>& controller) {
    controller = GameObject::Create(TypeName(typeid(T)), transform)->template AddComponent<T>();
    // The place in this list follows the order of the Create() calls in Init(), so moving a call
    // there also changes the order of the teardown.
    _controllers.push_back(controller);
    controller->Init();
}

void InGameController::Init() {
    Create(_missionChecker);
    Create(_turnCounter);
    Create(_missionFinisher);
    Create(_touch);
    Create(_blockShuffler);
    Create(_lastpang);
    Create(_facility);
    Create(_poppingBlockController);
    Create(_flow);
    // A second pass, because only now does every controller exist and have its Init() behind it;
    // in Init() a controller can't count on those created after it.
    for (const auto& controller : _controllers) controller->PostInit();
    _active = true;
}

void InGameController::Update() {
    // The first flag holds the board still during the build and the opening, the second before
    // Init() and after Dispose().
    if (!InGame::isInitialized || !_active) return;
    BlockSlidingManager::it().AdvanceTime(float(Time::smooth));
    BlockStableJudgeManager::it().AdvanceTime(float(Time::smooth));
    InGamePassedTimeManager::it().AdvancedTime();
}

void InGameController::Clear() {
    // This leaves the list and _active as they are; only Dispose() gives the controllers up. A
    // controller may be gone already, hence the check.
    for (const auto& controller : _controllers)
        if (controller) controller->Clear();
}

void InGameController::Dispose() {
    for (const auto& controller : _controllers)
        if (controller) controller->Dispose();
    _controllers.clear();
    _active = false;
    // Cleared along with the object, so that IsRunning() answers false and nobody gets the old
    // controller from Instance().
    _instance = nullptr;
    GameObject::Destroy(gameObject);
}

void InGameController::ClearControllers(InGameManagerHandler::EClearType type) {
    const bool isBehindDoors = type == InGameManagerHandler::EClearType::REMAIN_MIN_COUNT;  // those of the tube
    // The last picture has to be kept before the managers are cleared in the next step. With
    // REMAIN_MIN_COUNT none is kept.
    if (const auto& display = LayerManager::it().InGameUI(); display && !isBehindDoors) display->KeepLastPicture();
    InGameManagerHandler::it().Clear(type);
    if (const Ref<EffectLayer>& effects = LayerManager::it().EffectLayer()) effects->StopHint();
    BlockStableJudgeManager::it().Clear();
    // The controllers go last, so they still exist while the managers, the hint and the stability
    // check are ended.
    Instance().Dispose();
}
