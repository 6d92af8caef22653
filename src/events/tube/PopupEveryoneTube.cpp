/*
 * Runs the window of the tube race from its opening to the start of a run. PrevOpen fills in tier,
 * ranking and advert button and starts Co_Timer, which in turn starts the timers of the two play
 * buttons. The timers set the phase through ChangePhase, and OnPlay reads it from _status to
 * choose between a requested run, a paid one and nothing. Both kinds of run meet in GoToInGame.
 * Time::scale reaches beyond this window, so it goes back to 1 when the ranking is done, when the
 * window closes and before a run starts.
 */
#include "events/tube/PopupEveryoneTube.h"

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/TimeLeft.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/shared/RoundRequest.h"
#include "events/tube/EveryoneTube.h"
#include "events/tube/EveryoneTubeTableView.h"
#include "events/tube/PopupEveryoneTubeCash.h"
#include "events/tube/PopupEveryoneTubeDetail.h"
#include "events/tube/TubePause.h"
#include "locale/ProjectExtensions.h"
#include "server/ServerFailure.h"
#include "sound/SoundManager.h"
#include "stage/InGameStarter.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

using EventHelper::EveryoneTube;
using ProjectExtensions::Locale;

POPUP(PopupEveryoneTube, "Event/EveryoneTube", PopupAttribute::NO_BARS);

// PrevOpen plays the music under this name and SetPause pauses and resumes it by the same one, so
// they must stay equal.
static constexpr const char* MUSIC = "BGM_Popup_EveryoneTube";

void PopupEveryoneTube::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_loading360, OBJ_prev_league, OBJ_tutorial, OBJ_tutorial_mask, IMG_bg, IMG_table, IMG_pause,
           IMG_play, IMG_wait, IMG_tier_bg, IMG_computer, IMG_tier_title, BTN_detail, BTN_close, BTN_play, BTN_play_ads,
           BTN_reward, BTN_skip, BTN_stop, TXT_remainTime, TXT_tier_title, TXT_play, TXT_play_ads, TXT_reward,
           TXT_prev_league, m_spine, m_spine_tobble, m_spine_quenby, _tableView);
}

std::shared_ptr<ServerDatas::TubeInfo> PopupEveryoneTube::Entry() const { return EveryoneTube::Entry(RaceId()); }

// The entry of this season comes first, then the separately stored tier. With neither the result
// is 0, which PrevOpen replaces by tier 5.
int PopupEveryoneTube::CurrentTier() const {
    if (const auto entry = Entry()) return ExtensionMethod::IntValue(entry->tier);
    const auto& tier = ServerModel::Instance().tube_tier_info;
    return tier ? ExtensionMethod::IntValue(tier->tier) : 0;
}

// Opening

void PopupEveryoneTube::PrevOpen() {
    QorPopup::PrevOpen();
    OBJ_loading360->SetActive(false);
    SoundManager::Instance().PlayThemaBGM(MUSIC);
    // The figures stand still until PostOpen sets them going. The second argument leaves the music
    // alone, which has only just begun.
    SetPause(true, false);
    FinalButton::Declare(*BTN_play, [this] { OnPlay(); });
    OBJ_tutorial->SetActive(false);
    BTN_skip->gameObject->SetActive(true);
    // RaceId reads _event, so this has to come before CurrentTier, ShowRanking and Co_Timer.
    _event = GetParam<ServerStatics::PermanentEvent>("event");

    constexpr int LOWEST_TIER = 5;
    const int tier = CurrentTier();
    ShowTier(tier > 0 ? tier : LOWEST_TIER);
    TXT_play->SetText(Locale("POPUP_EVERYONETUBE_PLAY"));
    TXT_play_ads->SetText(Locale("POPUP_EVERYONETUBE_PLAY_ADS"));
    TXT_reward->SetText(Locale("POPUP_TUBE_RESULT_VIEW"));
    ShowRanking();
    ShowAdvert();
    StartRoutine(Co_Timer());
    TellOfTierChange();
}

