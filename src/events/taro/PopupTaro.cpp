#include "events/taro/PopupTaro.h"

#include <algorithm>
#include <cmath>

#include "core/ExtensionMethod.h"
#include "core/platform/QorBuildSettings.h"
#include "core/routines/CoroutineRunner.h"
#include "data/ItemIdsData.h"
#include "data/TimeLeft.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/events/TaroItem.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Input.h"
#include "engine/MainThread.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/taro/Taro.h"
#include "events/taro/TaroCardObject.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "sound/SoundManager.h"
#include "storage/Stored.h"
#include "ui/BalancedLines.h"
#include "ui/Fading.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

using EventHelper::Taro;
using ProjectExtensions::Locale;
using ServerDatas::CardTime;

POPUP(PopupTaro, "Event/Taro", PopupAttribute::NO_BARS);

void PopupTaro::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_balloon1, IMG_balloon2, BTN_close, BTN_ready, BTN_readyDisable, BTN_reward, BTN_cash, BTN_cashAds,
           BTN_npc, TXT_count, TXT_time, TXT_ready, TXT_cooltime, TXT_reward, TXT_balloon1, TXT_balloon2, TXT_confirm,
           TXT_cash_count, TXT_cashAds_count, RT_todayCard);
    FIELDS(field, RT_baseUI, RT_balloon, RT_drawUI, RT_confirmUI, character, magicball, magicParticle, backLight,
           trailParticle, taroCardGroup, todayTaroCard, cards, cardCharacters, attendance);
}

// Opening and closing

void PopupTaro::PrevOpen() {
    QorPopup::PrevOpen();
    e = Taro::It().RoundToShow();
    if (!e) return;
    for (const auto& card : cards) aPositions.push_back(card->transform->LocalPosition());
    const auto putBack = WhileThere(*this, [this] {
        Tween::Complete(*todayTaroCard->transform);
        todayTaroCard->transform->SetLocalPosition(GetTodayPosition());
    });
    MessageBroker::Subscribe<Screen::Resized>(*this, [putBack](const auto&) { MainThread::Post(putBack); });
    CountDays();
    continueFinalReward = CheckContinueFinal(CheckAttendance());
    const int today = int(Taro::It().GetTodayCardID());
    SetupCards(today);

    ShowCount();
    if (today != 0) SetTodayCard(today, 0, {});
    else todayTaroCard->gameObject->SetActive(false);
    SetUI(today != 0 || int(draws_serverModel.size()) >= DAYS ? UIStatus::End : UIStatus::Ready);

    character->RequireEvent(MAGIC, "start1");
    magicball->RequireEvent(MAGIC, "change1");
    character->Play("in1");
    character->Queue("idle1", true);
    SetMagicballStatus(DoneFinalReward() && !IsRewardAvailable());
    StartRoutine(Co_Timer());
    StartRoutine(Co_CoolTimer());

    taroCardGroup->SetLocalScale(0);
    Tween::Scale(*taroCardGroup, {1, 1, 1}, 0.2);
    SetupEffects();
    SoundManager::Instance().PlayThemaBGM("BGM_Popup_Tarot");
    ADsWrapper::Instance().EnqueueLog_Quorbix(ADsWrapper::AdsType::TaroDoubleCash,
                                              ADsWrapper::QuorbixLogType::Exposure);
}

void PopupTaro::SetupEffects() {
    for (const auto& effect : {magicParticle, backLight, trailParticle}) {
        effect->SetSortingLayer(sortingLayerName());
        effect->sortingOrder = sortingOrder() + (effect == backLight ? 0 : int(cards.size()) + 2);
    }
    trailParticle->gameObject->SetActive(false);
}

void PopupTaro::PostOpen() {
    QorPopup::PostOpen();
    if (!e) Close();  // the round went while it opened
}

void PopupTaro::PrevClose() {
    QorPopup::PrevClose();
    backLight->gameObject->SetActive(false);
    Tween::Scale(*taroCardGroup, {}, 0.2);
}

void PopupTaro::PostClose() {
    QorPopup::PostClose();
    if (e) SoundManager::Instance().StopThemaBGM();
}

// The days

bool PopupTaro::DoneFinalReward() const {
    const auto& record = ServerModel::Instance().taro_info;
    return record && !ExtensionMethod::IsNullOrEmpty(record->taro_final_reward);
}

