#include <algorithm>

#include "app/AppManager.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QorPaymentSettings.h"
#include "core/routines/WaitForAnswer.h"
#include "data/OnceADay.h"
#include "data/model/ServerModel.h"
#include "data/model/StoredTimes.h"
#include "data/model/clocks/InfinityHeartChecker.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/shop/Payment.h"
#include "engine/Time.h"
#include "engine/objects/MessageBroker.h"
#include "events/EventCalendar.h"
#include "events/EventHelper.h"
#include "events/roulette/PopupHotTimeRoulette.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/UnseenAnswer.h"
#include "shop/offers/BriefOfferManager.h"
#include "shop/offers/SpecialOfferManager.h"
#include "ui/SimpleLoading.h"
#include "world/WorldMapManager.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/WorldMapUI.h"
#include "world/hud/banners/UIBanner.h"
#include "world/touch/WorldTouchController.h"

// Keeps the banners, balloons and buttons of the live events in step with the clock

namespace {

using ServerStatics::EWorldBannerId;
using enum PermanentEventExtension::EEventId;
using EventHelper::EventBase;
using EventHelper::EventFacts;
using EOnMap = EventFacts::EOnMap;

constexpr int INFINITY_SEASONAL_DECO_ITEM = 50001;  // a group of timed items

// These show while they run.
constexpr int SHOWN_OFFERS[] = {COMMUNITY,           INFINITY_HEART,         FIND_WENDEL,
                                CASH_SHOP_N_PERCENT, CASH_SHOP_ONE_PLUS_ONE, INFINITY_SEASONAL_DECO_DOUBLE_EVENT};

struct OfferBanner {
    int event;
    EWorldBannerId banner;
    bool (*isReady)();  // one that is not counts as ended
};

bool NeedsNoBundle() { return true; }
bool HasWendelBundle() { return EventBase::CheckBundleStatus("find_wendel"); }
bool HasBriefOfferBundle() { return EventBase::CheckBundleStatus("brief_special_offer"); }

constexpr OfferBanner OFFER_BANNERS[] = {
    {HOT_TIME_ROULETTE, EWorldBannerId::BANNER_ID_ROULETTE, PopupHotTimeRoulette::CheckUsable},
    {SPECIAL_OFFER, EWorldBannerId::BANNER_ID_SPECIAL_OFFER, NeedsNoBundle},
    {FIND_WENDEL, EWorldBannerId::BANNER_ID_FIND_WENDEL, HasWendelBundle},
    {BRIEF_SPECIAL_OFFER, EWorldBannerId::BANNER_ID_BRIEF_SPECIAL_OFFER, HasBriefOfferBundle},
    {COMMUNITY, EWorldBannerId::BANNER_ID_COMMUNITY, NeedsNoBundle},
};

void UpdateBanner(Ref<UIBanner> column, const OfferBanner& row, bool isRunning) {
    if (!isRunning || !row.isReady()) return column->RemoveBanner(row.banner);
    const auto add = [column, banner = row.banner](bool) {
        if (column) column->AddBanner(banner);
    };
    // What it shows comes with an arrival, and the event may have begun since.
    const bool lacksRewards = row.event == FIND_WENDEL && ServerModel::Instance().wendel_reward_list.empty();
    if (lacksRewards) Server::Instance().wendel_reward(add, false);
    else add(true);
}

void UpdateEvent(UIBanner& column, EventBase& event, bool isRunning) {
    const EWorldBannerId banner = event.Facts().banner;
    const bool isReady = isRunning && event.CheckBundleStatus();
    if (isReady) event.OnRunningOnMap();
    if (isReady && event.HasBanner()) {
        if (banner != EWorldBannerId::NONE) column.AddBanner(banner);
    } else if (banner != EWorldBannerId::NONE) {
        column.RemoveBanner(banner);
    }
}

// Whether somebody who arrives now finds it on the map.
bool IsOnTheMap(int eventId) {
    const auto& schedule = Statics::Instance().permanent_event;
    switch (eventId) {
        case HOT_TIME_ROULETTE: return PopupHotTimeRoulette::GetUsableEventId() >= 0;
        case SPECIAL_OFFER: SpecialOfferManager::it().Init(); return SpecialOfferManager::it().HasRunningOffer();
        case BRIEF_SPECIAL_OFFER: BriefOfferManager::it().Init(); return BriefOfferManager::it().HasRunningOffer();
    }
    const EventBase* event = EventHelper::GetEventBaseByEventId(eventId);
    const EOnMap onMap = event ? event->Facts().onMap : EOnMap::NEVER;
    if (onMap == EOnMap::UNTIL_ITS_REWARDS_END)
        return !PermanentEventExtension::GetEnableList(schedule, eventId, event->RewardTime()).empty();
    return (onMap == EOnMap::WHILE_IT_RUNS || std::ranges::count(SHOWN_OFFERS, eventId) > 0) &&
           !PermanentEventExtension::GetEnableListForUI(schedule, eventId).empty();
}

// The balloon over the coins, while the shop gives more of them. The two sales share it.
void UpdateCoinBalloon() {
    using ServerStatics::Payment;
    constexpr std::pair<int, int> SALES[] = {{CASH_SHOP_N_PERCENT, 102}, {CASH_SHOP_ONE_PLUS_ONE, 101}};
    const auto sale = std::ranges::find_if(SALES, [](const auto& sale) {
        return IsOnTheMap(sale.first) && Payment::IsPaymentBonusEventPlaying(Payment::Category::cash, sale.second);
    });
    if (sale == std::end(SALES)) return MessageBroker::Publish(TopCoinUI::MessageEventBanner{false, "", "end"});
    const std::string name = PermanentEventExtension::GetEventName(Statics::Instance().permanent_event, sale->first);
    MessageBroker::Publish(TopCoinUI::MessageEventBanner{true, ProjectExtensions::Locale(name), "start"});
}

}  // namespace

