#include "app/AppControllers.h"

#include <utility>

#include "core/listeners/ObserverManager.h"
#include "engine/Guard.h"
#include "engine/Time.h"

std::string BaseController::controllerId() const { return TypeName(typeid(*this)); }

bool AppControllers::Register(Controller controller) {
    const std::string id = controller->controllerId();
    Log::Info(id);
    if (_controllers.Has(id)) {
        Log::Info("Duplicated id: " + id);
        return false;
    }
    _controllers.Set(id, controller);
    controller->InitializeController();
    return true;
}

void AppControllers::Register(const std::vector<Controller>& controllers) {
    for (const Controller& controller : controllers) Register(controller);
}

void AppControllers::Unregister(const IController& controller) {
    const std::string id = controller.controllerId();
    const Controller leaving = _controllers.Get(id);
    if (!leaving) return;
    _controllers.Remove(id);
    leaving->FinalizeController();
}

void AppControllers::Clear() {
    Tell(&IController::FinalizeController);
    _controllers.Clear();
}

// Walks a copy, since a controller may register or unregister others.
template <class Listener, class... Values>
void AppControllers::Tell(void (Listener::*news)(Values...), Values... values) const {
    for (const auto& entry : OrderedMap(_controllers))
        if (auto* listener = dynamic_cast<Listener*>(entry.value.get()))
            Guarded(*this, entry.key, [&] { (listener->*news)(values...); });
}

Routine AppControllers::Co_EnteredLobby() {
    Tell(&ILobbyUpdatable::OnEnterLobby);
    co_await Seconds(SECONDS_TO_REACT);
}

Routine AppControllers::Co_LeftLobby() {
    Tell(&ILobbyUpdatable::OnLeaveLobby);
    co_await NextFrame();
}

Routine AppControllers::Co_StartGame() {
    Tell(&IGamePlay::OnStartGame);
    co_await NextFrame();
}

Routine AppControllers::Co_FailedGame() {
    Tell(&IGamePlay::OnFailedGame);
    co_await Seconds(SECONDS_TO_REACT);
}

Routine AppControllers::Co_ClearGame() {
    Tell(&IGamePlay::OnClearedGame);
    co_await Seconds(SECONDS_TO_REACT);
}

void AppControllers::Update() {
    _elapsedTime += float(Time::smooth);
    if (_elapsedTime < 1) return;
    _elapsedTime = 0;
    UpdateSecond();
}

void AppControllers::UpdateSecond() {
    const DateTime now = DateTime::Now(), before = std::exchange(_latestDateTime, now);
    Tell(&IUpdatablePerSecond::OnNewSecond);
    if (before.Day() == now.Day()) return;
    Tell(before.Month() == now.Month() ? &IDailyUpdatable::OnNewDay : &IDailyUpdatable::OnNewMonth);
}

void AppControllers::OnApplicationFocus(bool focused) {
    ObserverManager::it().Dispatch(EObserverEventKey::APPLICATION_FOCUS, {{"status", focused}});
    if (focused) return Tell(&IFocusUpdatable::OnEnterFocus, float(Time::real) - _focusLeaveTime);
    _focusLeaveTime = float(Time::real);
    Tell(&IFocusUpdatable::OnLeaveFocus);
}
