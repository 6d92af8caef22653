#include "events/coffee_cave/PopupCoffeeCave.h"

#include <utility>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/Unasked.h"
#include "data/OnceADay.h"
#include "data/TimeLeft.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/coffee_cave/CoffeeCaveTableView.h"
#include "events/coffee_cave/PopupCoffeeCaveDetail.h"
#include "events/coffee_cave/PopupCoffeeCaveNoReward.h"
#include "events/coffee_cave/QuenbyTalk.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/shared/RoundRequest.h"
#include "events/shared/races/RewardClaim.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "sound/SoundManager.h"
#include "ui/Fading.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

using EventHelper::CoffeeCave;
using ProjectExtensions::Locale;

POPUP(PopupCoffeeCave, "Event/CoffeeCave", PopupAttribute::NO_BARS);

static constexpr Vector2 TUB_AWAY{-237, 0}, TUB_IN_VIEW{-107, 0};
static constexpr float CURTAIN_WIDTH = 590, CURTAIN_HEIGHT = 660;
static constexpr int TUTORIAL_ABOVE = 10;  // the popup, in its sorting order

void PopupCoffeeCave::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_hottime, OBJ_cup_bottom, OBJ_cup_top, OBJ_tutorial, OBJ_tutorial_mask, IMG_window, IMG_closed,
           IMG_collider, BTN_take_coffee, BTN_take_coffee_multi, BTN_wash, BTN_reward, BTN_play_game, BTN_close,
           BTN_info, TXT_hottime_title, TXT_coffeeCount, TXT_cupCount, TXT_remainTime, TXT_wash_time, TXT_hottime_timer,
           TXT_reward, RT_dimmed, RT_bean_icon, RT_cup_layout, RT_curtain, m_spine_quenby, m_spine_machine,
           m_spine_sign, _tableView);
}

// Opening and closing

void PopupCoffeeCave::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_hottime_title->SetText(Locale("POPUP_COFFEE_HOTTIME"));
    SetCollider(false);
    OBJ_tutorial->SetActive(false);
    PrepareCups();
    FinalButton::Declare(*BTN_take_coffee, [this] { Brew(true); });
    FinalButton::Declare(*BTN_take_coffee_multi, [this] { Brew(false); });

    if (const auto hotTime = CoffeeCave::It().GetHotTimeEvent())
        _hotTimeEvent = std::make_shared<ServerStatics::PermanentEvent>(*hotTime);
    StartRoutine(Co_CheckHotTimeEvent());

    m_spine_sign->Play("on", true);
    _eventData = CoffeeCave::It().RoundToShow(false);
    if (_eventData) _timer.Start(*this, Co_Timer());
    else ChangePhase(E_PHASE::END);
    // Whoever is in needs no invitation. Behind a race that is over, that to the next may have come already.
    if (_phase == E_PHASE::PLAYING) ELOCAL_DATA_KEY::COFFEE_CAVE_INTRO.In(Race()).Set(true);
    RefreshData();
    RefreshQuenbySkin(true, false);
    RefreshTableView(false, false);
    RefreshCoffeeMachine(true);
    SoundManager::Instance().PlayThemaBGM("BGM_Coffecave_A");
}

void PopupCoffeeCave::PostOpen() {
    QorPopup::PostOpen();
    _tableView->StartAnimation();
    if (_phase == E_PHASE::PLAYING && !PourForLastCoffees()) CheckAttendReward();
}

void PopupCoffeeCave::PrevClose() {
    SoundManager::Instance().StopSFX("Coffecave_Clean");
    QorPopup::PrevClose();
}

void PopupCoffeeCave::PostClose() {
    QorPopup::PostClose();
    SoundManager::Instance().StopThemaBGM();
    _nextStage.OnPopupClosed();
}

// The time

int PopupCoffeeCave::Race() const { return _eventData ? _eventData->subevent_id : 0; }

Routine PopupCoffeeCave::Co_Timer() {
    ChangePhase(E_PHASE::PLAYING);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_HERO_REMAIN_TIME_1",
                                    [this] { return _eventData->GetLeftTime(); });
    ChangePhase(E_PHASE::REWARD);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_COFFEE_REWARD_TIME",
                                    [this] { return CoffeeCave::It().TimeToClaim(*_eventData); });
    ChangePhase(E_PHASE::END);
}

