#pragma once

#include "core/QORBehaviour.h"

class InGameFacilityController;
class InGameFlowController;
class InGamePoppingBlockController;
class InGameTouchController;
class InGameTurnCounter;

// The controllers of the stage that is being played. It also moves the board on every frame.
class InGameController : public QORBehaviour {
public:
    static InGameController& Instance();             // made anew after a stage was left

    void Init();
    void Clear();
    void Dispose();
    bool Active() const { return _active; }

    // None outside a stage.
    const Ref<InGameTurnCounter>& TurnCounter() const { return _turnCounter; }
    const Ref<InGameTouchController>& Touch() const { return _touch; }
    const Ref<InGameFacilityController>& Facility() const { return _facility; }
    const Ref<InGamePoppingBlockController>& PoppingBlockController() const { return _poppingBlockController; }
    const Ref<InGameFlowController>& Flow() const { return _flow; }

protected:
    void Update() override;

private:
    template <class T> Ref<T> CreateController(const char* name);
    template <class Visit> void ForEachController(const Visit& visit);

    bool _active = false;
    Ref<InGameTurnCounter> _turnCounter;
    Ref<InGameTouchController> _touch;
    Ref<InGameFacilityController> _facility;
    Ref<InGamePoppingBlockController> _poppingBlockController;
    Ref<InGameFlowController> _flow;
    static inline Ref<InGameController> _instance;
};
