#include "events/high_level/PopupHighLevel.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/TimeLeft.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/messages/Reward.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/WebImageUrl.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/high_level/HighLevel.h"
#include "events/high_level/HighLevelTableView.h"
#include "events/high_level/HighLevelTotalTableView.h"
#include "events/high_level/PopupHighLevelGetReward.h"
#include "events/high_level/PopupHighLevelInfo.h"
#include "events/shared/RoundRequest.h"
#include "events/shared/races/RaceResult.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "sound/SoundManager.h"
#include "stage/records/InGameDataManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

using EventHelper::HighLevel;
using ProjectExtensions::Locale;

POPUP(PopupHighLevel, "Event/HighLevel", PopupAttribute::NO_BARS);

static constexpr float LOADING_DELAY = 3;  // seconds

static Ref<Sprite> RankingSprite(const std::string& name) {
    return BundleAsset<Sprite>(HighLevel::It().ASSETBUNDLE_KEY(), name);
}

static constexpr const char* FINAL = "ranking/final";  // in UnseenRewards

static bool IsFinalRewardDue() {
    const auto ranking = HighLevel::MyRanking();
    return ranking && ExtensionMethod::IntValue(ranking->final_reward) < 1;
}

void PopupHighLevel::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_tab_curRank_On, OBJ_tab_curRank_Off, OBJ_tab_prevRank_On, OBJ_tab_prevRank_Off, OBJ_door,
           OBJ_collider, IMG_right_bg, IMG_wins, BTN_close, BTN_startGame, BTN_tab_curRank, BTN_tab_prevRank, BTN_info,
           TXT_startGame, TXT_loading, TXT_title, TXT_title_info, TXT_detail, TXT_wins, RT_loading, RT_rail,
           RT_door_left, RT_door_right, _tableView, _tableViewTotal);
    FIELDS(field, spine_icon_mission, spine_icon_quenby, spine_bomb_fx, spine_quenby, spine_robot, spine_reward,
           spine_miravel, spr_bg_list, spr_wins_badge, fontColor);
}

// Opening and closing

void PopupHighLevel::PrevOpen() {
    QorPopup::PrevOpen();
    IMG_wins->gameObject->SetActive(false);
    if (const auto seasons = HighLevel::It().RunningOrInRewardTime(); !seasons.empty())
        _event = std::make_shared<ServerStatics::PermanentEvent>(*seasons.front());

    _curStage = ServerDatas::Ranking::GetMyLevel();
    // A clear that the server doesn't have yet is shown when it does; and none behind which a gift was collected since.
    _prevClearStage = GetParam<int>(E_PARAM::prev_clear_stage);
    if (_prevClearStage != _curStage - 1) _prevClearStage = 0;
    _isActing = true;
    OBJ_collider->SetActive(true);

    SetRankTable(E_TAB_TYPE::curRank);
    const int season = _event ? _event->subevent_id : ServerModel::Instance().highLevelSeason;
    TXT_title->SetText(Text::Format(Locale("POPUP_HIGH_LEVEL_TITLE"), season));
    _timer.Start(*this, Co_EventTimer());
    SetMissionIcons();
    DoorControl(IsFinalRewardDue(), IsFinalRewardDue());
    _tableView->FixScroll();
    _tableView->Init(GetParam<int>(E_PARAM::prev_rank), GetParam<int>(E_PARAM::cur_rank),
                     GetParam<int>(E_PARAM::prev_point), [table = _tableView] {
                         if (table) table->UnfixScroll();
                     });
}

void PopupHighLevel::PostOpen() {
    QorPopup::PostOpen();
    SetWinsBadge();
    _tableView->StartAnimation();
    spine_icon_quenby->timeScale = 1;
    for (const auto& icon : spine_icon_mission) icon->timeScale = 1;
    SoundManager::Instance().PlayThemaBGM("BGM_Ingame_VivEredi");

    const auto onActed = [this] {
        if (_prevClearStage == 1)
            return PopupManager::Instance().Show<PopupHighLevelGetReward>(
                {{PopupHighLevelGetReward::EPARAM::profile, true}},
                WhileThere(*this, [this](const Parameters&) { Release(); }));
        Release();
        if (HighLevel::MyRanking() && GetParam<bool>(E_PARAM::auto_get_reward)) OnButtonEvent(*BTN_startGame);
    };
    if (HighLevel::MyRanking()) {
        if (isDoorOpend) SetSpineData(onActed);
        else Release();
    } else if (_curPhase == E_PHASE::playing) {
        DoorControl(false, true, [this, onActed] { SetSpineData(onActed); });
    } else {
        Release();
    }
}

