/*
 * Connects the map's buttons to their popups and keeps its badges and seasonal decorations up to
 * date. A tap enters through OnButtonEvent, and several handlers then ask TakesTap or the stricter
 * TakesTopButton before they open anything. The team button may wait for the server first.
 * Advertisement badges return through timed routines, and the mission button learns of its badge
 * and skin through MessageBroker. The decoration's spider keeps itself moving, as the end of one
 * animation chooses the next.
 */
#include "account/SNS.h"
#include "account/settings/PopupSetting.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/team/TeamInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/OfflineNotice.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "share/GIFRecordUI.h"
#include "social/PopupHeartBox.h"
#include "team/PopupTeamHome.h"
#include "team/PopupTeamIntro.h"
#include "team/TeamSystemHelper.h"
#include "ui/SimpleLoading.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapBottomRightUI.h"
#include "world/hud/WorldMapUI.h"
#include "world/missions/PopupNormalMissionList.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/touch/WorldTouchController.h"
#include "world/travel/PopupChangeWorld.h"

void WorldMapUI::DescribeButtons(Fields& field) {
    FIELDS(field, BTN_mission, BTN_stage, BTN_highLevel, BTN_everyone, BTN_setting, BTN_message, BTN_teamBadge,
           BTN_changeWorld, BTN_share, IMG_teamBadge, newTeamIcon, newNoticeIcon, newMessageIcon,
           advertiseMessageBubble, IMG_deco_halloween, IMG_deco_christmas, spine_hud_deco);
}

// The button is recognised by its address, and one that matches none is ignored. Nothing here
// tests whether the tap counts, so a handler has to do that itself.
void WorldMapUI::OnButtonEvent(Button& button) {
    if (BTN_mission == &button) ShowNormalMissionList();
    else if (BTN_stage == &button) StartPuzzle();
    else if (BTN_highLevel == &button) OnHighLevel();
    else if (BTN_everyone == &button) OnClickEveryoneTube();
    else if (BTN_setting == &button) OnTouchSetting();
    else if (BTN_message == &button) OnTouchMessage();
    else if (BTN_teamBadge == &button) OnButtonClickTeamBadge();
    else if (BTN_changeWorld == &button) OnClickChangeWorld();
    else if (BTN_share == &button) OnTouchShare();
}

bool WorldMapUI::TakesTap() const {
    // Without a touch controller the first test passes; a touch in progress or an open skin
    // selection still refuses the tap.
    const auto touch = WorldTouchController::Instance();
    return (!touch || touch->IsClickableButton()) && !TouchUtil::IsTouching() && !IsSkinSelectionActive();
}

bool WorldMapUI::TakesTopButton() const {
    return _isTopUIShowing && TakesTap() && !PopupManager::Instance().GetPopup<PopupNormalMissionList>() &&
           !MissionScriptEventManager::Instance().playingEvent();
}

// Settings, messages and the other worlds

void WorldMapUI::OnTouchSetting() {
    if (TakesTopButton()) PopupManager::Instance().Show<PopupSetting>();
}

// A notice may have begun or ended since the last arrival.
void WorldMapUI::SetSettingNoticeNewIcon() {
    // Hidden before Init gets it; in the other order this line would undo whatever Init had shown.
    newNoticeIcon->gameObject->SetActive(false);
    _settingNoticeController = MakeOwned<SettingIconController>();
    _settingNoticeController->Init(newNoticeIcon);
}

void WorldMapUI::OnTouchMessage() {
    if (TakesTopButton()) PopupManager::Instance().Show<PopupHeartBox>({{"type", PopupHeartBox::TabMenu::Message}});
}

void WorldMapUI::OnTouchShare() {
    if (TakesTopButton()) _gifRecordUI->Show();
}

void WorldMapUI::OnClickChangeWorld() {
    using ServerDatas::MissionStat;
    if (!TakesTap() || WorldMapManager::Instance()->IsTutorial) return;
    // Only world_1 holds the player back: from another world the popup opens even when mayTravel
    // is false. In world_1 both of its conditions must hold, or the alert comes instead.
    const bool mayTravel = !MissionStat::CheckSeason2Tutorial() && MissionStat::IsMoveableSeason2();
    if (mayTravel || GameConfig::GetWorldInfo() != GameConfig::world_1)
        return PopupManager::Instance().Show<PopupChangeWorld>();
    SimplePopup::Alert("NOT_READY_FOR_MOVE_SEASON2", WhileThere(*this, [this] { ShowNormalMissionList(); }));
}

// The team

void WorldMapUI::ShowTeamBadge() {
    const ServerModel& player = ServerModel::Instance();
    const bool isOpen =
        player.currentStage() >= TeamSystemHelper::Get(Statics::Instance().team, "join_min_level", TEAM_MIN_LEVEL);
    BTN_teamBadge->gameObject->SetActive(isOpen);
    newTeamIcon->SetEnabled(TeamSystemHelper::CheckNewIcon("all"));

    // Without the teams' bundle the button keeps its own picture.
    const std::string bundle = TeamSystemHelper::BundleUrl();
    if (!isOpen || bundle.empty()) return;
    const auto& team = player.my_team_info;
    // An emblem that isn't a number above 0 counts as none, as does one whose player fails
    // IsValidMember. Emblem "12" of a valid member gives emblum_s_12, the other cases emblum_s_0.
    // The team is tested first because the emblem is read through it.
    const bool hasEmblem = team && Text::ParseInt(team->emblem).value_or(0) > 0 && TeamSystemHelper::IsValidMember();
    const std::string name = "emblum_s_" + (hasEmblem ? team->emblem : "0");
    if (const auto emblem = WorldMapAssetBundleManager::GetObject<Sprite>(bundle, name)) IMG_teamBadge->sprite = emblem;
}

