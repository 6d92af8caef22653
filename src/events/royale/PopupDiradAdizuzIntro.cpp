#include "events/royale/PopupDiradAdizuzIntro.h"

#include <algorithm>

#include "app/StreamingVideo.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/TimeLeft.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/RoyaleReward.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/royale/DiradAdizuz.h"
#include "events/royale/PopupDiradAdizuzDetail.h"
#include "events/royale/SeenRoyale.h"
#include "events/shared/RoundRequest.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "sound/SoundManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"
#include "ui/widgets/UiHelper.h"
#include "world/WorldMapManager.h"
#include "world/talk/PopupTalkBox.h"

using EventHelper::DiradAdizuz;
using ProjectExtensions::Locale;

POPUP(PopupDiradAdizuzIntro, "Event/DiradAdizuz", PopupAttribute::NO_BARS);

static constexpr Vector2 FULL_GAUGE{568, 26};
static constexpr int MOST_FILMS = 3;

static bool IsRewardDue() {
    const auto own = ServerModel::Instance().royale_private_info;
    return own && own->IsRewardable() && !own->IsCompleted();
}

static int OwnScore() {
    const auto own = ServerModel::Instance().royale_private_info;
    return own ? ExtensionMethod::IntValue(own->cnt) : 0;
}

void PopupDiradAdizuzIntro::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_gauge, IMG_reward, BTN_close, BTN_info, BTN_gameStart, BTN_reward, TXT_gauge, TXT_gameStart,
           TXT_remainTime, videoSpine, rewardSpine);
}

// Opening and closing

void PopupDiradAdizuzIntro::PrevOpen() {
    QorPopup::PrevOpen();
    BTN_reward->gameObject->SetActive(false);
    rewardSpine->gameObject->SetActive(false);
    AnimateVideoUnit(VideoType::noise, {}, true, true);
    e = DiradAdizuz::It().RoundToShow();
    if (!e) return ChangePhase(E_PHASE::end);

    prevScore = SeenRoyale::Of(e->subevent_id).score;
    SetScore(prevScore, 0, {});
    isInputLock = IsRewardDue();
    _mayLeave = !isInputLock;
    ChangePhase(isInputLock ? E_PHASE::reward : E_PHASE::playing);
    _timer.Start(*this, Co_Timer());
    SoundManager::Instance().PlayThemaBGM("BGM_Ingame_DiradAdizuz");
}

void PopupDiradAdizuzIntro::PostOpen() {
    QorPopup::PostOpen();
    if (e) IntroProcess();
}

void PopupDiradAdizuzIntro::PostClose() {
    if (!_nextStage.IsTaken()) SoundManager::Instance().StopThemaBGM();  // it goes on until the stage
    _nextStage.OnPopupClosed();
}

void PopupDiradAdizuzIntro::ChangePhase(E_PHASE phase) {
    _curPhase = phase;
    if (phase == E_PHASE::playing) TXT_gameStart->SetText(Locale("LAZER_ROYALE_GOSTAGE"));
    if (phase == E_PHASE::reward) TXT_gameStart->SetText(Locale("BT_GET_REWARD"));
    if (phase != E_PHASE::end) return;
    _mayLeave = true;
    DiradAdizuz::It().ResetPushCache();
    TXT_gameStart->SetText(Locale("BT_CLOSE"));
    TXT_remainTime->SetText(Locale("EVENT_POPUP_END_DATE_3"));
}

Routine PopupDiradAdizuzIntro::Co_Timer() {
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "EVENT_POPUP_END_DATE_1", [this] { return e->GetLeftTime(); });
    ChangePhase(E_PHASE::end);
}

// Buttons

bool PopupDiradAdizuzIntro::IsInputOff() const { return SimpleLoading::IsShowing() || IsAnimating() || isInputLock; }

void PopupDiradAdizuzIntro::OnButtonEvent(Button& button) {
    if (IsInputOff()) return;
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Leave();
    if (BTN_info == &button) PopupManager::Instance().Show<PopupDiradAdizuzDetail>();
    if (BTN_reward == &button) RewardProcess();
    if (BTN_gameStart != &button) return;
    if (_curPhase == E_PHASE::playing) _nextStage.GoAtOnce(*this);
    if (_curPhase == E_PHASE::reward) RewardProcess();
    if (_curPhase == E_PHASE::end) Close();
}

