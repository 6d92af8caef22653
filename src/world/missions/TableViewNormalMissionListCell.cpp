/*
 * Fills a row for one mission, offers the button that fits the mission's state and plays the
 * payment when it is pressed. Reset comes first, because the other steps read the mission, the
 * popup and the group counts it stores; it ends in UpdateUI, which picks the button and, for a
 * running timed mission, starts the countdown that keeps the price in _coinCount. A paid press
 * passes CanBegin, runs the icon's flight and ends in a StartMission message. The animations raise
 * the popup's animation delay while they run, and that delay blocks presses.
 */
#include "world/missions/TableViewNormalMissionListCell.h"

#include <cmath>

#include "core/GameConfig.h"
#include "core/geometry/FlyingPath.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Time.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/templates/Template.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/Fading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/TopNormalJuiceUI.h"
#include "world/missions/FinishNowPrice.h"
#include "world/missions/MissionCaption.h"
#include "world/missions/MissionEventManager.h"
#include "world/missions/PopupNormalMissionList.h"
#include "world/travel/PopupSeasonMove.h"

COMPONENT(TableViewNormalMissionListCell);

// What it shows

void TableViewNormalMissionListCell::Reset(std::shared_ptr<ServerStatics::Mission> inMission,
                                           PopupNormalMissionList& parent) {
    _mission = std::move(inMission);
    _parent = &parent;
    const MissionEventManager& missions = MissionEventManager::Instance();
    constexpr auto NORMAL = ServerStatics::Mission::NORMAL;
    _totalGroupCount = missions.GetTotalMissionCountByGroupId(_mission->area, NORMAL, _mission->group_id);
    _completeGroupCount = missions.GetCompleteMissionCountByGroupId(_mission->area, NORMAL, _mission->group_id);

    spine_pipwick->Play("hide1");
    IMG_clear->SetEnabled(false);
    TXT_content->SetText(MissionCaption::Title(_mission->name));
    TXT_starCount->SetText(Text::From(_mission->star));
    // The minus label is filled in now and waits for StartIconAnimation to show it after the hit;
    // a price of 3 reads -3.
    TXT_star_fade->SetText(Text::Format("-{0}", _mission->star));
    FinalButton::Declare(*BTN_missionStart, [this] {
        if (CanBegin()) OnClickStar();
    });
    FinalButton::Declare(*BTN_clearNowBuyTime, [this] {
        if (CanBegin()) OnClickCoin();
    });
    UpdateUI();
}

// Decides by the first case that fits: an advertisement, then a timed mission that is running,
// then one not yet begun, and last a plain mission. The order matters, since a running mission is
// a timed one too and would otherwise be offered its start again.
void TableViewNormalMissionListCell::UpdateUI() {
    _parent->TurnPage();  // another button lies in the place of the last
    const bool isAdvertisement = _mission->type == ServerStatics::Mission::ADVERTISE;
    IMG_bg_normal->gameObject->SetActive(!isAdvertisement);
    IMG_bg_special->gameObject->SetActive(isAdvertisement);
    if (isAdvertisement) IMG_missionIcon->sprite = adsMissionIcon;
    else MissionCaption::ShowIcon(*_mission, *IMG_missionIcon);

    // The cases below only switch things on, so the buttons and clocks must be off first; this
    // also ends the countdown of the row's last mission.
    DisableAllButtons();
    const auto running = MissionEventManager::Instance().GetPlayingTimeMissionData();
    if (isAdvertisement) {
        _eventType = EEventType::ADVERTISE;
        BTN_viewAdvertise->gameObject->SetActive(true);
    } else if (_mission->timeMission() && running.Has(_mission->id)) {
        _eventType = EEventType::TIME_END;
        OBJ_remainTime->SetActive(true);
        _countdown = StartRoutine(UpdateTime(running.Get(_mission->id)));
    } else if (_mission->timeMission()) {
        _eventType = EEventType::TIME_BEGIN;
        OBJ_requireTime->SetActive(true);
        TXT_requireTime->SetText(MissionCaption::Duration(TimeSpan::FromSeconds(_mission->duration)));
        BTN_missionStart->gameObject->SetActive(true);
    } else {
        (_mission->star != 0 ? BTN_missionStart : BTN_getReward)->gameObject->SetActive(true);
        // A mission of 0 stars has nothing to pay and shows BTN_getReward instead; while it is
        // uncleared, the popup is told that its reward can be clicked.
        if (_mission->star == 0 && !ServerStatics::Mission::IsClearedMission(_mission->id))
            _parent->SetSpineRewardClickable(_mission->id);
    }
}