void PopupTaro::CountDays() {
    draws_serverModel.clear();
    for (const auto& [id, card] : ServerModel::Instance().taro_card_set)
        if (card->IsReceived()) draws_serverModel.push_back(card);
    const auto days = CheckAttendance();
    dayCount = int(days.size());
    attendance->SetAttendance(days);
}

// When the player first saw the cards of this round, on this device.
static CardTime FirstVisit(const ServerStatics::PermanentEvent& round) {
    static constexpr PlayerValue<std::string> FIRST_VISIT{"TARO_FIRST_VISIT"};  // "7|2026-12-27 00:00:00"
    const auto noted = Text::Split(FIRST_VISIT.Get(), '|');
    if (noted.size() == 2 && noted[0] == Text::From(round.subevent_id))
        if (const auto day = CardTime::Parse(noted[1])) return *day;
    const CardTime today = CardTime::Today();
    FIRST_VISIT.Set(Text::Format("{0}|{1}", round.subevent_id, today.ToText()));
    return today;
}

// A round of five days begins for everybody alike; another one, which only developers meet, with the player's first
// look. Nobody has missed a day before they knew of the cards.
std::vector<Attendance::Status> PopupTaro::CheckAttendance() const {
    using enum Attendance::Status;
    const double hours = std::round((e->end_date - e->start_date).TotalHours());
    const auto& record = ServerModel::Instance().taro_info;
    CardTime first(e->start_date.Date().Plain());
    if (!QorBuildSettings::IsService() && (hours < 115 || hours > 124) && record)
        if (const auto created = DateTime::Parse(record->created))
            first = CardTime(created->AddHours(ExtensionMethod::IntValue(record->time_zone))).Date();

    const auto dayOf = [first](CardTime date) { return int((date.Date() - first).TotalDays()); };
    std::vector<Attendance::Status> days(size_t(std::max(0, dayOf(CardTime::Now()))), X);
    int known = dayOf(FirstVisit(*e));
    for (const auto& card : draws_serverModel) {
        const int day = dayOf(card->Date());
        if (day < 0) continue;
        known = std::min(known, day);  // drawn on another device
        if (day < int(days.size())) days[size_t(day)] = O;
        else days.push_back(O);
    }
    std::replace(days.begin(), days.begin() + std::clamp(known, 0, int(days.size())), X, None);
    return days;
}

bool PopupTaro::CheckContinueFinal(const std::vector<Attendance::Status>& attendStatus) {
    return std::ranges::count(attendStatus, Attendance::Status::X) == 0;
}

bool PopupTaro::IsRewardAvailable() const {
    const bool isDue = !DoneFinalReward() || UnseenRewards::Of(Taro::LAST_GIFT);
    return dayCount >= DAYS && int(draws_serverModel.size()) >= DAYS && isDue;
}

// The table

void PopupTaro::SetupCards(int todayChooseCardID) {
    using enum TaroCardObject::CardStatus;
    for (size_t i = 0; i < cards.size(); ++i) {
        const int id = int(i) + 1;
        const auto record = ServerModel::Instance().taro_card_set.Get(Text::From(id));
        const bool isOfEarlierDay = id != todayChooseCardID && record && record->IsReceived();
        cards[i]->SetID(id, isOfEarlierDay ? Disable : Enable);
        CoroutineRunner(*this)
            .Add([card = cards[i]] { card->SetDirection(TaroCardObject::CardDirection::Front); }, Random::Float(0, 0.5))
            .Run();
    }
}

// It flies in from above, turns over, and sends a spark to the count.
void PopupTaro::SetTodayCard(int cardID, double duration, std::function<void()> callback) {
    using enum TaroCardObject::CardStatus;
    const auto same = std::ranges::find_if(cards, [=](const auto& card) { return card->CardID() == cardID; });
    if (same != cards.end()) (*same)->SetID(cardID, Disable);
    todayTaroCard->gameObject->SetActive(true);
    RT_todayCard->transform->SetParent(&todayTaroCard->RootTransform(), Transform::EKeep::LOCAL);
    RT_todayCard->transform->SetLocalScale(1);
    RT_todayCard->SetAnchoredPosition({0, 198});
    todayTaroCard->SetID(cardID, Enable);
    todayCardID = cardID;

    todayTaroCard->transform->SetLocalPosition(GetHidePosition());
    if (duration <= 0) {
        todayTaroCard->transform->SetLocalPosition(GetTodayPosition());
        todayTaroCard->SetForceAnimation("Front");
        if (callback) callback();
        return;
    }
    Tween::MoveLocal(*todayTaroCard->transform, GetTodayPosition(), duration).OnComplete(std::move(callback));
    SoundManager::Instance().PlaySFX("Tarot_Card", 750);
    SoundManager::Instance().PlaySFX("Tarot_Choice", 250);
    todayTaroCard->SetForceAnimation("Back");
    CoroutineRunner(*this)
        .Add([this] { todayTaroCard->SetForceAnimation("ToFront"); }, 0.4f)
        .Add([this] { SendSparkToCount(); }, 1)
        .Run();
}