void PopupHighLevel::Release() {
    _isActing = false;
    OBJ_collider->SetActive(false);
}

void PopupHighLevel::OnAndroidBackbutton() {
    if (!_isActing) QorPopup::OnAndroidBackbutton();
}

void PopupHighLevel::PostClose() {
    QorPopup::PostClose();
    HighLevel::It().RenewButton();  // the prize may have been taken, and the next season runs
    if (endThemaBGM) SoundManager::Instance().StopThemaBGM();
}

// The time, and what the button does

Routine PopupHighLevel::Co_EventTimer() {
    if (_event) {
        ChangePhase(E_PHASE::playing);
        co_await TimeLeft::Co_CountDown(TXT_title_info, "POPUP_HIGH_LEVEL_END_DATE_1",
                                        [this] { return _event->GetLeftTime(); });
        ChangePhase(E_PHASE::reward);
        co_await TimeLeft::Co_CountDown(TXT_title_info, "POPUP_HIGH_LEVEL_END_DATE_2",
                                        [this] { return TimeToClaim(); });
    }
    ChangePhase(E_PHASE::end);
}

TimeSpan PopupHighLevel::TimeToClaim() const {
    if (!IsFinalRewardDue() && !UnseenRewards::Of(FINAL)) return {};
    return _event->GetLeftTime() + TimeSpan::FromHours(HighLevel::It().RewardTime());
}

void PopupHighLevel::ChangePhase(E_PHASE phase) {
    static constexpr const char* CAPTIONS[] = {"POPUP_TEXT_START", "COMMON_SEASON_CONFIRM", "BT_CLOSE"};
    _curPhase = phase;
    TXT_startGame->SetText(Locale(CAPTIONS[int(phase)]));
    if (curTabStatus == E_TAB_TYPE::curRank) TXT_loading->SetText(MessageWithoutRank());
    if (phase != E_PHASE::playing) {
        const auto ranking = HighLevel::MyRanking();
        const int rank = ranking ? ExtensionMethod::IntValue(ranking->rank) : 0;
        TXT_detail->gameObject->SetActive(rank > 0);  // the list says so to whoever has none
        RaceResult::ShowPlace(*TXT_detail, rank);
    }
    if (phase == E_PHASE::end) TXT_title_info->SetText(Locale("POPUP_HIGH_LEVEL_END_DATE_3"));
}

void PopupHighLevel::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (_isActing || IsAnimating()) return;
    if (BTN_close == &button) return Close();
    if (!NetworkHelper::IsOnline())
        return RoundRequest::TellOffline(WhileThere(*this, [this, pressed = Ref(&button)] {
            if (pressed) OnButtonEvent(*pressed);
        }));
    if (BTN_tab_curRank == &button) SetRankTable(E_TAB_TYPE::curRank);
    else if (BTN_tab_prevRank == &button) SetRankTable(E_TAB_TYPE::prevRank);
    else if (BTN_startGame == &button) OnMainButton();
    else if (BTN_info == &button) ShowRules();
}

void PopupHighLevel::OnMainButton() {
    if (_curPhase == E_PHASE::playing) StartStage();
    else if (_curPhase == E_PHASE::reward) ClaimFinalReward();
    else Close();
}

static const KeptCalls CLAIMS(FINAL, [](const Json&, const KeptCalls::Answer& answer) {
    if (answer) UnseenRewards::Add(FINAL, UnseenRewards::PaidFor(answer.data, "ranking_final"));
});

void PopupHighLevel::ClaimFinalReward() {
    if (SimpleLoading::IsShowing()) return;  // the answer to the last tap
    if (UnseenRewards::Of(FINAL)) return ShowFinalReward();
    const auto leave = WhileThere(*this, [this] { Close(); });
    if (ServerModel::Instance().ranking_list.empty()) return SimplePopup::Alert("E_ARG", leave);

    const auto showReward = WhileThere(*this, [this](bool isSuccess) {
        if (isSuccess && !IsFinalRewardDue()) ShowFinalReward();
        else KeptCalls::TellIfPutOff();
    });
    const auto onTried = SimpleLoading::ShowUntil(showReward, LOADING_DELAY);
    const int season = ServerModel::Instance().highLevelSeason;
    CLAIMS.SendOnce(season, Server::Instance().ranking_getFinalReward({}, season, true), onTried);
}

