#pragma once

#include <string>

// What a controller of AppControllers can hear of. It implements IController and any of the others.

class IController {
public:
    virtual ~IController() = default;
    virtual std::string controllerId() const = 0;
    virtual void InitializeController() = 0;
    virtual void FinalizeController() = 0;
};

class IUpdatablePerSecond {
public:
    virtual ~IUpdatablePerSecond() = default;
    virtual void OnNewSecond() = 0;
};

// By the device's calendar. The first day of a month is only a new month.
class IDailyUpdatable {
public:
    virtual ~IDailyUpdatable() = default;
    virtual void OnNewDay() = 0;
    virtual void OnNewMonth() = 0;
};

// The lobby is the world map.
class ILobbyUpdatable {
public:
    virtual ~ILobbyUpdatable() = default;
    virtual void OnEnterLobby() = 0;
    virtual void OnLeaveLobby() = 0;
};

class IGamePlay {
public:
    virtual ~IGamePlay() = default;
    virtual void OnStartGame() = 0;
    virtual void OnFailedGame() = 0;
    virtual void OnClearedGame() = 0;
};

class IFocusUpdatable {
public:
    virtual ~IFocusUpdatable() = default;
    virtual void OnEnterFocus(float secondsAway) = 0;
    virtual void OnLeaveFocus() = 0;
};

// A controller whose id is the name of its class.
class BaseController : public IController, public ILobbyUpdatable {
public:
    std::string controllerId() const override;
};