void PopupTaro::SendSparkToCount() {
    todayTaroCard->SetForceAnimation("Light");
    Transform& spark = *trailParticle->transform;
    spark.SetPosition(todayTaroCard->RootTransform().Position());
    trailParticle->gameObject->SetActive(true);
    Tween::Jump(spark, spark.Parent()->LocalPoint(TXT_count->transform->Position()), 10, 1, 0.5)
        .Ease(EEase::LINEAR)
        .OnComplete([this] {
            trailParticle->gameObject->SetActive(false);
            PlayMagic(*magicParticle);
            ShowCount();
        });
}

void PopupTaro::ShowCount() { TXT_count->SetText(Text::Format("{0}/{1}", int(draws_serverModel.size()), DAYS)); }

void PopupTaro::PlayMagic(ParticleSystem& effect) {
    effect.gameObject->SetActive(false);
    effect.gameObject->SetActive(true);
}

void PopupTaro::SetUI(UIStatus uiStatus) {
    status = uiStatus;
    const bool isAtRest = IsAtRest(), hasReward = IsRewardAvailable();
    Fading::Set(*RT_baseUI->gameObject, isAtRest);
    Fading::Set(*RT_drawUI->gameObject, uiStatus == UIStatus::Draw);
    Fading::Set(*RT_confirmUI->gameObject, uiStatus == UIStatus::Confirm);
    RT_todayCard->gameObject->SetActive(uiStatus == UIStatus::End);
    if (const auto balloon = RT_balloon->GetComponent<Animator>(); balloon->StateName() == "Show")
        balloon->Play("Hiding");
    if (uiStatus == UIStatus::Confirm) ShowCashOffer();
    if (isAtRest) {
        BTN_ready->gameObject->SetActive(uiStatus == UIStatus::Ready && !hasReward && dayCount < DAYS);
        BTN_readyDisable->gameObject->SetActive(uiStatus == UIStatus::End && !hasReward);
        BTN_reward->gameObject->SetActive(hasReward);
        if (curPhase == E_PHASE::playing) TXT_reward->SetText(Locale(hasReward ? "BT_GET_REWARD" : "BT_OK"));
    }
    if (!isAtRest && uiStatus != UIStatus::HideWithoutBalloon) return;
    IMG_balloon1->gameObject->SetActive(!isAtRest);
    IMG_balloon2->gameObject->SetActive(isAtRest);
    CoroutineRunner(*this).Add([this] { TalkNPC(); }, 1).Run();
}

// An advert doubles the coins of the coin card.
void PopupTaro::ShowCashOffer() {
    using enum ADsWrapper::AdsType;
    ADsWrapper& adverts = ADsWrapper::Instance();
    const bool isOffered =
        Taro::It().GetTodayCardID() == Taro::CardID::CASH && adverts.IsAvailable(TaroDoubleCash, false);
    BTN_cash->gameObject->SetActive(isOffered);
    BTN_cashAds->gameObject->SetActive(isOffered);
    TXT_confirm->gameObject->SetActive(!isOffered);
    if (!isOffered) {
        TXT_confirm->color = Color().WithAlpha(0);
        Tween::Fade(*TXT_confirm, 1, 1);
        return;
    }
    const int coins = ItemIdsData(Statics::Instance().taro_card()->Get(int(Taro::CardID::CASH))->item_ids).item_count;
    TXT_cash_count->SetText(Text::From(coins));
    TXT_cashAds_count->SetText(Text::From(2 * coins));
    adverts.EnqueueLog_Quorbix(TaroDoubleCash, ADsWrapper::QuorbixLogType::Show);
}