void TableViewNormalMissionListCell::DisableAllButtons() {
    // Without this the countdown's next turn would bring BTN_clearNowBuyTime back after the
    // buttons were hidden.
    _countdown.Stop();
    for (const auto& button : {BTN_missionStart, BTN_clearNowBuyTime, BTN_viewAdvertise, BTN_complete, BTN_getReward})
        button->gameObject->SetActive(false);
    OBJ_requireTime->SetActive(false);
    OBJ_remainTime->SetActive(false);
}

void TableViewNormalMissionListCell::SetTutorialArrow() { OBJ_tutorialArrow->SetActive(true); }

// Looks at the server time once a second. If the end has already passed, the loop is skipped and
// BTN_complete shows at once; otherwise it can come up to about a second late, as the last wait is
// a full one.
Routine TableViewNormalMissionListCell::UpdateTime(DateTime inCompleteTime) {
    while (ServerModel::Instance().serverTime() < inCompleteTime) {
        const TimeSpan remaining = inCompleteTime - ServerModel::Instance().serverTime();
        _coinCount = FinishNowPrice::At(*_mission, remaining);
        TXT_remainTime->SetText(MissionCaption::Duration(remaining));
        TXT_cash->SetText(Text::From(_coinCount));
        TXT_cash_fade->SetText(Text::Format("-{0}", _coinCount));
        BTN_clearNowBuyTime->gameObject->SetActive(true);
        co_await Seconds(1);
    }
    TXT_remainTime->SetText(ProjectExtensions::Locale("TIME_MISSION_COMPLETE"));
    BTN_clearNowBuyTime->gameObject->SetActive(false);
    BTN_complete->gameObject->SetActive(true);
}

// Check marks and the stamp

bool TableViewNormalMissionListCell::IsGroupCheckType() const { return _mission && _mission->group_id != "null"; }

// Meaningful only after SetCheckBox: a candidate's count is then one below the complete count, any
// other's is equal to it.
bool TableViewNormalMissionListCell::IsGroupCheckAnimationTarget() const {
    return IsGroupCheckType() && _completeGroupCount != _groupCheckBoxCount;
}

void TableViewNormalMissionListCell::SetCheckBox(bool isAnimationCandidate) {
    OBJ_checkBoxSet->SetActive(IsGroupCheckType());
    if (!IsGroupCheckType()) return;
    // With 3 missions in the group, 2 complete and a candidate, the count is 1. Outside TIME_END
    // three boxes show, the first is marked, and index 1 is left for Co_StartGroupCheckAnimation.
    _groupCheckBoxCount = _completeGroupCount - (isAnimationCandidate ? 1 : 0);
    const int filled = _groupCheckBoxCount - (_eventType == EEventType::TIME_END ? 1 : 0);  // it counts as complete
    for (int box = 0; box < int(_checkBoxList.size()); ++box) {
        _checkBoxList[box]->SetActive(box < _totalGroupCount);
        GameObject& mark = *_checkBoxList[box]->transform->Find("CheckInner")->gameObject;
        mark.SetActive(box < filled);
        if (box < filled) mark.GetComponent<Animator>()->Play("UI_check_1_Idle_1", 1);
    }
}

Routine TableViewNormalMissionListCell::Co_StartGroupCheckAnimation() {
    _parent->SetAnimationDelay(true);
    // _groupCheckBoxCount is also the index of the next free box. It is -1 for a candidate in a
    // group with nothing complete, and may pass the end of the list for a large group; then only
    // the sound and the pause remain.
    if (_groupCheckBoxCount >= 0 && _groupCheckBoxCount < int(_checkBoxList.size())) {
        GameObject& mark = *_checkBoxList[_groupCheckBoxCount]->transform->Find("CheckInner")->gameObject;
        mark.SetActive(true);
        mark.GetComponent<Animator>()->Play("UI_check_1_Idle_1");
    }
    SoundManager::Instance().PlaySFX("UI_MultipleMission_Check");
    co_await Seconds(CHECK_TIME);
    _parent->SetAnimationDelay(false);
}

