#pragma once

#include <string_view>

#include "core/ObserverManager.h"
#include "core/QORBehaviour.h"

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

private:
    void SetStageId();
    void SetTurnTimeCount();

    Ref<Label> _txtLevel, _stageId, _stageKind, _remainTurn;
    Ref<Transform> _remainTurnPlace, _turnPanel, _missionPanelMask;
};
