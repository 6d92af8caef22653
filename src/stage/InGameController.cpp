#include "stage/InGameController.h"

#include "engine/Time.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTouchController.h"
#include "stage/InGameTurnCounter.h"

InGameController& InGameController::Instance() {
    if (!_instance) _instance = GameObject::Create("InGameController")->AddComponent<InGameController>();
    return *_instance;
}

template <class T> Ref<T> InGameController::CreateController(const char* name) {
    auto controller = GameObject::Create(name, transform)->AddComponent<T>();
    controller->Init();
    return controller;
}

template <class Visit> void InGameController::ForEachController(const Visit& visit) {
    for (const Ref<InGameControllerBaseMono>& controller :
         {Ref<InGameControllerBaseMono>(_turnCounter), Ref<InGameControllerBaseMono>(_touch),
          Ref<InGameControllerBaseMono>(_facility), Ref<InGameControllerBaseMono>(_poppingBlockController),
          Ref<InGameControllerBaseMono>(_flow)})
        if (controller) visit(*controller);
}

void InGameController::Init() {
    _turnCounter = CreateController<InGameTurnCounter>("InGameTurnCounter");
    _touch = CreateController<InGameTouchController>("InGameTouchController");
    _facility = CreateController<InGameFacilityController>("InGameFacilityController");
    _poppingBlockController = CreateController<InGamePoppingBlockController>("InGamePoppingBlockController");
    _flow = CreateController<InGameFlowController>("InGameFlowController");
    ForEachController([](InGameControllerBaseMono& controller) { controller.PostInit(); });
    _active = true;
}

void InGameController::Update() {
    if (!_active) return;
    BlockSlidingManager::it().AdvanceTime(float(Time::smooth));
    BlockStableJudgeManager::it().AdvanceTime(float(Time::smooth));
}

void InGameController::Clear() {
    ForEachController([](InGameControllerBaseMono& controller) { controller.Clear(); });
}

void InGameController::Dispose() {
    ForEachController([](InGameControllerBaseMono& controller) { controller.Dispose(); });
    _active = false;
    _instance = nullptr;
    GameObject::Destroy(gameObject);
}