// Pipwick is taller than the row, so he stands outside the list's window while he works.
Routine TableViewNormalMissionListCell::Co_StartCheckAnimation() {
    _parent->SetAnimationDelay(true);
    _parent->PipwickMissionClearAnimation(true);
    SoundManager::Instance().PlaySFX("UI_Pipwick_Check");
    spine_pipwick->transform->SetParent(_parent->transform);
    spine_pipwick->RequireEvent("CLEAR_OUT", "start1");
    // One callback shows IMG_clear at the CLEAR_OUT event, the other sets _isStamped, which the
    // wait below looks at.
    spine_pipwick->Play(
        "start1", false, [this](const std::string&) { _isStamped = true; },
        [this](const std::string& event) {
            if (event == "CLEAR_OUT") IMG_clear->SetEnabled(true);
        });
    co_await Until([this] { return _isStamped; });
    spine_pipwick->transform->SetParent(transform);
    spine_pipwick->gameObject->SetActive(false);
    _parent->PipwickMissionClearAnimation(false);
    _parent->SetAnimationDelay(false);
}

// The buttons

void TableViewNormalMissionListCell::OnButtonEvent(Button& inButton) {
    QORVerticalTableViewCell::OnButtonEvent(inButton);
    // The button is compared before CanBegin is asked, because CanBegin acts: it hides the arrow
    // or opens a popup, which must not happen for another button. An advertisement waits for the
    // rows too but may be viewed from any world.
    if (BTN_viewAdvertise == &inButton && _parent->animationDelay <= 0) OnClickAdvertise();
    else if (BTN_complete == &inButton && CanBegin()) OnClickComplete();
    else if (BTN_getReward == &inButton && CanBegin()) _parent->OpenChest(_mission->id);
}

// Not while the rows move, and only in the mission's own world.
bool TableViewNormalMissionListCell::CanBegin() const {
    if (_parent->animationDelay > 0) return false;
    const bool isHere = GameConfig::GetWorldInfo() == GameConfig::PrevWorldMapInfo();
    if (isHere) OBJ_tutorialArrow->SetActive(false);
    else PopupManager::Instance().Show<PopupSeasonMove>();
    return isHere;
}

void TableViewNormalMissionListCell::OnClickAdvertise() {
    // The callback holds the button and not the cell, and tests it first, as the answer may come
    // when the button is gone. Only an advertisement that was shown disables it.
    ADsWrapper::Instance().TryViewAdvertiseWithAgePolicy(ADsWrapper::AdsType::Mission,
                                                         [button = BTN_viewAdvertise](bool isShown) {
                                                             if (isShown && button) button->interactable = false;
                                                         });
}

void TableViewNormalMissionListCell::OnClickStar() {
    if (ServerModel::Instance().user_attr->star < _mission->star)
        return MessageBroker::Publish(PopupNormalMissionList::MessageNotEnoughStar{});
    StartRoutine(StartIconAnimation(PTEnums::EGoodType::STAR));
}

void TableViewNormalMissionListCell::OnClickCoin() {
    const bool canPay = ServerModel::Instance().user_attr->cash >= _coinCount;
    FinishNowPrice::Agree(_mission->id, canPay ? _coinCount : 0);
    if (!canPay) return MessageBroker::Publish(PopupNormalMissionList::MessageNotEnoughCoin{});
    // Another turn of the countdown could change _coinCount or bring up BTN_complete while the
    // icon is flying.
    _countdown.Stop();  // the price stands
    StartRoutine(StartIconAnimation(PTEnums::EGoodType::CASH));
}

void TableViewNormalMissionListCell::OnClickComplete() {
    FinishNowPrice::Agree(_mission->id, 0);
    MessageBroker::Publish(PopupNormalMissionList::StartMission{_mission->id});
}

// Paying. The counter shows the new balance at once; it is charged when the mission has been played.