void PopupCoffeeCave::ChangePhase(E_PHASE phase) {
    _phase = phase;
    RefreshButtons();
    if (phase == E_PHASE::PLAYING) return;
    if (phase == E_PHASE::END) TXT_remainTime->SetText(Locale("EVENT_DONE"));
    Tween::Kill(*TXT_hottime_title->transform);
    _hotTimer.Stop();
    StopWashing();
    if (!_making.Running()) SetCollider(false);
    OBJ_tutorial->SetActive(false);
    const bool canClaim = phase == E_PHASE::REWARD;
    TXT_reward->SetText(Locale(canClaim ? "BT_GET_REWARD" : "BT_CLOSE"));
    m_spine_sign->Play("off", true);
    ShowCurtain(true, 0, canClaim ? 0.4f : 0, true, {});
}

void PopupCoffeeCave::RefreshButtons() {
    const bool isPlaying = _phase == E_PHASE::PLAYING, hasCups = CoffeeCave::CleanCups(Race()) > 0;
    BTN_play_game->gameObject->SetActive(isPlaying);
    BTN_reward->gameObject->SetActive(!isPlaying);
    BTN_take_coffee->gameObject->SetActive(isPlaying && hasCups);
    BTN_take_coffee_multi->gameObject->SetActive(isPlaying && hasCups);
    BTN_wash->gameObject->SetActive(isPlaying && !hasCups);
}

// The hot time

Routine PopupCoffeeCave::Co_CheckHotTimeEvent() {
    SetHotTimeMode(false);
    if (!_hotTimeEvent) co_return;
    while (_hotTimeEvent->start_date > _hotTimeEvent->serverTimeLocalOrGmt()) co_await Seconds(1);
    SetHotTimeMode(_phase == E_PHASE::PLAYING && _hotTimeEvent->GetLeftTime() >= TimeSpan());
}

void PopupCoffeeCave::SetHotTimeMode(bool isOn) {
    isHotTimeMode = isOn;
    OBJ_hottime->SetActive(isOn);
    IMG_window->sprite = BundleAsset<Sprite>("coffee", isOn ? "bg_window_caffeinetime" : "bg_window_normal");
    if (isOn) return _hotTimer.Start(*this, Co_HotTimer());
    Tween::Kill(*TXT_hottime_title->transform);
    _hotTimer.Stop();
}

Routine PopupCoffeeCave::Co_HotTimer() {
    static constexpr float TICKER_EDGE = 120;
    static constexpr double TICKER_SECONDS = 4;
    TXT_hottime_title->GetRect().SetAnchoredPosition({TICKER_EDGE, 30});
    Tween::MoveLocalX(*TXT_hottime_title->transform, -TICKER_EDGE - TXT_hottime_title->PreferredSize().x,
                      TICKER_SECONDS)
        .Ease(EEase::LINEAR)
        .Loops(-1);
    for (TimeSpan left; (left = _hotTimeEvent->GetLeftTime()) >= TimeSpan();) {
        TXT_hottime_timer->SetText(TimeManager::GetTimeString(TimeLeft::WholeSeconds(left)));
        co_await Seconds(1);
    }
    SetHotTimeMode(false);
    if (!IMG_collider->IsEnabled()) RefreshQuenbySkin(true, false);  // else she is at work, and it follows by itself
}

// The cellar

void PopupCoffeeCave::PrepareCups() {
    cupList = {OBJ_cup_bottom, OBJ_cup_top};
    while (cupList.size() < CoffeeCave::ALL_CUPS)
        cupList.push_back(GameObject::Clone(*OBJ_cup_top, RT_cup_layout->transform));
}

void PopupCoffeeCave::RefreshData() {
    const auto entry = CoffeeCave::EntryIn(Race());
    const int cups = CoffeeCave::CleanCups(Race());
    TXT_coffeeCount->SetText(Locale("POPUP_COFFEE_BEAN") + ": " + (entry ? entry->bean : "0"));
    TXT_cupCount->SetText(
        Text::Format("{0}: {1}/<color=#FF7B39>{2}</color>", Locale("POPUP_COFFEE_CUP"), cups, CoffeeCave::ALL_CUPS));
    for (int i = 0; i < CoffeeCave::ALL_CUPS; ++i) {
        const auto& cup = cupList[size_t(i)];
        cup->SetActive(i < cups);
        cup->GetComponent<Animator>()->Rebind();
    }
}