void PopupTaro::TalkNPC() {
    std::string text;
    if (status == UIStatus::HideWithoutBalloon) text = Locale("POPUP_TARO_BALLOON3");
    if (status == UIStatus::Ready) text = Locale(continueFinalReward ? "POPUP_TARO_BALLOON1" : "POPUP_TARO_BALLOON2");
    if (status == UIStatus::End)
        text = Locale(Text::Format("POPUP_TARO_BALLOON_CARD{0}", std::max(1, todayCardID))) + " " +
               Locale(Text::Format("POPUP_TARO_BALLOON_CARD_POSTFIX{0}", dayCount < DAYS ? 1 : 2));
    if (IsAtRest() && curPhase == E_PHASE::end) text = Locale("POPUP_TARO_BALLOON_CARD_POSTFIX2");
    SetBalancedText(*TXT_balloon1, text);
    SetBalancedText(*TXT_balloon2, text);
    if (!text.empty()) RT_balloon->GetComponent<Animator>()->Play("Show");
}

// The time

Routine PopupTaro::Co_Timer() {
    ChangePhase(E_PHASE::playing);
    co_await TimeLeft::Co_CountDown(TXT_time, "EVENT_POPUP_END_DATE_4", [this] { return e->GetLeftTime(); });
    ChangePhase(E_PHASE::end);
}

void PopupTaro::ChangePhase(E_PHASE phase) {
    curPhase = phase;
    if (phase == E_PHASE::playing) return TXT_ready->SetText(Locale("POPUP_TARO_READY"));
    Taro::It().ResetPushCache();
    TXT_ready->SetText(Locale("BT_CLOSE"));
    TXT_reward->SetText(Locale(IsRewardAvailable() ? "BT_GET_REWARD" : "BT_CLOSE"));
    TXT_time->SetText(Locale("EVENT_POPUP_END_DATE_3"));
    if (IsAtRest()) TalkNPC();
}

// Until midnight, when the popup makes way for the new day's; on the last day until the round ends.
Routine PopupTaro::Co_CoolTimer() {
    const CardTime tomorrow = CardTime::Today().AddDays(1);
    const bool isLastDay = e->GetLeftTime() <= tomorrow.Left();
    for (;;) {
        const double seconds = (isLastDay ? e->GetLeftTime() : tomorrow.Left()).TotalSeconds();
        if (seconds <= 0) break;  // a moment earlier it would still be the old day that opens
        TXT_cooltime->SetText(TimeManager::GetTimeString(int(seconds)));
        co_await Seconds(std::min(1.0, seconds));
    }
    if (isLastDay) {
        TXT_cooltime->SetText(Locale("EVENT_POPUP_END_DATE_3"));
        co_return;
    }
    co_await Until([this] { return !_isClaiming; });
    if (!IsAtRest()) co_return;
    AddClosedCallback(
        [round = *e](const Parameters&) { PopupManager::Instance().StartRoutine(Taro::It().Co_ClickBanner(round)); });
    Close();
}

// Touches

void PopupTaro::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (IsAnimating() || waitAnyKey || _isClaiming) return;
    if (status == UIStatus::Confirm && onAdvertiseCallback) {
        if (BTN_cash == &button) onAdvertiseCallback({});
        if (BTN_cashAds == &button)
            ADsWrapper::Instance().TryViewAdvertiseWithAgePolicy(ADsWrapper::AdsType::TaroDoubleCash, {});
        return;
    }
    const auto card = std::ranges::find_if(cards, [&](const auto& one) { return one->Has(button); });
    if (card != cards.end()) {
        const auto index = size_t(card - cards.begin());
        if (IsAtRest()) return ZoomTaro(index);
        if (status != UIStatus::Draw) return;
        SoundManager::Instance().PlaySFX("Tarot_Choice", 250);
        return DrawTaro(index);
    }
    if (!IsAtRest()) return;
    const bool isOver = curPhase == E_PHASE::end;
    if (BTN_close == &button || (isOver && BTN_ready == &button)) return Close();
    if (BTN_ready == &button && status == UIStatus::Ready) ReadyTaro();
    if (BTN_reward == &button) FinalRewardProcess();
    if (BTN_npc == &button) TalkNPC();
}

void PopupTaro::OnAndroidBackbutton() {
    if (PopupManager::Instance().topPopup() == this) OnButtonEvent(*BTN_close);
}

void PopupTaro::ZoomTaro(size_t cardIndex) {
    if (std::exchange(cannotZoom, true)) return;
    Transform& card = *cards[cardIndex]->transform;
    Tween::MoveLocal(card, GetZoomPosition(), 0.4);
    StartRoutine(WaitAnyKey([this, &card, cardIndex] {
        Tween::Kill(card);
        Tween::MoveLocal(card, PlaceOf(*cards[cardIndex]), 0.4).OnComplete([this] { cannotZoom = false; });
    }));
}