void PopupEveryoneTube::PostOpen() {
    QorPopup::PostOpen();
    _tableView->StartAnimation();
    m_spine_tobble->OnComplete(*this, [this](const std::string&) { AnimationComplete_Tobble(); });
    m_spine_quenby->OnComplete(*this, [this](const std::string&) { AnimationComplete_Quenby(); });
    if (m_spine_tobble->gameObject->IsActive()) m_spine_tobble->Play("idle" + Text::From(action_tobble));
    if (m_spine_quenby->gameObject->IsActive()) m_spine_quenby->Play("idle" + Text::From(action_quenby));
    SetPause(false, false);
    if (!EveryoneTube::IsTutorialComplete() && BTN_play->gameObject->IsActive()) PlayTutorial();
}

void PopupEveryoneTube::ShowTier(int tier) {
    TXT_tier_title->SetText(Locale("POPUP_EVERYONETUBE_TITILE_TIER_" + Text::From(tier)));
    const std::string path = AssetbundleUrlExtension::GetPath(Text::Format("tube_t{0}", tier));
    // Without a path only the title text changes: the pictures stay as they are, and m_spine gets
    // no new data and is not started.
    if (path.empty()) return;
    const auto picture = [&](const char* name) {
        return WorldMapAssetBundleManager::GetObject<Sprite>(path, Text::Format(name, tier));
    };
    IMG_tier_bg->sprite = picture("rankbg_{0}");
    IMG_tier_title->sprite = picture("title_{0}");
    IMG_bg->sprite = picture("bg_{0}");
    constexpr int HIGHEST = 1;  // it has no counter
    IMG_table->SetEnabled(tier != HIGHEST);
    if (tier != HIGHEST) IMG_table->sprite = picture("table_{0}");
    m_spine->SetData(WorldMapAssetBundleManager::GetObject<SkeletonData>(
        path, Text::Format("UI_EVERYONETUBE_PIBBO{0}_SkeletonData", tier)));
    m_spine->SetSkin("default");
    m_spine->OnComplete(*this, [this](const std::string&) { AnimationState_Complete(); });
    m_spine->Play("idle_1");
}

// Before the first likes of a season there is no place to show yet.
void PopupEveryoneTube::ShowRanking() {
    const auto entry = Entry();
    const bool hasPlace = entry && EveryoneTube::IsTutorialComplete() && entry->Points() != 0;
    OBJ_prev_league->SetActive(!hasPlace);
    if (!hasPlace) {
        BTN_skip->gameObject->SetActive(false);
        return SEEN.Forget(RaceId());
    }
    const EventHelper::GroupRanking group = EventHelper::RankingOf(ServerModel::Instance().tube_info_set);
    // An empty group is only logged; the table is still filled with it.
    if (group.empty()) Log::Error("no Tube data");
    // The new standing is stored in the same step that yields the one seen before, which the table
    // needs to show the change. A second call would therefore find the present standing as the
    // earlier one.
    const auto before = SEEN.Replace(RaceId(), {EventHelper::RankOfPlayer(group), entry->Points()});
    _tableView->FixScroll();
    _tableView->Init(group, before, [this] {
        // Runs once the table is done, and takes back the triple speed that BTN_skip may have set.
        Time::scale = 1;
        _tableView->UnfixScroll();
        BTN_skip->gameObject->SetActive(false);
    });
}

// Inside this function EveryoneTube means the kind of advert, since the using enum hides the event
// class of the same name. Exposure is logged at every opening, Show only when the button is really
// there.
void PopupEveryoneTube::ShowAdvert() {
    using enum ADsWrapper::AdsType;
    ADsWrapper& adverts = ADsWrapper::Instance();
    adverts.EnqueueLog_Quorbix(EveryoneTube, ADsWrapper::QuorbixLogType::Exposure);
    const bool isAvailable = adverts.IsAvailable(EveryoneTube, false);
    BTN_play_ads->gameObject->SetActive(isAvailable);
    if (isAvailable) adverts.EnqueueLog_Quorbix(EveryoneTube, ADsWrapper::QuorbixLogType::Show);
}

void PopupEveryoneTube::PrevClose() {
    QorPopup::PrevClose();
    Time::scale = 1;
    // GoToInGame clears the flag before a run starts, so closing on the way into the stage does
    // not stop the music here.
    if (endThemaBGM) SoundManager::Instance().StopThemaBGM();
}

void PopupEveryoneTube::PostClose() { Time::scale = 1; }

// The film in the window