void PopupDiradAdizuzIntro::OnAndroidBackbutton() {
    if (!IsInputOff()) Leave();
}

// Whoever leaves while the reward waits gets it first. When it can't be had now, they may go.
void PopupDiradAdizuzIntro::Leave() {
    if (_mayLeave || !NetworkHelper::IsOnline()) Close();
    else RewardProcess();
}

// The screen

void PopupDiradAdizuzIntro::AnimateVideoUnit(VideoType type, std::function<void()> onComplete, bool loop,
                                             bool skipTransition) {
    static constexpr const char* NAMES[] = {"talk", "idle1", "idle2", "idle3", "noise"};
    const std::string name = NAMES[int(type)];
    const auto end = [onComplete = std::move(onComplete)](const std::string&) {
        if (onComplete) onComplete();
    };
    if (skipTransition) return videoSpine->Play(name, loop, end);
    videoSpine->Play(name);
    videoSpine->Queue(name + "_0", loop, end);
}

void PopupDiradAdizuzIntro::AnimateVideoIdle(VideoType type) {
    using enum VideoType;
    const VideoType next = type == idle1 ? idle2 : type == idle2 ? idle3 : idle1;
    AnimateVideoUnit(
        type, [this, next] { AnimateVideoIdle(next); }, false, false);
}

// The host's welcome

void PopupDiradAdizuzIntro::IntroProcess() {
    if (UserFlagExtension::ROYALE_INTRO.Get() == e->subevent_id) return Reveal();
    AnimateVideoUnit(VideoType::talk, {}, true, true);
    const PopupTalkBox::OpenedCallback onOpened = [self = Ref(this)](PopupTalkBox& box) {
        if (self) self->Say(box);
        else box.Exit();
    };
    PopupManager::Instance().Show<PopupTalkBox>({{PopupTalkBox::EParam::C_OPENED_CALLBACK, onOpened},
                                                 {PopupTalkBox::EParam::TALK_BUBBLE_SIZE, 0.f},
                                                 {PopupTalkBox::EParam::B_SHOW_BLACK_BG, false}},
                                                WhileThere(*this, [this](const Parameters&) { Reveal(); }));
}

void PopupDiradAdizuzIntro::Say(PopupTalkBox& box) {
    box.OnEndDialogue.Add(*this, &PopupDiradAdizuzIntro::OnTalkEnd);
    box.PlayScript({}, {}, "NPC_LAZER_ROYALE", "", "LAZER_ROYALE_TUTORIAL", "DiradAdizuz_Popup_Blah@sfx_ui", 0, 1);
}

void PopupDiradAdizuzIntro::OnTalkEnd() {
    UserFlagExtension::ROYALE_INTRO.Set(e->subevent_id);
    const auto box = PopupManager::Instance().GetPopup<PopupTalkBox>();
    if (!box) return;
    box->OnEndDialogue.Remove(*this, &PopupDiradAdizuzIntro::OnTalkEnd);
    box->Exit();
}

// The goal

// The reward that the touches wait for may have been paid meanwhile. It is shown all the same.
void PopupDiradAdizuzIntro::Reveal() {
    const auto countUp = [this] {
        SetScore(OwnScore(), 1, [this] {
            if (isInputLock || IsRewardDue()) ShowReward();
        });
        AnimateVideoIdle(VideoType::idle1);
    };
    AnimateVideoUnit(VideoType::noise, countUp, false, true);
}

void PopupDiradAdizuzIntro::SetScore(int newScore, double duration, std::function<void()> onEnd) {
    const int goal = std::max(1, DiradAdizuz::PersonalMissionGoal()), score = std::min(newScore, goal);
    const Vector2 size{FULL_GAUGE.x * float(score) / float(goal), FULL_GAUGE.y};
    if (e) SeenRoyale::RememberScore(e->subevent_id, score);
    if (duration > 0 && score != prevScore) {
        Tween::Size(*IMG_gauge->GetComponent<RectTransform>(), size, duration).OnComplete(std::move(onEnd));
        StartRoutine(UiHelper::Co_ChangePoint(TXT_gauge, prevScore, score, 0, 0, float(duration), "UI_IcyScore_Up",
                                              "{0} / " + Text::From(goal)));
        return;
    }
    TXT_gauge->SetText(Text::Format("{0} / {1}", score, goal));
    IMG_gauge->GetComponent<RectTransform>()->SetSizeDelta(size);
    if (onEnd) onEnd();
}

