#include "world/missions/PopupTimeMissionInfo.h"

#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/popup/FinalButton.h"
#include "world/missions/FinishNowPrice.h"
#include "world/missions/MissionCaption.h"
#include "world/missions/MissionEventManager.h"

COMPONENT(PopupTimeMissionInfo);

void PopupTimeMissionInfo::PrevOpen() {
    QorPopup::PrevOpen();
    m_spine->timeScale = 0;
    FinalButton::Declare(*BTN_buy, [this] { OnPayForBill(); });
    RaiseCounters({ECounter::Cash});
    SetUI(GetParam<std::string>(EParam::S_MISSION_ID));
}

void PopupTimeMissionInfo::PostOpen() {
    QorPopup::PostOpen();
    m_spine->timeScale = 1;
    SoundManager::Instance().PlaySFX("UI_Fast_MissionClear");
}

void PopupTimeMissionInfo::PrevClose() {
    QorPopup::PrevClose();
    SoundManager::Instance().StopSFX("UI_Fast_MissionClear");
    MissionEventManager::Instance().ClearPrevCompleteMissionIds();
}

void PopupTimeMissionInfo::SetUI(const std::string& inMissionId) {
    _mission = Statics::Instance().mission.Get(inMissionId);
    const auto running = MissionEventManager::Instance().GetPlayingTimeMissionData();
    if (!_mission || !running.Has(inMissionId)) {
        Log::Error("The time of the mission " + inMissionId + " isn't running");
        return CloseWithoutClosingAnimation();
    }
    TXT_content->SetText(ProjectExtensions::Locale(_mission->name));
    MissionCaption::ShowIcon(*_mission, *IMG_missionIcon);
    _countdown = StartRoutine(UpdateIcon(running.Get(inMissionId)));
}

Routine PopupTimeMissionInfo::UpdateIcon(DateTime completeTime) {
    while (ServerModel::Instance().serverTime() < completeTime) {
        const TimeSpan remaining = completeTime - ServerModel::Instance().serverTime();
        _currentBillCount = FinishNowPrice::At(*_mission, remaining);
        TXT_remainTime->SetText(MissionCaption::TimeLeft(remaining));
        TXT_price->SetText(Text::Format("{0:N0}", _currentBillCount));
        co_await Seconds(1);
    }
    TXT_remainTime->SetText(ProjectExtensions::Locale("TIME_MISSION_COMPLETE"));
    BTN_buy->gameObject->SetActive(false);
    BTN_complete->gameObject->SetActive(true);
}

void PopupTimeMissionInfo::OnButtonEvent(Button& button) {
    if (isFadeoutAnim) return;
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) return Close();
    if (BTN_complete != &button) return;
    FinishNowPrice::Agree(_mission->id, 0);
    ExitWithMission();
}

void PopupTimeMissionInfo::OnAndroidBackbutton() {
    if (!isFadeoutAnim) QorPopup::OnAndroidBackbutton();
}

void PopupTimeMissionInfo::OnPayForBill() {
    const bool canPay = ServerModel::Instance().user_attr->cash >= _currentBillCount;
    FinishNowPrice::Agree(_mission->id, canPay ? _currentBillCount : 0);
    if (canPay) {
        StartRoutine(Co_FadeOutCash());
        return;
    }
    SetParam(EParam::B_NOT_ENOUGH_BILL, true);
    Exit();
}

Routine PopupTimeMissionInfo::Co_FadeOutCash() {
    SoundManager::Instance().PlaySFX("UI_Immediately_Complete");
    isFadeoutAnim = true;
    _countdown.Stop();
    BTN_buy->gameObject->SetActive(false);
    TXT_cash_fade->SetText("-" + TXT_price->GetText());
    OBJ_cashFadeOut->SetActive(true);
    OBJ_cashFadeOut->GetComponent<Animator>()->Play("FadeOutSlowly");
    co_await Seconds(1);
    ExitWithMission();
}

void PopupTimeMissionInfo::ExitWithMission() {
    SetParam(EParam::S_COMPLETE_MISSION_ID, _mission->id);
    Exit();
}

void PopupTimeMissionInfo::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_cashFadeOut, IMG_missionIcon, BTN_close, BTN_buy, BTN_complete, TXT_content, TXT_remainTime,
           TXT_price, TXT_cash_fade, m_spine);
}