void PopupEveryoneTube::SetPause(bool inPause, bool check_sound) {
    if (check_sound) {
        if (inPause) SoundManager::Instance().Pause(MUSIC, "bgm");
        else SoundManager::Instance().Resume(MUSIC, "bgm");
    }
    bPause = inPause;
    for (const auto& figure : {m_spine, m_spine_tobble, m_spine_quenby}) figure->timeScale = inPause ? 0 : 1;
    IMG_play->SetEnabled(inPause);
    IMG_pause->SetEnabled(!inPause);
    // The loading sign's animator is touched only while its object is active.
    if (!OBJ_loading360->IsActive()) return;
    if (inPause) OBJ_loading360->GetComponent<Animator>()->Stop();
    else OBJ_loading360->GetComponent<Animator>()->Play("turn");
}

// The end of one idle starts another, so the single Play in ShowTier keeps the figure moving.
void PopupEveryoneTube::AnimationState_Complete() { m_spine->Play("idle_" + Text::From(Random::Int(1, 4))); }

void PopupEveryoneTube::AnimationComplete_Tobble() {
    // 3 - 1 gives 2 and 3 - 2 gives 1, so the two idles take turns.
    action_tobble = 3 - action_tobble;
    m_spine_tobble->Play("idle" + Text::From(action_tobble));
}

void PopupEveryoneTube::AnimationComplete_Quenby() {
    action_quenby = 3 - action_quenby;
    m_spine_quenby->Play("idle" + Text::From(action_quenby));
}

// Phases

void PopupEveryoneTube::ChangePhase(E_PHASE status) {
    // Co_PlayTimer comes here every second with cash, and the steps below must run only on a real
    // change. As _status begins as tuto, a first call with tuto ends here too; the label then
    // keeps the text from PrevOpen.
    if (_status == status) return;
    _status = status;
    IMG_wait->gameObject->SetActive(status == E_PHASE::cash);
    if (status == E_PHASE::reward || status == E_PHASE::end) ShowSeasonEnd();
    // During cash the label belongs to Co_PlayTimer, which writes the time left into it. This puts
    // the word back.
    if (status == E_PHASE::tuto || status == E_PHASE::none) TXT_play->SetText(Locale("POPUP_EVERYONETUBE_PLAY"));
}

Routine PopupEveryoneTube::Co_Timer() {
    BTN_reward->gameObject->SetActive(false);
    _adsTimer.Start(*this, Co_ADsTimer());
    _playTimer.Start(*this, Co_PlayTimer());
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_EVERYONETUBE_REMAIN_TIME",
                                    [this] { return _event.GetLeftTime(); });
    TXT_remainTime->SetText(Locale("EVENT_DONE"));
    // Both timers must be stopped before the last change of phase, or Co_PlayTimer could later put
    // cash or none over it.
    _adsTimer.Stop();
    _playTimer.Stop();
    const auto entry = Entry();
    // Rank 0 in an entry means that the result is still open. A player with rank 3, or without an
    // entry, goes straight to end.
    ChangePhase(entry && entry->rank == 0 ? E_PHASE::reward : E_PHASE::end);
}

Routine PopupEveryoneTube::Co_PlayTimer() {
    if (!EveryoneTube::IsTutorialComplete()) {
        ChangePhase(E_PHASE::tuto);
        co_return;
    }
    const int pause = TubePause::Get().seconds;
    // An unplayed run ends the loop before the time is even looked at, so it can be played at
    // once. Otherwise, with a pause of 600 seconds and 590 gone, the label shows 10 seconds, and
    // at 600 the loop ends.
    for (int elapsed = 0; !EveryoneTube::HasUnplayedRun() && (elapsed = TubePause::SecondsSince()) < pause;) {
        ChangePhase(E_PHASE::cash);
        TXT_play->SetText(TimeManager::GetTimeString(pause - elapsed));
        co_await Seconds(1);
    }
    ChangePhase(E_PHASE::none);
}

Routine PopupEveryoneTube::Co_ADsTimer() {
    const auto left = [] { return int(ADsWrapper::Instance().GetNextAdsCoolTime(ADsWrapper::AdsType::EveryoneTube)); };
    // The cool time is asked anew each round instead of being counted down here. 3725 seconds are
    // split into 1 hour, 2 minutes and 5 seconds.
    for (int seconds = 0; (seconds = left()) > 0;) {
        TXT_play_ads->SetText(Text::Format("{0}:{1}:{2}", seconds / 3600, seconds / 60 % 60, seconds % 60));
        co_await Seconds(1);
    }
    co_await NextFrame();
    TXT_play_ads->SetText(Locale("POPUP_EVERYONETUBE_PLAY_ADS"));
}