void WorldMapManager::ClearTimeEvent() {
    if (TimeEventManager::HasInstance()) TimeEventManager::Instance().Callback = nullptr;
}

void WorldMapManager::ResetTimeEvent() {
    TimeEventManager& clock = TimeEventManager::Instance();
    clock.Callback = [this](const std::string&, int id, TimeEventManager::EState) { LookAgainAt(id); };
    clock.Clear();
    // The alarm clock goes by the player's zone, and some rows go by UTC. At midnight it is set anew.
    const ServerTime midnight = InUtc(PlayerTime::Today().AddDays(1));
    for (const auto& [key, run] : Statics::Instance().permanent_event)
        for (const auto& [time, isOpening] : run->EdgesUntil(run->ByItsClock(midnight)))
            clock.AddEdge(PERMANENT_EVENT, run->event_id, InPlayersZone(run->InUtc(time)).Plain(),
                          isOpening ? TimeEventManager::EState::START : TimeEventManager::EState::END);

    // What has ended while the map couldn't look: during a stage, or while the computer slept across midnight.
    for (const int id : SHOWN_OFFERS)
        if (_runningEvents.contains(id) && !IsOnTheMap(id))
            OnResponseTimeEvent(PERMANENT_EVENT, id, TimeEventManager::EState::END);

    const auto reportIfOn = [this](int id) {
        if (IsOnTheMap(id)) OnResponseTimeEvent(PERMANENT_EVENT, id, TimeEventManager::EState::REMAINED);
    };
    for (const int id : {HOT_TIME_ROULETTE, SPECIAL_OFFER, BRIEF_SPECIAL_OFFER}) reportIfOn(id);
    for (const int id : SHOWN_OFFERS) reportIfOn(id);
    for (const EventBase* event : EventHelper::EventInstances()) reportIfOn(event->EventId());
}

// When a run ends, another one or the time for its rewards may go on. An arrival looks at all events by itself.
void WorldMapManager::LookAgainAt(int eventId) {
    if (!gameObject->IsActive()) return;
    EventHelper::PreCheck(false);
    using enum TimeEventManager::EState;
    OnResponseTimeEvent(PERMANENT_EVENT, eventId, IsOnTheMap(eventId) ? REMAINED : END);
    SetEvents();
}

