#include "world/characters/bubbles/WorldObjectBubbleUI.h"

#include <algorithm>

#include "data/model/ServerModel.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Mission.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "locale/ProjectExtensions.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapMissionButton.h"
#include "world/missions/FinishNowPrice.h"
#include "world/missions/MissionCaption.h"
#include "world/objects/WorldObject.h"
#include "world/objects/WorldObjectManager.h"

COMPONENT(WorldObjectBubbleUI);

void WorldObjectBubbleUI::Describe(Fields& field) {
    BaseBubbleUI::Describe(field);
    FIELDS(field, _body, _timerBG, _timerInnerBG, _checkBG, _neddle, _textTime, _textCoin);
}

void WorldObjectBubbleUI::Show(std::function<void()> onClosed, const std::string& missionId) {
    _mission = Statics::Instance().mission.Get(missionId);
    BaseBubbleUI::Show(std::move(onClosed), -1);
    StartRoutine(Co_UpdateIcon());
}

// Being switched off has ended the clock's routine.
void WorldObjectBubbleUI::OnEnable() {
    if (_mission) StartRoutine(Co_UpdateIcon());
}

void WorldObjectBubbleUI::OnClick() {
    if (_worldObject && !WorldMapManager::Instance()->IsSkinSelectionActive()) _worldObject->ClickObject();
}

void WorldObjectBubbleUI::Updater(Vector3) {
    if (!_worldObject)
        _worldObject =
            WorldMapManager::Instance()->ObjectManager()->GetObject(_mission->time_target_world_structure_id);
    _body->SetActive(bool(_worldObject));
    if (_worldObject) SetPosition(_worldObject->uiPosition());
}

// The mission's time and the clock may both be set right meanwhile, even when the time seemed to be over.
Routine WorldObjectBubbleUI::Co_UpdateIcon() {
    for (bool wasOver = false;; co_await Seconds(1)) {
        const auto stat = ServerModel::Instance().mission_stat_set.Get(_mission->id);
        const TimeSpan left = stat ? stat->complete_tm - ServerModel::Instance().serverTime() : TimeSpan();
        const bool isOver = left.TotalSeconds() <= 0;
        _timerBG->SetActive(!isOver);
        _checkBG->SetActive(isOver);
        if (!isOver) ShowTime(left);
        else if (!wasOver) MessageBroker::Publish(WorldMapMissionButton::SetMissionNewIcon{});
        wasOver = isOver;
    }
}

void WorldObjectBubbleUI::ShowTime(TimeSpan left) {
    _timerInnerBG->fill = Clamp01(1 - float(std::trunc(left.TotalSeconds()) / std::max(_mission->duration, 1)));
    _neddle->SetLocalRotation(_timerInnerBG->fill * -360);
    _textTime->SetText(MissionCaption::Duration(left) + " " + ProjectExtensions::Locale("LEFT_TIME_POSTFIX"));
    if (const int price = FinishNowPrice::At(*_mission, left)) _textCoin->SetText(std::to_string(price));
}