// Buttons

bool PopupEveryoneTube::TakesTouches() const { return !IsAnimating() && !IsClosed() && !SimpleLoading::IsShowing(); }

void PopupEveryoneTube::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (!TakesTouches()) return;
    // Offline the window closes and a notice takes its place. It can bring the window back with
    // the same parameters, which the callback holds itself as this popup is closing. After the
    // cross there is no way back, since the player meant to leave.
    if (!NetworkHelper::IsOnline()) {
        Close();
        const std::function<void()> comeBack = [shown = Param()] {
            PopupManager::Instance().Show<PopupEveryoneTube>(shown);
        };
        return RoundRequest::TellOffline(BTN_close == &button ? nullptr : comeBack);
    }
    // While the tutorial shows, only the cross works here. The play button has its own way through
    // OnPlay.
    if (OBJ_tutorial->IsActive() && BTN_close != &button) return;
    if (BTN_close == &button) {
        // With a result to collect, the cross claims it instead of closing. After a failed claim
        // it closes, so the player is not held in the window.
        if (BTN_reward->gameObject->IsActive() && !_hasClaimFailed) OnReward();
        else Close();
    }
    if (BTN_stop == &button) SetPause(!bPause, true);
    // The ranking runs at triple speed only while it is moving; a press at another time sets
    // normal speed.
    if (BTN_skip == &button) Time::scale = _tableView->Status() == EveryoneTubeTableView::E_STATUS::processing ? 3 : 1;
    if (BTN_detail == &button)
        PopupManager::Instance().Show<PopupEveryoneTubeDetail>(
            nullptr, WhileThere(*this, [this](const Parameters&) { _tableView->ChangeMyName(); }));
    if (BTN_play_ads == &button)
        ADsWrapper::Instance().TryViewAdvertiseWithAgePolicy(ADsWrapper::AdsType::EveryoneTube, {});
    if (BTN_reward == &button) OnReward();
}

void PopupEveryoneTube::OnAndroidBackbutton() { OnButtonEvent(*BTN_close); }

// A run

void PopupEveryoneTube::OnPlay() {
    // The press arrives through FinalButton and not through OnButtonEvent, so touches and network
    // are checked here as well. In the phases reward and end nothing happens.
    if (!TakesTouches() || !NetworkHelper::IsOnline()) return;
    if (_status == E_PHASE::tuto) RequestRun("tuto");
    if (_status == E_PHASE::none) RequestRun("none");
    if (_status == E_PHASE::cash) PayForRun();
}

// It begins only when the server knows of it. After a failure the player is free to go, also from the tutorial.
void PopupEveryoneTube::RequestRun(const char* method) {
    // The phase is kept from the moment of the press, because the timers may change _status before
    // the answer comes.
    const auto onAnswered = WhileThere(*this, [this, phase = _status](bool isStarted) {
        if (isStarted) return GoToInGame(phase);
        // Hiding the tutorial also lifts the block on the other buttons in OnButtonEvent.
        OBJ_tutorial->SetActive(false);
        ServerFailure::Alert();
    });
    EveryoneTube::RequestRun(RaceId(), method, onAnswered);
}

void PopupEveryoneTube::PayForRun() {
    const auto onClosed = WhileThere(*this, [this](const Parameters& answer) {
        // Without game_start in the answer the window simply stays, and the countdown goes on.
        if (answer.Get<bool>("game_start")) GoToInGame(E_PHASE::cash);
    });
    PopupManager::Instance().Show<PopupEveryoneTubeCash>(nullptr, onClosed);
}

// A run that was paid for is prepared already.
void PopupEveryoneTube::GoToInGame(E_PHASE inPhase) {
    // Kept as a function because PrepareRun calls it only when ready. Until then speed and music
    // stay as they are, so a run that does not come about leaves the window unchanged.
    const auto start = [this] {
        Time::scale = 1;
        endThemaBGM = false;
        InGameStarter::StartEveryoneTube();
    };
    if (inPhase == E_PHASE::cash) start();
    else EveryoneTube::PrepareRun(start);
}
