#include "stage/display/InGameStageInfo.h"

#include <cmath>

#include "core/GameConfig.h"
#include "data/model/records/Ranking.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTurnCounter.h"
#include "stage/records/Attempt.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(InGameStageInfo);

void InGameStageInfo::Describe(Fields& field) {
    FIELDS(field, _txtLevel, _stageId, _stageKind, _remainTurn);
    field("remainTurn", _remainTurnPlace);
    field("Turns", _turnPanel);
    FIELDS(field, _missionPanelMask);
}

void InGameStageInfo::Awake() { _usualColor = _remainTurn->color; }

void InGameStageInfo::Init() {
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_TURN_UPDATE);
    SetTurnTimeCount();
    if (GameConfig::INGAME_MAP_EDITOR) return;
    SetStageId();
    const bool runsOnTime = StageDataManager::it().stageData.stageMode == EStageMode::TIME;
    _stageKind->SetText(ProjectExtensions::Locale(runsOnTime ? "STAGE_INFO_TIME" : "STAGE_INFO_MOVES"));
}

void InGameStageInfo::Clear() {
    ObserverManager::it().RemoveEventListener(*this, EObserverEventKey::INGAME_TURN_UPDATE);
}

void InGameStageInfo::SetStageId() {
    if (const std::string& id = MissionManager::it().StageId(); !id.empty())
        _stageId->SetText(Text::Split(id, '_').back());
    _txtLevel->SetText(
        ProjectExtensions::Locale(InGameStarter::IsHighLevel() ? "STAGE_INFO_BATTLE" : "STAGE_INFO_STAGE"));
    if (InGameStarter::IsHighLevel()) {
        _stageId->SetText(Text::From(ServerDatas::Ranking::GetMyLevel()));
    } else if (EveryoneTubeManager::it().IsPlaying()) {
        _stageId->SetText(Text::From(EveryoneTubeManager::it().CurrentLevel()));
    }
}

void InGameStageInfo::SetTurnTimeCount() {
    _remainTurn->color = _usualColor;
    const StageData& stage = StageDataManager::it().stageData;
    const EveryoneTubeManager& tube = EveryoneTubeManager::it();
    if (stage.stageMode == EStageMode::TIME) UpdateTime(float(stage.timeSec));
    else _remainTurn->SetText(Text::From(tube.IsPlaying() ? tube.GetRemainTurn() : stage.turnCount));
}

void InGameStageInfo::ReceiveEvent(EObserverEventKey key, const Parameters&) {
    if (key == EObserverEventKey::INGAME_TURN_UPDATE)
        UpdateTurn(InGameController::Instance().TurnCounter()->RemainTurn());
}

void InGameStageInfo::UpdateTurn(int turns) {
    const bool areLast = turns <= LAST_TURNS && !Attempt::IsWon();  // none is missed in the bonus phase
    _remainTurn->SetText(Text::From(turns));
    _remainTurn->color = areLast ? RED : _usualColor;
    if (areLast && turns > 0) SoundManager::Instance().PlaySFX("Stage_Last_Moves");
    Tween::Kill(*_remainTurnPlace);
    _remainTurnPlace->SetLocalScale(1);
    const float beat = areLast ? 0.45f : 0.2f;
    Tween::PunchScale(*_remainTurnPlace, {beat, beat, beat}, areLast ? 0.5 : 0.25);
}

void InGameStageInfo::UpdateTime(float seconds) {
    const int whole = int(std::ceil(seconds));
    _remainTurn->SetText(Text::Format("{0}:{1:00}", whole / 60, whole % 60));
}