void PopupCoffeeCave::PlayQuenby(const char* animation, const char* inHotTime, bool loops,
                                 std::function<void()> onEnd) {
    Skeleton::Handler handler;
    if (onEnd) handler = [onEnd = std::move(onEnd)](const std::string&) { onEnd(); };
    m_spine_quenby->Play(isHotTimeMode ? inHotTime : animation, loops, std::move(handler));
}

// Quenby's skin shows how many cups are used.
void PopupCoffeeCave::RefreshQuenbySkin(bool skipAnimation, bool afterWashing) {
    const int cups = CoffeeCave::CleanCups(Race());
    m_spine_quenby->SetSkin(Text::From(CoffeeCave::ALL_CUPS - cups));
    if (cups > 0) StopWashing();
    if (cups > 0 && afterWashing && _phase == E_PHASE::PLAYING) return ShowCleanCups();
    RefreshButtons();
    if (_phase != E_PHASE::PLAYING) {
        PlayQuenby("idle1", "caffeine_idle1", true);
        return SetCollider(false);
    }
    if (cups > 0) {
        Tween::Kill(*RT_dimmed->transform);
        RT_dimmed->SetAnchoredPosition(TUB_AWAY);
        SetSpineQuenbyIdleMotion();
        return SetCollider(false);
    }
    const auto wash = [this] { PlayQuenby("clean1", "caffeine_clean1", true); };
    if (skipAnimation) {
        RT_dimmed->SetAnchoredPosition(TUB_IN_VIEW);
        wash();
    } else {
        PlayQuenby("go1", "go2", false, wash);
        Tween::MoveLocalX(*RT_dimmed->transform, TUB_IN_VIEW.x, 1);
    }
    _washing.Start(*this, Co_WashTime());
    SetCollider(false);
}

// Behind the curtain.
void PopupCoffeeCave::ShowCleanCups() {
    ShowCurtain(true, 0, 0.4f, false, [this] {
        RefreshData();
        Tween::Kill(*RT_dimmed->transform);
        RT_dimmed->SetAnchoredPosition(TUB_AWAY);
        SetSpineQuenbyIdleMotion();
        RefreshButtons();
        ShowCurtain(false, 0.1f, 0.5f, false, [this] { SetCollider(false); });
    });
}

void PopupCoffeeCave::SetSpineQuenbyIdleMotion() {
    const bool rests = Random::Int(0, 10) < 7;
    if (isHotTimeMode) SoundManager::Instance().PlaySFX(rests ? "Coffecave_Chew1" : "Coffecave_Chew2");
    const auto again = [this] { SetSpineQuenbyIdleMotion(); };
    if (rests) PlayQuenby("idle1", "caffeine_idle1", false, again);
    else PlayQuenby("idle2", "caffeine_idle2", false, again);
}

void PopupCoffeeCave::RefreshCoffeeMachine(bool skipAnimation) {
    m_spine_machine->Play(skipAnimation ? "idle1" : "end1");
    if (!skipAnimation) m_spine_machine->Queue("idle1");
}

void PopupCoffeeCave::ShowCurtain(bool bShow, float delay, float duration, bool isClosed,
                                  std::function<void()> callback) {
    Tween::Kill(*RT_curtain);
    IMG_closed->gameObject->SetActive(isClosed);
    Tween::Size(*RT_curtain, {CURTAIN_WIDTH, bShow ? CURTAIN_HEIGHT : 0}, duration)
        .Ease(bShow ? EEase::OUT_BACK : EEase::IN_BACK)
        .Delay(delay)
        .OnComplete(std::move(callback));
}

void PopupCoffeeCave::SetCollider(bool block) { IMG_collider->SetEnabled(block); }

// The ranking

