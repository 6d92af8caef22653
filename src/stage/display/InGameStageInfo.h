#pragma once

#include <string_view>

#include "core/QORBehaviour.h"
#include "core/listeners/ObserverManager.h"
#include "engine/Math.h"

class Label;

// The panel with the number of the stage, and the turns or the time that are left.
class InGameStageInfo : public QORBehaviour, public IHashReceiver {
public:
    void Init();
    void Clear();

    void UpdateTurn(int turns);  // with a little jump
    void UpdateTime(float seconds);

    const Ref<Transform>& RemainTurnTransform() const { return _remainTurnPlace; }
    const Ref<Transform>& TurnPanel() const { return _turnPanel; }
    const Ref<Transform>& MissionPanelMask() const { return _missionPanelMask; }  // around the goals

    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    static constexpr int LAST_TURNS = 5;  // their number turns red and beats
    static constexpr Color RED{0.85f, 0.25f, 0.18f};

    void SetStageId();
    void SetTurnTimeCount();

    Ref<Label> _txtLevel, _stageId, _stageKind, _remainTurn;
    Ref<Transform> _remainTurnPlace, _turnPanel, _missionPanelMask;
    Color _usualColor;
};