Routine TableViewNormalMissionListCell::StartIconAnimation(PTEnums::EGoodType inGoodType) {
    using enum CanvasDepthChanger::E_CANVAS_ID;
    // Blocks further presses while the payment is played, so that one press starts one payment.
    // The whole takes at least 0.75 + 0.45 + 0.5 = 1.7 seconds before StartMission goes out.
    _parent->SetAnimationDelay(true);
    MessageBroker::Publish(PopupNormalMissionList::MessageInteraction{false});
    const bool isStar = inGoodType == PTEnums::EGoodType::STAR;
    const auto goods = ServerModel::Instance().user_attr;
    // With 10 stars and a price of 3 the counter is sent 7, while user_attr still holds 10.
    if (isStar) MessageBroker::Publish(TopNormalJuiceUI::MessageUpdateCount{goods->star - _mission->star, true});
    else MessageBroker::Publish(TopCoinUI::MessageUpdateCount{goods->cash - _coinCount, true});

    const auto priceIcon = isStar ? OBJ_starIcon : OBJ_cashIcon;
    const Vector2 end = priceIcon->transform->Position();
    Vector2 start = end;  // when no counter answers
    // The counter must answer during this call, for start is read soon afterwards; otherwise the
    // flight begins and ends at the price icon.
    MessageBroker::Publish(
        CanvasDepthChanger::MessagePosition{isStar ? Star : Cash, [&start](Vector3 counter) { start = counter; }});

    const auto flier = _goodEffectTemplate->Instantiate(_parent->transform);
    const auto icon = flier->transform->Find("object")->gameObject->GetComponent<Image>();
    icon->sprite = priceIcon->GetComponent<Image>()->sprite;
    icon->SetNativeSize();
    flier->GetComponent<Animator>()->Play("Move_1");
    co_await Co_SendIcon(icon->transform, start, end);

    const auto button = isStar ? BTN_missionStart : BTN_clearNowBuyTime;
    const auto sparks = isStar ? OBJ_particle_star : OBJ_particle_cash;
    const auto minusPrice = isStar ? OBJ_starFadeOut : OBJ_cashFadeOut;
    flier->GetComponent<Animator>()->Play("Hit_1");
    button->GetComponent<Animator>()->Play("CustomShakeHorisontal");
    sparks->SetActive(true);
    co_await Seconds(HIT_TIME);
    Fading::Hide(*button->gameObject);
    minusPrice->SetActive(true);
    minusPrice->GetComponent<Animator>()->Play("FadeOut");
    co_await Seconds(FADE_TIME);
    minusPrice->SetActive(false);
    GameObject::Destroy(flier);
    _parent->SetAnimationDelay(false);
    MessageBroker::Publish(PopupNormalMissionList::StartMission{_mission->id});
}

Routine TableViewNormalMissionListCell::Co_SendIcon(Ref<Transform> icon, Vector2 inStart, Vector2 inEnd) {
    SoundManager::Instance().PlaySFX("UI_Use_Star");
    // The control point pulls the path towards smaller x and y: for a flight from (500, 100) to
    // (200, 600) it lies at (200, 300).
    const Vector2 control(inStart.x - FLIGHT_BULGE, inEnd.y - FLIGHT_BULGE);
    const auto show = [&](float way) {
        icon->SetPosition(FlyingPath::Bezier2(inStart, control, inEnd, way));
        icon->SetLocalScale(Lerp(1, LANDING_SCALE, way));
        icon->SetLocalRotation(FLIGHT_TILT * (1 - std::abs(2 * way - 1)));
    };
    for (double time = 0; time < FLIGHT_TIME;) {
        // The cube makes the icon start slowly and land fast: after half the time it has gone
        // 0.125 of the way, with a scale of 0.97 and a tilt of 7.5.
        show(float(std::pow(time / FLIGHT_TIME, 3)));
        time += Time::delta;
        co_await NextFrame();
    }
    // The loop's last picture falls short of the end, so the landing is set exactly.
    show(1);
}

void TableViewNormalMissionListCell::Describe(Fields& field) {
    FIELDS(field, OBJ_requireTime, OBJ_remainTime, OBJ_starIcon, OBJ_cashIcon, OBJ_particle_star, OBJ_particle_cash,
           OBJ_starFadeOut, OBJ_cashFadeOut, OBJ_checkBoxSet, OBJ_tutorialArrow, IMG_bg_normal, IMG_bg_special,
           IMG_missionIcon, IMG_clear, BTN_missionStart, BTN_clearNowBuyTime, BTN_viewAdvertise, BTN_complete,
           BTN_getReward, TXT_content, TXT_requireTime, TXT_remainTime, TXT_starCount, TXT_cash, TXT_star_fade,
           TXT_cash_fade, adsMissionIcon, _goodEffectTemplate, spine_pipwick, _checkBoxList);
}