void PopupCoffeeCave::RefreshTableView(bool skipAnimation, bool sendPush) {
    CoffeeCave& race = CoffeeCave::It();
    const EventHelper::GroupRanking group = race.GetSortedUsers();
    if (group.empty()) Log::Error("no CoffeeTable data");
    const EventHelper::Standing now{race.FindRank(), race.Points()};
    const EventHelper::Standing before = group.empty() ? now : SEEN.Replace(Race(), now);
    if (sendPush) race.TellOvertaken(group, before.rank);
    _tableView->FixScroll();
    _tableView->Init(group, before, [this] { _tableView->UnfixScroll(); });
    if (skipAnimation) _tableView->StartAnimation();
}

// The ranking came without the player, or nobody knows whether a coffee was made, since the server was gone.
void PopupCoffeeCave::FetchStanding() {
    if (!NetworkHelper::IsOnline()) return RoundRequest::TellOffline(WhileThere(*this, [this] { FetchStanding(); }));
    const auto addCalls = [race = Race()](Json& calls) { CoffeeCave::It().AddStandingCalls(calls, race); };
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isSuccess) {
        if (!isSuccess) return;
        _isUncertain = false;
        RefreshData();
        RefreshQuenbySkin(true, false);
        RefreshTableView(true, false);
        PourForLastCoffees();
    }));
    CoffeeCave::It().Send(Race(), addCalls, onAnswered);
}

// The opening

static const OnceADay ATTENDED(UserFlagExtension::COFFEE_ATTEND_DATE, OnceADay::OfEvent<CoffeeCave::EVENT_ID>);

// Those of the day's beans that the player hasn't seen yet, of one or of several days. They are worth nothing in the
// next race.
static constexpr RoundFlag<int> UNSEEN_BEANS{"COFFEE_UNSEEN_BEANS", EKeyOf::ONE_EVENT, ETogether::POINTS};

static const KeptCalls GIFTS("coffee/gift", [](const Json& gift, bool isCarriedOut) {
    const auto& lastDay = UserFlagExtension::COFFEE_ATTEND_DATE;
    const auto unseen = UNSEEN_BEANS.In(gift["race"].AsInt());
    if (isCarriedOut) unseen.Set(unseen.Get() + gift["beans"].AsInt());
    else if (lastDay.Get() == gift["date"].View()) lastDay.Forget();
});

// An earlier day's may have come late, and be shown first.
void PopupCoffeeCave::CheckAttendReward() {
    if (IsClosed() || _phase != E_PHASE::PLAYING || ShowGift()) return;
    if (ATTENDED.HasCome()) return CheckTutorial();
    if (!NetworkHelper::IsOnline())
        return RoundRequest::TellOffline(WhileThere(*this, [this] { CheckAttendReward(); }));

    const int beans = CoffeeCave::GetRewardBeanCount(CoffeeCave::E_REWARD_TYPE::daily_attend);
    Json calls = Json::Array();
    if (!CoffeeCave::EntryIn(Race())) calls.Add(Server::Instance().coffee({}, Race(), true));
    calls.Add(Server::Instance().coffee_addBean({}, Race(), beans, true));
    const auto onTried = WhileThere(*this, [this](bool) { StartRoutine(Co_ShowGift()); });
    const Unasked::Answer whose(true);
    const OfflineValidationDataManager::OneChange change(false);
    ATTENDED.Note();
    const std::string date = UserFlagExtension::COFFEE_ATTEND_DATE.Get();
    GIFTS.Send(Json::Object().Set("date", date).Set("beans", beans).Set("race", Race()), calls, onTried);
}

// They show when they come. Until then the player makes coffee, reads the rules or leaves.
Routine PopupCoffeeCave::Co_ShowGift() {
    co_await Until([this] { return TakesTouches() && PopupManager::Instance().topPopup() == this; });
    if (!ShowGift()) CheckTutorial();
}

// A race that has ended meanwhile takes no beans, and the next one has none of them.
bool PopupCoffeeCave::ShowGift() {
    const auto unseen = UNSEEN_BEANS.In(Race());
    const int beans = unseen.Get();
    if (beans == 0 || !CoffeeCave::It().IsActive()) return false;
    using enum PopupAngelReward::EParam;
    const std::string label = Text::Format("{0} x{1}", Locale("POPUP_COFFEE_BEAN"), beans);
    const std::string gift =
        Text::Format("{0},{1},{2}", CoffeeCave::It().AssetBundlePath(), label, "icon_beanbag110x110");
    const std::function<void()> onSeen = [unseen] { unseen.Forget(); };
    const auto onClosed = WhileThere(*this, [this] {
        RefreshData();
        CheckAttendReward();
    });
    PopupAngelReward::Show(onClosed, false,
                           {{{S_TITLE, "POPUP_COFFEE_ATTEND_REWARD"},
                             {COMMON_BUNDLE_REWARD, gift},
                             {V_REWARD_DST_POS, RT_bean_icon->transform->Position() + Vector3(0, 10)},
                             {F_REWARD_DST_SIZE, 0.6f},
                             {ON_OPENED, onSeen}}});
    return true;
}

