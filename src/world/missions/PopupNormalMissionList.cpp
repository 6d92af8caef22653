#include "world/missions/PopupNormalMissionList.h"

#include <algorithm>

#include "app/AppManager.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "data/AskEvents.h"
#include "device/AnalyticsManager.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "locale/ProjectExtensions.h"
#include "shop/PopupCashShopV2.h"
#include "sound/SoundManager.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/GaugeBar.h"
#include "ui/popup/PopupManager.h"
#include "world/missions/MissionCaption.h"
#include "world/missions/MissionEventManager.h"
#include "world/missions/PopupNotEnoughNormalJuice.h"
#include "world/missions/TableViewNormalMissionList.h"
#include "world/travel/PopupSeasonMove.h"

COMPONENT(PopupNormalMissionList);

// Opening

void PopupNormalMissionList::PrevOpen() {
    QorPopup::PrevOpen();
    _areaId = GetParam<int>(EParam::I_AREA_ID);
    m_world_id = GetParam<int>(EParam::WORLD_ID);
    _isTutorial = GetParam<bool>(EParam::B_TUTORIAL);
    FreezeScenery();
    SetInteraction(false);
    BTN_close->gameObject->SetActive(!_isTutorial);
    if (!_isTutorial) RaiseCounters({ECounter::Heart, ECounter::Cash}, 1, true);
    RaiseCounters({ECounter::Star}, 1, true);
    ListenToTheCells();

    _tableView->Reset(_areaId, *this, _isTutorial);
    _tableView->FixScroll();

    const int recent = int(MissionEventManager::Instance().PrevCompleteMissionIds().size());
    const int total = ShowProgress(recent, false);
    TXT_title->SetText(MissionCaption::Title(_tableView->GetSampleSubType().value_or("POPUP_MISSION_TITLE")));
    TXT_chapter->SetText(ProjectExtensions::Locale("POPUP_MISSION_CHAPTER", _areaId));
    for (const auto& notice : {OBJ_noMission, OBJ_noMission_overDepth}) notice->SetActive(false);
    m_spine_pipwick->gameObject->SetActive(false);
    if (total == 0) SetCommingSoon(recent);
    DressScenery();
}

void PopupNormalMissionList::PostOpen() {
    QorPopup::PostOpen();
    _tableView->StartAnimation();
    _tableView->UnfixScroll();
    WakeScenery();
}

void PopupNormalMissionList::ListenToTheCells() {
    MessageBroker::Subscribe<StartMission>(*this, [this](const auto& message) { ExitWithMission(message.MissionId); });
    MessageBroker::Subscribe<MessageNotEnoughStar>(*this, [this](const auto&) { ExitWithNotEnoughStar(); });
    MessageBroker::Subscribe<MessageNotEnoughCoin>(*this, [this](const auto&) { ExitWithNotEnoughCoin(); });
    MessageBroker::Subscribe<MessageInteraction>(*this,
                                                 [this](const auto& message) { SetInteraction(message.Interaction); });
}

// The gauge

int PopupNormalMissionList::ShowProgress(int withheld, bool isAnimated) {
    constexpr auto NORMAL = MissionEventManager::EMissionType::NORMAL;
    const MissionEventManager& missions = MissionEventManager::Instance();
    const auto chapter = _tableView->GetSampleSubType();
    const int total = missions.GetTotalMissionCount(_areaId, NORMAL, chapter);
    const int done = std::max(0, missions.GetCompleteMissionCount(_areaId, NORMAL, chapter) - withheld);
    TXT_mission_progress->SetText(Text::Format("{0}/{1}", done, total));
    const float ratio = total > 0 ? float(done) / float(total) * GAUGE_CORRECTION_RATIO : 0;
    _progressBar->SetGauge(ratio, isAnimated, "", [this, isAnimated](float) { progressMoveEnd = isAnimated; });
    return total;
}

Routine PopupNormalMissionList::Co_ProgressBarMove() {
    if (std::exchange(progressMoveStart, true)) co_return;
    progressMoveEnd =
        MissionEventManager::Instance().PrevCompleteMissionIds().empty() || !_tableView->GetSampleSubType();
    if (progressMoveEnd) co_return;
    SoundManager::Instance().PlaySFX("UI_Small_Mission");
    ShowProgress(0, true);
    co_await Until([this] { return progressMoveEnd; });
}

// Without missions

// The notice waits until the last missions have been stamped and have left the list.
void PopupNormalMissionList::SetCommingSoon(int prevClearMissionCount) {
    _progressBar->SetGauge(1, false);
    TXT_mission_progress->SetText("");
    if (prevClearMissionCount > 0) return;
    for (const auto& notice : {OBJ_noMission, OBJ_noMission_overDepth}) notice->SetActive(true);
    ShowWhatComesNext();
    PlayComingSoon();
}