void WorldMapManager::OnResponseTimeEvent(std::string_view type, int id, TimeEventManager::EState state) {
    if (type != PERMANENT_EVENT) return;
    const bool isRunning = state != TimeEventManager::EState::END;
    if (isRunning) _runningEvents.insert(id);
    else _runningEvents.erase(id);
    switch (id) {
        case INFINITY_HEART: return ServerModel::Instance().infinityHeartChecker->UpdateData(false);
        case INFINITY_SEASONAL_DECO_DOUBLE_EVENT:
            return ServerModel::Instance().InfinityItemChecker->UpdateData(INFINITY_SEASONAL_DECO_ITEM);
        case CASH_SHOP_ONE_PLUS_ONE:
        case CASH_SHOP_N_PERCENT: return UpdateCoinBalloon();
    }
    if (EventBase* event = EventHelper::GetEventBaseByEventId(id)) return UpdateEvent(*_uiBanner, *event, isRunning);
    const auto row = std::ranges::find(OFFER_BANNERS, id, &OfferBanner::event);
    if (row != std::end(OFFER_BANNERS)) UpdateBanner(_uiBanner, *row, isRunning);
}

// 1: the map has a banner of the shop
static constexpr Setting CASH_SHOP_BANNER_VISIBLE{"cash_shop_banner_visible", 0};

void WorldMapManager::SetEvents() {
    for (EventBase* event : EventHelper::EventInstances()) event->DressMap(*_worldMapUI, *_uiBanner);
    _uiBanner->SetBanner(EWorldBannerId::BANNER_ID_CASH_SHOP, CASH_SHOP_BANNER_VISIBLE() == 1);
}

// The computer may sleep across midnight, and no game time passes then. Its clock may also be set back.
Routine WorldMapManager::Co_MidnightUpdate() {
    DayWatch days;
    for (PlayerTime day = PlayerTime::Today();; co_await Seconds(1)) {
        if (!day.IsToday()) {
            day = PlayerTime::Today();
            ResetAtMidnight();
        }
        if (days.HasTurned()) {  // by whichever clock: the free coins come anew at midnight in UTC
            for (EventBase* event : EventHelper::EventInstances()) event->OnNewDay();
            SetADs();
        }
        const auto touches = WorldTouchController::Instance();
        const bool isQuiet = touches && touches->TouchEnable() && !IsTutorial && !IsSkipCondition();
        if (!isQuiet || SimpleLoading::IsShowing() || !EventCalendar::IsDue()) continue;
        EventCalendar::Renew(WhileThere(*this, [this] {
            if (!gameObject->IsActive()) return;
            EventHelper::PreCheck(false);
            ResetTimeEvent();
            SetEvents();
        }));
    }
}

static constexpr std::string_view RENEWAL_KEY = "Co_RenewAdverts";

void WorldMapManager::ResetAtMidnight() {
    ClearTimeEvent();
    StoredTimes::Correct();
    EventHelper::PreCheck(false);
    ResetTimeEvent();
    SetEvents();
    const bool hasAdverts =
        QorPaymentSettings::BuildGroup() == QorPaymentSettings::REGION::GLOBAL && ADsWrapper::Instance().EnableSystem();
    StopRoutine(RENEWAL_KEY);
    if (NetworkHelper::IsOnline() && hasAdverts) StartRoutine(Co_RenewAdverts(), RENEWAL_KEY);
}

// The day's allowance of adverts is the only thing that the server has to renew. Nobody has asked for that, and who
// opens their laptop in the morning has no network for some seconds. So only a refusal leads to the title, and a server
// that goes on failing is asked less and less.
Routine WorldMapManager::Co_RenewAdverts() {
    constexpr double FIRST_PAUSE = 3, LONGEST_PAUSE = 300;  // seconds
    const Json calls = Json::Array().Add(Server::Instance().advertise({}, true));
    for (double pause = FIRST_PAUSE;; pause = std::min(2 * pause, LONGEST_PAUSE)) {
        const WaitForAnswer answer;
        Server::Instance().batch(UnseenAnswer{answer.Receiver()}, calls);
        co_await answer.Wait();
        if (answer.IsYes() || !ServerFailure::IsAnswerLost()) {
            SetADs();
            if (!answer.IsYes()) ServerFailure::Alert([] { AppManager::GoToTitle(false); });
            co_return;
        }
        if (!NetworkHelper::IsOnline()) pause = FIRST_PAUSE;
        const double due = Time::real + pause;
        co_await Until([due] { return Time::real >= due && NetworkHelper::IsOnline(); });
    }
}