void PopupCoffeeCave::CheckTutorial() {
    const auto entry = CoffeeCave::EntryIn(Race());
    if (IsClosed() || _phase != E_PHASE::PLAYING || !entry) return;
    if (ExtensionMethod::IntValue(entry->tuto_clear) != 0) return;
    _isTutorial = true;
    Fading::Show(*OBJ_tutorial);
    OBJ_tutorial_mask->SetActive(false);
    const auto canvas = OBJ_tutorial->GetComponent<Canvas>();
    canvas->SetSortingLayer(sortingLayerName());
    canvas->sortingOrder = sortingOrder() + TUTORIAL_ABOVE;
    QuenbyTalk::Say("POPUP_COFFEE_TUTORIAL_1", WhileThere(*this, [this] { TalkBox_OnEndDialogue(); }));
}

// The mask stays until the player makes their first coffee.
void PopupCoffeeCave::TalkBox_OnEndDialogue() {
    OBJ_tutorial_mask->transform->SetPosition(BTN_take_coffee->transform->Position());
    Fading::Show(*OBJ_tutorial_mask);
}

// Buttons

void PopupCoffeeCave::OnAndroidBackbutton() { OnButtonEvent(*BTN_close); }

bool PopupCoffeeCave::TakesTouches() const {
    return !SimpleLoading::IsShowing() && !IsAnimating() && !IMG_collider->IsEnabled();
}

bool PopupCoffeeCave::IsTableMoving() const {
    return _tableView->Status() == CoffeeCaveTableView::E_STATUS::processing;
}

void PopupCoffeeCave::Brew(bool isOneShot) {
    const bool isLesson = OBJ_tutorial->IsActive();
    if (TakesTouches() && !IsTableMoving() && (isOneShot || !isLesson)) TakeCoffee(isOneShot);
}

void PopupCoffeeCave::OnButtonEvent(Button& button) {
    if (!TakesTouches()) return;
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) return Close();
    if (IsTableMoving() || OBJ_tutorial->IsActive()) return;

    if (BTN_reward == &button) ClaimReward();
    if (BTN_play_game == &button) _nextStage.GoAtOnce(*this);
    if (BTN_wash == &button) UseCash(EType::buy_wash);
    if (BTN_info != &button) return;
    PopupManager::Instance().Show<PopupCoffeeCaveDetail>(
        nullptr, WhileThere(*this, [this](const Parameters&) { _tableView->ChangeMyName(); }));
}

// The reward

void PopupCoffeeCave::ClaimReward() {
    if (_phase == E_PHASE::END) return Close();
    if (CoffeeCave::It().TimeToClaim(*_eventData) <= TimeSpan()) return ChangePhase(E_PHASE::END);
    const auto showRank = [this] {
        RefreshTableView(true, false);
        return CoffeeCave::It().Rank();
    };
    RewardClaim{.popup = this,
                .race = CoffeeCave::It(),
                .raceId = Race(),
                .showRank = showRank,
                .showReward = [this](const UnseenRewards::Reward& prize) { ShowReward(prize); }}
        .Start();
}

void PopupCoffeeCave::ShowReward(const UnseenRewards::Reward& prize) {
    _timer.Stop();
    const std::function<void()> finish = WhileThere(*this, [this] { ChangePhase(E_PHASE::END); });
    if (prize) {
        Parameters page = PopupAngelReward::Paid(prize);
        page.Set(PopupAngelReward::EParam::C_DST_CALLBACK, finish);
        return PopupAngelReward::Show({}, true, {page});
    }
    PopupManager::Instance().Show<PopupCoffeeCaveNoReward>({{"rank", CoffeeCave::It().Rank()}},
                                                           [finish](const Parameters&) { finish(); });
}