void PopupHighLevel::ShowFinalReward() {
    ChangePhase(E_PHASE::end);
    const auto onClosed = WhileThere(*this, [this](const Parameters&) {
        const auto prize = UnseenRewards::Of(FINAL);
        if (!prize) return;
        _isGetReward = true;
        StartRoutine(Co_ShowRewardPopup(prize, true));
    });
    PopupManager::Instance().Show<PopupHighLevelGetReward>({{PopupHighLevelGetReward::EPARAM::final, true}}, onClosed);
}

void PopupHighLevel::ShowRules() {
    const auto row = RowFilter::First(Statics::Instance().web_image_url,
                                      [](const auto& image) { return image.group == "high_level_reward"; });
    if (!row || row->url().empty()) return Log::Error("high_level_info img_url is null");
    PopupManager::Instance().Show<PopupHighLevelInfo>({{PopupHighLevelInfo::IMG_URL, row->url()}},
                                                      [table = _tableView](const Parameters&) {
                                                          if (table) table->ChangeMyName();
                                                      });
}

// The rankings

void PopupHighLevel::SetRankTable(E_TAB_TYPE type) {
    if (type == curTabStatus) return;
    curTabStatus = type;
    const bool isCurrent = type == E_TAB_TYPE::curRank;
    IMG_right_bg->sprite = RankingSprite(spr_bg_list.at(size_t(type)));
    OBJ_tab_curRank_On->SetActive(isCurrent);
    OBJ_tab_curRank_Off->SetActive(!isCurrent);
    OBJ_tab_prevRank_On->SetActive(!isCurrent);
    OBJ_tab_prevRank_Off->SetActive(isCurrent);

    Tween::Kill(*RT_loading);
    RT_loading->gameObject->SetActive(false);
    _tableView->gameObject->SetActive(false);
    _tableViewTotal->gameObject->SetActive(false);
    if (isCurrent) ShowCurrentSeason();
    else ShowEarlierSeasons();
}

void PopupHighLevel::ShowCurrentSeason() {
    const auto ranking = HighLevel::MyRanking();
    if (!ranking || ExtensionMethod::IntValue(ranking->rank) < 1) return ShowMessage(MessageWithoutRank());
    _tableView->gameObject->SetActive(true);
    _tableView->ChangeMyName();
}

void PopupHighLevel::ShowEarlierSeasons() {
    const int present = ServerModel::Instance().highLevelSeason;
    if (present <= 1) return ShowMessage(Locale("NODATA_PREV_SEASON"));
    const auto show = WhileThere(*this, [this](const char* messageWithout) {
        if (curTabStatus != E_TAB_TYPE::prevRank) return;
        if (ServerModel::Instance().season_rank_set.IsEmpty()) return ShowMessage(Locale(messageWithout));
        _tableViewTotal->gameObject->SetActive(true);
        _tableViewTotal->Reset();
    });
    if (!ServerModel::Instance().season_rank_set.IsEmpty()) return show("");

    const auto onAnswered = [show](bool isSuccess) {
        show(isSuccess ? "NODATA_PREV_SEASON" : "POPUP_HIGH_LEVEL_LOADING_SERVER");
    };
    Server::Instance().ranking_previous(SimpleLoading::ShowUntil(onAnswered, LOADING_DELAY),
                                        HighLevelTotalTableView::FirstOfPage(present - 1), present - 1, false);
}

// The panel drops open.
void PopupHighLevel::ShowMessage(const std::string& text) {
    TXT_loading->SetText(text);
    RT_loading->gameObject->SetActive(true);
    RT_loading->SetSize({0, 252});
    Tween::Size(*RT_loading, {400, 252}, 1).Ease(EEase::OUT_BOUNCE);
}

std::string PopupHighLevel::MessageWithoutRank() const {
    if (HighLevel::MyRanking()) return Locale("POPUP_HIGH_LEVEL_LOADING_SERVER");
    return Locale(_curPhase == E_PHASE::playing ? "POPUP_HIGH_LEVEL_LOADING_START"
                                                : "POPUP_HIGH_LEVEL_LOADING_SEASON_END");
}

void PopupHighLevel::SetWinsBadge() {
    InGameDataManager::it().UpdateWinCountValidation();
    const int streak = InGameDataManager::it().GetWinningStreakCount();
    IMG_wins->gameObject->SetActive(streak >= 1);
    if (streak < 1) return;
    const size_t look = size_t(std::min(streak - 1, 2));
    IMG_wins->sprite = RankingSprite(spr_wins_badge.at(look));
    TXT_wins->SetText(Text::From(streak));
    TXT_wins->color = fontColor.at(look);
}
