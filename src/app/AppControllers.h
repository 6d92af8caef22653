#pragma once

#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "app/IController.h"
#include "core/objects/Singleton.h"
#include "engine/values/DateTime.h"
#include "engine/values/OrderedMap.h"

// Keeps the controllers that look after the whole game, and tells them, in the order of their registration, how time
// passes and where the player is. It outlives every scene; the title clears and refills it.
class AppControllers : public Singleton<AppControllers> {
public:
    using Controller = std::shared_ptr<IController>;

    bool Register(Controller controller);  // false when its id is taken
    void Register(const std::vector<Controller>& controllers);
    void Unregister(const IController& controller);
    void Clear();

    // Of exactly this class; null when there is none.
    template <class T> std::shared_ptr<T> Get() const {
        return std::dynamic_pointer_cast<T>(_controllers.Get(TypeName(typeid(T))));
    }

    // Each tells the controllers at once, and then gives them a moment.
    Routine Co_EnteredLobby();
    Routine Co_LeftLobby();
    Routine Co_StartGame();
    Routine Co_FailedGame();
    Routine Co_ClearGame();

protected:
    void Update() override;
    void OnApplicationFocus(bool focused) override;

private:
    static constexpr double SECONDS_TO_REACT = 0.5;

    template <class Listener, class... Values> void Tell(void (Listener::*news)(Values...), Values... values) const;
    void UpdateSecond();

    OrderedMap<std::string, Controller> _controllers;  // by id
    float _focusLeaveTime = 0;                         // real seconds since the start
    float _elapsedTime = 0;                            // towards the next second
    DateTime _latestDateTime = DateTime::Now();        // at the last second
};
