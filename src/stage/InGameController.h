#pragma once

#include <vector>

#include "puzzle/InGameControllerBaseMono.h"
#include "puzzle/InGameManagerHandler.h"

class InGameBlockShuffler;
class InGameFacilityController;
class InGameFlowController;
class InGameLastpangController;
class InGameMissionChecker;
class InGameMissionFinisher;
class InGamePoppingBlockController;
class InGameTouchController;
class InGameTurnCounter;

// The controllers of the stage that is being played. It also moves the board on every frame.
class InGameController : public QORBehaviour {
public:
    static InGameController& Instance();  // made anew after a stage was left

    void Init();
    void Clear();
    void Dispose();
    static void ClearControllers(InGameManagerHandler::EClearType type);  // ends the stage, with its managers
    bool Active() const { return _active; }
    static bool IsRunning() { return _instance && _instance->_active; }  // asks without making one

    // None outside a stage.
    const Ref<InGameMissionChecker>& MissionChecker() const { return _missionChecker; }
    const Ref<InGameTurnCounter>& TurnCounter() const { return _turnCounter; }
    const Ref<InGameMissionFinisher>& MissionFinisher() const { return _missionFinisher; }
    const Ref<InGameTouchController>& Touch() const { return _touch; }
    const Ref<InGameBlockShuffler>& BlockShuffler() const { return _blockShuffler; }
    const Ref<InGameLastpangController>& Lastpang() const { return _lastpang; }
    const Ref<InGameFacilityController>& Facility() const { return _facility; }
    const Ref<InGamePoppingBlockController>& PoppingBlockController() const { return _poppingBlockController; }
    const Ref<InGameFlowController>& Flow() const { return _flow; }

protected:
    void Update() override;

private:
    template <class T> void Create(Ref<T>& controller);

    bool _active = false;
    std::vector<Ref<InGameControllerBaseMono>> _controllers;  // in the order in which they begin and end
    Ref<InGameMissionChecker> _missionChecker;
    Ref<InGameTurnCounter> _turnCounter;
    Ref<InGameMissionFinisher> _missionFinisher;
    Ref<InGameTouchController> _touch;
    Ref<InGameBlockShuffler> _blockShuffler;
    Ref<InGameLastpangController> _lastpang;
    Ref<InGameFacilityController> _facility;
    Ref<InGamePoppingBlockController> _poppingBlockController;
    Ref<InGameFlowController> _flow;
    static inline Ref<InGameController> _instance;
};