void PopupNormalMissionList::ShowWhatComesNext() {
    using ProjectExtensions::Locale;
    const bool isFirstDone = ServerStatics::Mission::IsAllClear(GameConfig::world_1);
    const bool isSecondDone = ServerStatics::Mission::IsAllClear(GameConfig::world_2);
    const bool isAllDone = isFirstDone && isSecondDone;
    const std::string latest = QORCommon::LatestMarketVersion();
    const bool offersUpdate = isAllDone && !latest.empty() && QORCommon::CompareVersion(latest) < 0;
    const bool offersSecond = !isAllDone && (isFirstDone || m_world_id == GameConfig::world_1);
    const bool offersFirst = !isAllDone && !offersSecond && (isSecondDone || m_world_id == GameConfig::world_2);

    TXT_comingSoon->SetEnabled(isAllDone);
    TXT_comingSoon->SetText(Locale(offersUpdate ? "POPUP_MISSION_UPDATE_NOW" : "POPUP_MISSION_COMING_SOON"));
    IMG_MissionAllClear->SetEnabled(isAllDone);
    IMG_comingSoon->SetEnabled(isAllDone && !offersUpdate);
    IMG_appUpdate->SetEnabled(offersUpdate);
    BTN_AppUpdate->gameObject->SetActive(offersUpdate);

    TXT_otherSeason->SetEnabled(offersSecond || offersFirst);
    TXT_otherSeason->SetText(Locale(offersSecond ? "POPUP_MISSION_S1_ALLCLEAR" : "POPUP_MISSION_S2_ALLCLEAR"));
    IMG_MissionAllClear_S2->SetEnabled(offersSecond);
    IMG_MissionAllClear_S1->SetEnabled(offersFirst);
    BTN_MoveSeason->gameObject->SetActive(offersSecond || offersFirst);

    // The list only has the towns' missions. Those of an event's world are behind its banner, which goes with the
    // season.
    const int world = GameConfig::GetWorldInfo();
    if (!GameConfig::IsEventWorld() || offersUpdate || !AskEvents::IsOpen(world)) return;
    const std::string here = Locale("MISSIONS_OF_" + Text::ToUpper(NameOf(GameConfig::GetWorldInfo())));
    TXT_comingSoon->SetText(Locale("POPUP_MISSION_TOWNS_DONE") + "\n" + here);
    TXT_otherSeason->SetText(TXT_otherSeason->GetText() + "\n" + here);
}

// Input

void PopupNormalMissionList::SetAnimationDelay(bool isPush) {
    animationDelay = std::max(0, animationDelay + (isPush ? 1 : -1));
    OBJ_collider->SetActive(animationDelay > 0);
}

void PopupNormalMissionList::SetInteraction(bool isOpen) {
    AddComponent<CanvasGroup>()->interactable = isOpen;
    isAnimationPlaying = !isOpen;
}

void PopupNormalMissionList::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (animationDelay > 0) return;
    if (BTN_close == &button) Close();
    else if (BTN_MoveSeason == &button) PopupManager::Instance().Show<PopupSeasonMove>();
    else if (BTN_AppUpdate == &button) AppManager::GoToMarket();
    else if (BTN_spine_reward == &button && isGetableReward && !_reward_mission_id.empty())
        OpenChest(_reward_mission_id);
}

void PopupNormalMissionList::OnAndroidBackbutton() {
    if (!_isTutorial && !isAnimationPlaying) QorPopup::OnAndroidBackbutton();
}

// Closing

void PopupNormalMissionList::ExitWithMission(const std::string& missionId) {
    bStartMissionEventDialog = true;
    GetComponent<Canvas>()->takesTouches = false;
    SetParam(EParam::S_MISSION_ID, missionId);
    Close();
}

void PopupNormalMissionList::ExitWithNotEnoughStar() {
    PopupManager::Instance().Reserve<PopupNotEnoughNormalJuice>();
    Close();
}

void PopupNormalMissionList::ExitWithNotEnoughCoin() {
    AnalyticsManager::GoodsShop(AnalyticsManager::Path::MISSION);
    PopupCashShopV2::ReservePopup(true, {}, {}, nullptr);
    Close();
}

void PopupNormalMissionList::PrevClose() {
    if (bStartMissionEventDialog) SetMainCameraEnable(true);
    else QorPopup::PrevClose();
    MissionEventManager::Instance().ClearPrevCompleteMissionIds();
}

void PopupNormalMissionList::PostClose() {
    MessageBroker::Publish(CanvasDepthChanger::MessageResetAll{});
    if (!bStartMissionEventDialog) QorPopup::PostClose();
}

void PopupNormalMissionList::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_giftIcon, OBJ_noMission, OBJ_noMission_overDepth, OBJ_collider, IMG_missionBG, IMG_table,
           IMG_LumerlineDesc, IMG_MissionAllClear_S1, IMG_MissionAllClear_S2, IMG_MissionAllClear, IMG_appUpdate,
           IMG_comingSoon, BTN_spine_reward, BTN_MoveSeason, BTN_AppUpdate, BTN_close, TXT_title, TXT_chapter,
           TXT_mission_progress, TXT_comingSoon, TXT_otherSeason, RT_rewardAppearPos, _progressBar, _tableView,
           m_mission_animator, m_spine_pibbo, m_spine_tobble, m_spine_crab, m_spine_pipwick, m_spine_reward,
           m_spine_prob, m_spine_congratulation);
}