void WorldMapUI::OnButtonClickTeamBadge() {
    // The notice gets this same method as its callback, which begins again with the online test.
    if (!NetworkHelper::IsOnline()) return OfflineNotice::Tell(WhileThere(*this, [this] { OnButtonClickTeamBadge(); }));
    Server& server = Server::Instance();
    Json calls = Json::Array();
    calls.Add(server.userflag({}, true));
    calls.Add(server.userAttr({}, true));  // what founding a team has cost, when that answer was lost
    calls.Add(server.team({}, true));
    if (!UserFlagExtension::TEAM_POLICY_AGREE.Has()) {  // the introduction needs none of the answers
        server.batch({}, calls);
        return PopupManager::Instance().Show<PopupTeamIntro>();
    }
    const auto onAnswered = SimpleLoading::ShowUntil([](bool isSuccess) {
        // Only a lost answer stops here; after another kind of failure a popup still opens.
        if (!isSuccess && ServerFailure::IsAnswerLost()) return;           // as the player has read
        if (MissionScriptEventManager::Instance().playingEvent()) return;  // that began meanwhile
        // Asked again because the userflag call in this batch may have changed the flag since the
        // tap.
        if (UserFlagExtension::TEAM_POLICY_AGREE.Has()) PopupManager::Instance().Show<PopupTeamHome>();
        else PopupManager::Instance().Show<PopupTeamIntro>();
    });
    server.batch(onAnswered, calls);
}

// Advertisements

static Routine Co_MessageAdBadge(Ref<GameObject> badge, float coolTime) {
    // A time of 0 shows the badge at once, 30 hides it for 30 seconds, and a negative time hides
    // it with no routine left to bring it back.
    badge->SetActive(coolTime == 0);
    if (coolTime <= 0) co_return;
    co_await Seconds(coolTime);
    // The clock object outlives a change of scene, so the badge may be gone when the wait ends.
    if (badge) badge->SetActive(true);
}

static Routine Co_MissionAdBadge(float coolTime) {
    // The button always hears false first. With 30 it hears true after 30 seconds, with 0 directly
    // afterwards, and below 0 not at all.
    MessageBroker::Publish(WorldMapMissionButton::SetMissionAdsIcon{false});
    if (coolTime > 0) co_await Seconds(coolTime);
    if (coolTime >= 0) MessageBroker::Publish(WorldMapMissionButton::SetMissionAdsIcon{true});
}

// The waits go on while the map sleeps through a stage, so they run on an object that stays awake.
void WorldMapUI::SetADsUI(ADsWrapper::AdsType adtype, float coolTime) {
    if (!_adClock) {
        const auto object = GameObject::Create("AdvertBadgeClock");
        object->KeepAcrossScenes();
        _adClock = object->AddComponent<QORBehaviour>();
    }
    if (adtype == ADsWrapper::AdsType::Mission) adMissionBadgeRoutine.Start(*_adClock, Co_MissionAdBadge(coolTime));
    else if (adtype == ADsWrapper::AdsType::Message)
        adMessageBadgeRoutine.Start(*_adClock, Co_MessageAdBadge(advertiseMessageBubble, coolTime));
}

// The looks of the seasons

void WorldMapUI::ChangeGameStartSkin(E_START_BT_SKIN skin) { _rightBottomUI->ChangeGameStartSkin(skin); }
WorldMapUI::E_START_BT_SKIN WorldMapUI::GetStartBtSkinName() const { return _rightBottomUI->GetStartBtSkinName(); }
void WorldMapUI::UpdateNewStageIcon(int inEpId, bool inVisible) {
    _rightBottomUI->UpdateNewStageIcon(inEpId, inVisible);
}

void WorldMapUI::SetMissionIconSkin(WorldMapMissionButton::EMISSION_SKIN inSkinName) {
    using enum WorldMapMissionButton::EMISSION_SKIN;
    MessageBroker::Publish(WorldMapMissionButton::ChangeMissionSkin{inSkinName});
    const bool isDecorated = inSkinName == halloween || inSkinName == christmas;
    // A decorated skin touches only its own pictures, while an undecorated one passes both tests
    // and switches both sets off.
    if (inSkinName != christmas) IMG_deco_halloween->SetEnabled(isDecorated);
    if (inSkinName != halloween)
        for (const auto& image : IMG_deco_christmas) image->SetEnabled(isDecorated);

    spine_hud_deco->Clear();
    spine_hud_deco->gameObject->SetActive(isDecorated);
    if (!isDecorated) return;
    spine_hud_deco->SetSkin(NameOf(inSkinName));
    HalloweenSpiderAnimation(ESPIDER_STATE::_idle1);
}

void WorldMapUI::HalloweenSpiderAnimation(ESPIDER_STATE state) {
    // Indexed by the state's number, so the order must match that of ESPIDER_STATE.
    static constexpr const char* ANIMATIONS[] = {"in", "out", "idle1", "idle2"};
    spine_hud_deco->Play(ANIMATIONS[int(state)], false, [this, state](const std::string&) {
        using enum ESPIDER_STATE;
        const int chance = Random::Int(0, 100);
        // Out is always followed by in. After in, a roll of 50 or more gives idle2, a lower one
        // idle1. From an idle state 10 leads out, 45 to idle1 and 75 to idle2, so the spider goes
        // out only from an idle state.
        if (state == _out) HalloweenSpiderAnimation(_in);
        else if (state == _in) HalloweenSpiderAnimation(chance >= 50 ? _idle2 : _idle1);
        else HalloweenSpiderAnimation(chance < 20 ? _out : chance >= 60 ? _idle2 : _idle1);
    });
}