Routine PopupTaro::WaitAnyKey(std::function<void()> action) {
    waitAnyKey = true;
    co_await NextFrame();
    co_await Until([] { return Input::AnyHeld(); });
    action();
    co_await Seconds(0.1);
    waitAnyKey = false;
}

// The last gift

void PopupTaro::SetMagicballStatus(bool doneFinalReward) {
    magicball->SetSkin(doneFinalReward ? "EMPTY" : "BOX");
    magicball->Play(doneFinalReward ? "dimd" : "idle1", true);
}

std::string PopupTaro::ConvertMagicballReward(const std::string& item_ids) {
    static constexpr std::pair<const char*, const char*> SKINS[] = {
        {"5:0:", "HEART"},        {"1:0:", "MONEY"},     {"3:3001:", "CRAB"}, {"3:3002:", "SKUNK"},
        {"3:3003:", "SCAVENGER"}, {"3:3004:", "FERROW"}, {"3:3011:", "AX"},
    };
    for (const auto& [prefix, skin] : SKINS)
        if (item_ids.starts_with(prefix)) return skin;
    return "BOX";
}

// Tamsin conjures, and the ball shows what the server has paid.
void PopupTaro::FinalRewardProcess() {
    if (!IsRewardAvailable()) return Close();
    _isClaiming = true;
    _touchesWait = SimpleLoading::Show(10);
    SoundManager::Instance().PlaySFX("Tarot_Reward", 3000);
    character->Play("open1", false, [this](const std::string&) {
        character->Play(
            "start1", false, [this](const std::string&) { character->Play("idle2", true); },
            [this](const std::string&) { ClaimFinalReward(); });
    });
}

void PopupTaro::ClaimFinalReward() {
    PlayMagic(*magicParticle);
    if (UnseenRewards::Of(Taro::LAST_GIFT)) return OnFinalReward();
    const auto onAnswered = WhileThere(*this, [this](bool) { OnFinalReward(); });
    Taro::ClaimLastGift(e->subevent_id, onAnswered);
}

// Without a reward the player can try again, or leave.
void PopupTaro::OnFinalReward() {
    const auto gift = UnseenRewards::Of(Taro::LAST_GIFT);
    if (!gift) {
        _touchesWait.Release();
        KeptCalls::TellIfPutOff();
        return EndFinalReward();
    }
    magicball->SetSkin(ConvertMagicballReward(gift.items));
    magicball->Play("change1", false, {}, [this, gift](const std::string&) { ShowFinalReward(gift); });
}

void PopupTaro::ShowFinalReward(const UnseenRewards::Reward& gift) {
    _touchesWait.Release();
    magicball->Play(DoneFinalReward() ? "idle2" : "idle1", true);
    const auto putAway = [this] {  // behind the reward
        SetMagicballStatus(DoneFinalReward());
        TXT_reward->SetText(Locale("BT_OK"));
    };
    CoroutineRunner(*this).Add(putAway, 0.5f).Run();
    const auto onClosed = WhileThere(*this, [this] { EndFinalReward(); });
    PopupAngelReward::Show(onClosed, false, {PopupAngelReward::Paid(gift)});
}

void PopupTaro::EndFinalReward() {
    _isClaiming = false;
    character->Play("dimd_out");
    character->Queue("idle1", true);
}

// Places

static float ScreenRatio() { return float(Screen::Width()) / float(Screen::Height()); }

Vector3 PopupTaro::GetZoomPosition() { return {0, 0, ScreenRatio() * -525 + 200}; }
Vector3 PopupTaro::GetHidePosition() { return {-400, 545, ScreenRatio() * -525 + 600}; }
Vector3 PopupTaro::GetTodayPosition() { return {-400, 45, ScreenRatio() * -525 + 600}; }

Ref<SkeletonData> PopupTaro::GetCardSpine(int cardType) {
    const auto popup = PopupManager::Instance().GetPopup<PopupTaro>();
    const auto index = size_t(cardType - 1);
    return popup && index < popup->cardCharacters.size() ? popup->cardCharacters[index] : nullptr;
}

float PopupTaro::GetCardSpinePosition(int cardType) {
    constexpr float HEIGHTS[] = {0, 5, -25, 0, -15, -25, 0};
    return cardType > 0 && cardType < int(std::size(HEIGHTS)) ? HEIGHTS[cardType] : 0;
}