void PopupDiradAdizuzIntro::ShowReward() {
    IMG_reward->SetEnabled(false);
    BTN_reward->gameObject->SetActive(true);
    rewardSpine->gameObject->SetActive(true);
    rewardSpine->Play("in");
    rewardSpine->Queue("idle", true);
    SoundManager::Instance().PlaySFX("Block_Baby_Get");
    isInputLock = false;
    if (_curPhase != E_PHASE::end) ChangePhase(E_PHASE::reward);
}

// Into the team

static constexpr const char* OWN_GOAL = "royale/own";

static const KeptCalls CLAIMS(OWN_GOAL, [](const Json& prize, const KeptCalls::Answer& answer) {
    if (answer)
        UnseenRewards::Add(OWN_GOAL,
                           UnseenRewards::PaidFor(answer.data, "royale/completeprivatemission", prize.AsText()));
});

void PopupDiradAdizuzIntro::RewardProcess() {
    if (const auto prize = UnseenRewards::Of(OWN_GOAL)) return OpenReward(prize);
    if (!NetworkHelper::IsOnline()) return RoundRequest::TellOffline(WhileThere(*this, [this] { RewardProcess(); }));
    const auto reward = DiradAdizuz::RewardFor("private");
    if (!reward || ExtensionMethod::IsNullOrEmpty(reward->item_ids)) {
        Log::Error("[레이저 로얄] 개인 미션 보상이 지정되지 않았습니다.");
        return Close();
    }
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool) {
        if (const auto prize = UnseenRewards::Of(OWN_GOAL)) return OpenReward(prize);
        _mayLeave = true;
        KeptCalls::TellIfPutOff();
    }));
    CLAIMS.SendOnce(reward->item_ids, Server::Instance().royale_completePrivateMission({}, e->subevent_id, true),
                    onAnswered);
}

// At most three times; whoever skips it has seen it.
static Routine CheckAndViewVideo() {
    static constexpr double PAUSE = 0.5;  // seconds, before the film and after it
    auto waiting = SimpleLoading::Show(5);
    const int viewCount = UserFlagExtension::ROYALE_INTRO_VIEW.Get();
    const auto film = viewCount < MOST_FILMS ? StreamingVideo::Create() : nullptr;
    co_await Seconds(PAUSE);
    waiting.Release();
    if (!film) co_return;
    SoundManager::Instance().PauseAll();
    film->PlayVideo(StreamingVideo::VideoName_DiradAdizuz, [viewCount] {
        SoundManager::Instance().ResumeAll();
        UserFlagExtension::ROYALE_INTRO_VIEW.Set(viewCount + 1);
    });
    co_await Until([film] { return !film || !film->IsVideoShowing; });
    waiting = SimpleLoading::Show(5);
    co_await Seconds(PAUSE);
}

// The map's own popups wait meanwhile.
static Routine Co_EnterTeam(int raceId) {
    const auto holdMap = [](bool isHeld) {
        if (const auto map = WorldMapManager::Instance()) map->IsForceSkipProcess = isHeld;
    };
    holdMap(true);
    co_await CheckAndViewVideo();
    co_await DiradAdizuz::It().Co_ClickBanner(raceId);
    holdMap(false);
}

void PopupDiradAdizuzIntro::OpenReward(const UnseenRewards::Reward& prize) {
    isInputLock = true;
    const auto enterTeam = [self = Ref(this), raceId = e->subevent_id](const Parameters&) {
        if (self) self->Close();
        DiradAdizuz::It().enteringTeam = PopupManager::Instance().StartRoutine(Co_EnterTeam(raceId));
    };
    const auto give = [enterTeam, prize](const std::string&) {
        using enum PopupAngelReward::EParam;
        PopupManager::Instance().Show<PopupAngelReward>({{S_SKIN_NAME, std::string("DiradAdizuz")},
                                                         {S_REWARD_ITEM_IDS, prize.items},
                                                         {B_UPDATE_FROM_SERVER_DATA, true},
                                                         {ON_OPENED, prize.receipt}},
                                                        enterTeam);
    };
    rewardSpine->RequireEvent("give", "open");
    rewardSpine->Play("open", false, {}, give);
}
