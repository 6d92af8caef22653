#include <algorithm>

#include "account/QorVXP.h"
#include "app/AppManager.h"
#include "core/NetworkHelper.h"
#include "core/QorPaymentSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/StoredTimes.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/InfinityHeartChecker.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/shop/Payment.h"
#include "engine/objects/MessageBroker.h"
#include "events/EventCalendar.h"
#include "events/EventHelper.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/hero/Hero.h"
#include "events/high_level/HighLevel.h"
#include "events/levelup/LevelUp.h"
#include "events/mission_event/Halloween19.h"
#include "events/mission_event/Summer19.h"
#include "events/punch/Punch.h"
#include "events/roulette/PopupHotTimeRoulette.h"
#include "events/royale/DiradAdizuz.h"
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/Spring.h"
#include "events/skin_collect/Valentine.h"
#include "events/skin_collect/Wedding.h"
#include "events/taco_racing/TacoRacing.h"
#include "events/taro/Taro.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "shop/offers/BriefOfferManager.h"
#include "shop/offers/GrowthPackage.h"
#include "shop/offers/JukeboxPackage.h"
#include "shop/offers/SeasonOffer.h"
#include "shop/offers/SpecialOfferManager.h"
#include "ui/SimpleLoading.h"
#include "world/WorldMapManager.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/WorldMapUI.h"
#include "world/hud/banners/UIBanner.h"
#include "world/touch/WorldTouchController.h"

// Keeps the banners, balloons and buttons of the live events in step with the clock

namespace {

using EEventId = PermanentEventExtension::EEventId;
using ServerStatics::EWorldBannerId;
using enum PermanentEventExtension::EEventId;

constexpr int INFINITY_SEASONAL_DECO_ITEM = 50001;  // a group of timed items

// These show while they run.
constexpr EEventId SHOWN_EVENTS[] = {SEASON_OFFER,
                                     SUMMER_19,
                                     HALLOWEEN_19,
                                     COMMUNITY,
                                     INFINITY_HEART,
                                     FIND_WENDEL,
                                     CASH_SHOP_N_PERCENT,
                                     CASH_SHOP_ONE_PLUS_ONE,
                                     HALLOWEEN,
                                     CHRISTMAS_EVENT,
                                     VALENTINE_EVENT,
                                     SPRING_EVENT,
                                     WEDDING,
                                     LEVELUP_EVENT,
                                     TARO,
                                     QUILLON_EVENT,
                                     INFINITY_SEASONAL_DECO_DOUBLE_EVENT};

// These stay some hours longer, for their rewards to be collected.
template <class Event> int RewardHours() { return Event::It().RewardTime(); }
constexpr std::pair<EEventId, int (*)()> LINGERING_EVENTS[] = {
    {TACO_RACING, RewardHours<EventHelper::TacoRacing>},
    {PUNCH, RewardHours<EventHelper::Punch>},
    {GROWTH_PACKAGE, RewardHours<EventHelper::GrowthPackage>},
    {LAZER_ROYALE, RewardHours<EventHelper::DiradAdizuz>},
    {HERO_EVENT, RewardHours<EventHelper::Hero>},
    {COFFEE_EVENT, RewardHours<EventHelper::CoffeeCave>},
};

struct EventBanner {
    EEventId event;
    EWorldBannerId banner;
    bool (*isReady)();  // an event that is not counts as ended
};

template <class Event> bool HasBundle() { return Event::It().CheckBundleStatus(); }
bool NeedsNoBundle() { return true; }
bool HasWendelBundle() { return EventHelper::EventBase::CheckBundleStatus("find_wendel"); }
bool HasBriefOfferBundle() { return EventHelper::EventBase::CheckBundleStatus("brief_special_offer"); }
bool HasSeasonOfferLeft() {
    return HasBundle<EventHelper::SeasonOffer>() && !EventHelper::SeasonOffer::It().IsSoldOut();
}

constexpr EventBanner EVENT_BANNERS[] = {
    {HOT_TIME_ROULETTE, EWorldBannerId::BANNER_ID_ROULETTE, PopupHotTimeRoulette::CheckUsable},
    {SPECIAL_OFFER, EWorldBannerId::BANNER_ID_SPECIAL_OFFER, NeedsNoBundle},
    {FIND_WENDEL, EWorldBannerId::BANNER_ID_FIND_WENDEL, HasWendelBundle},
    {PUNCH, EWorldBannerId::BANNER_ID_PUNCH, HasBundle<EventHelper::Punch>},
    {TACO_RACING, EWorldBannerId::BANNER_ID_TACO_RACING, HasBundle<EventHelper::TacoRacing>},
    {HALLOWEEN, EWorldBannerId::BANNER_ID_HALLOWEEN, HasBundle<EventHelper::Halloween>},
    {HERO_EVENT, EWorldBannerId::BANNER_ID_HERO, HasBundle<EventHelper::Hero>},
    {BRIEF_SPECIAL_OFFER, EWorldBannerId::BANNER_ID_BRIEF_SPECIAL_OFFER, HasBriefOfferBundle},
    {GROWTH_PACKAGE, EWorldBannerId::BANNER_ID_GROWTH_PACKAGE, HasBundle<EventHelper::GrowthPackage>},
    {CHRISTMAS_EVENT, EWorldBannerId::BANNER_ID_CHRISTMAS, HasBundle<EventHelper::Christmas>},
    {LAZER_ROYALE, EWorldBannerId::BANNER_ID_LAZER_ROYALE, HasBundle<EventHelper::DiradAdizuz>},
    {VALENTINE_EVENT, EWorldBannerId::BANNER_ID_VALENTINE, HasBundle<EventHelper::Valentine>},
    {SPRING_EVENT, EWorldBannerId::BANNER_ID_SPRING, HasBundle<EventHelper::Spring>},
    {WEDDING, EWorldBannerId::BANNER_ID_WEDDING, HasBundle<EventHelper::Wedding>},
    {TARO, EWorldBannerId::BANNER_ID_TARO, HasBundle<EventHelper::Taro>},
    {COFFEE_EVENT, EWorldBannerId::BANNER_ID_COFFEECAVE, HasBundle<EventHelper::CoffeeCave>},
    {SEASON_OFFER, EWorldBannerId::BANNER_ID_SEASON_OFFER, HasSeasonOfferLeft},
    {COMMUNITY, EWorldBannerId::BANNER_ID_COMMUNITY, NeedsNoBundle},
    {SUMMER_19, EWorldBannerId::BANNER_ID_SUMMER_19, HasBundle<EventHelper::Summer19>},
    {HALLOWEEN_19, EWorldBannerId::BANNER_ID_HALLOWEEN_19, HasBundle<EventHelper::Halloween19>},
};

template <class Event> void RebuildRewardHistory() {
    const auto& runs = Event::It().PreCheckedEvents;
    if (!runs.empty()) Server::Instance().wreward({}, Event::It().GetCampaignKey(runs.front()->subevent_id), false);
}

void UpdateEventBanner(Ref<UIBanner> column, const EventBanner& row, bool isRunning) {
    if (!isRunning || !row.isReady()) return column->RemoveBanner(row.banner);
    const auto add = [column, banner = row.banner](bool) {
        if (column) column->AddBanner(banner);
    };
    // What these show comes with an arrival, and the event may have begun since.
    const ServerModel& model = ServerModel::Instance();
    const auto coffee = EventHelper::CoffeeCave::It().Get(false, false);
    if (row.event == FIND_WENDEL && model.wendel_reward_list.empty()) Server::Instance().wendel_reward(add, false);
    else if (row.event == COFFEE_EVENT && !model.coffee_info && !coffee.empty())
        Server::Instance().coffee(add, coffee.front()->subevent_id, false);
    else add(true);
    if (row.event == GROWTH_PACKAGE) RebuildRewardHistory<EventHelper::GrowthPackage>();
}

// The balloon over the coins, while the shop gives more of them.
void UpdateCoinBalloon(int eventId, bool isRunning) {
    using ServerStatics::Payment;
    const int bonus = eventId == CASH_SHOP_ONE_PLUS_ONE ? 101 : 102;
    if (isRunning && Payment::IsPaymentBonusEventPlaying(Payment::Category::cash, bonus)) {
        const std::string name = PermanentEventExtension::GetEventName(Statics::Instance().permanent_event, eventId);
        MessageBroker::Publish(TopCoinUI::MessageEventBanner{true, ProjectExtensions::Locale(name), "start"});
    } else {
        MessageBroker::Publish(TopCoinUI::MessageEventBanner{false, "", "end"});
    }
}

void UpdateHighLevelButton(WorldMapUI& bars) {
    ServerModel& model = ServerModel::Instance();
    const auto runs = EventHelper::HighLevel::It().Get(false);
    model.highLevelSeason = runs.empty() ? 0 : runs.front()->subevent_id;
    const char* joined = UserFlagExtension::HIGH_LEVEL_MY_SEASON;
    const bool hasJoined =
        model.user_flag_set.Get(joined) && UserFlagExtension::GetInt(joined) == model.highLevelSeason;
    const bool shows = !runs.empty() && (ServerStatics::Stage::IsLastStage() || hasJoined);
    bars.CheckHighLevelStage(shows, shows ? runs.front().get() : nullptr);
}

// Tamsin sits on the start button for as long as her event runs, unless a season has dressed it.
void UpdateStartButton(WorldMapUI& bars) {
    using enum WorldMapUI::E_START_BT_SKIN;
    const auto skin = bars.GetStartBtSkinName();
    const bool isRunning = !EventHelper::LevelUp::It().Get(false).empty();
    if (skin == NORMAL || skin == TAMSIN) bars.ChangeGameStartSkin(isRunning ? TAMSIN : NORMAL);
}

// Whether somebody who arrives now finds it on the map.
bool IsOnTheMap(int eventId) {
    const auto& schedule = Statics::Instance().permanent_event;
    switch (eventId) {
        case HOT_TIME_ROULETTE: return PopupHotTimeRoulette::GetUsableEventId() >= 0;
        case SPECIAL_OFFER: SpecialOfferManager::it().Init(); return SpecialOfferManager::it().HasRunningOffer();
        case BRIEF_SPECIAL_OFFER: BriefOfferManager::it().Init(); return BriefOfferManager::it().HasRunningOffer();
    }
    for (const auto& [id, rewardHours] : LINGERING_EVENTS)
        if (id == eventId) return !PermanentEventExtension::GetEnableList(schedule, id, rewardHours()).empty();
    return std::ranges::count(SHOWN_EVENTS, eventId) > 0 &&
           !PermanentEventExtension::GetEnableListForUI(schedule, eventId).empty();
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
    const DateTime midnight = ServerModel::Instance().localServerTime().Date().AddDays(1);
    for (const auto& [key, run] : Statics::Instance().permanent_event) {
        const double zone = run->IsLocalTimeBase() ? 0 : QorVXP::GLOBAL_TIME_OFFSET();
        for (const auto& [time, isOpening] : run->EdgesUntil(midnight.AddHours(-zone)))
            clock.AddEdge(PERMANENT_EVENT, run->event_id, time.AddHours(zone),
                          isOpening ? TimeEventManager::EState::START : TimeEventManager::EState::END);
    }

    const auto reportIfOn = [this](int id) {
        if (IsOnTheMap(id)) OnResponseTimeEvent(PERMANENT_EVENT, id, TimeEventManager::EState::REMAINED);
    };
    for (const int id : {HOT_TIME_ROULETTE, SPECIAL_OFFER, BRIEF_SPECIAL_OFFER}) reportIfOn(id);
    for (const int id : SHOWN_EVENTS) reportIfOn(id);
    for (const auto& [id, rewardHours] : LINGERING_EVENTS) reportIfOn(id);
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
    switch (id) {
        case INFINITY_HEART: return ServerModel::Instance().infinityHeartChecker->UpdateData(false);
        case INFINITY_SEASONAL_DECO_DOUBLE_EVENT:
            return ServerModel::Instance().InfinityItemChecker->UpdateData(INFINITY_SEASONAL_DECO_ITEM);
        case LEVELUP_EVENT: return isRunning ? RebuildRewardHistory<EventHelper::LevelUp>() : void();
        case CASH_SHOP_ONE_PLUS_ONE:
        case CASH_SHOP_N_PERCENT: return UpdateCoinBalloon(id, isRunning);
    }
    const auto row = std::ranges::find(EVENT_BANNERS, EEventId(id), &EventBanner::event);
    if (row != std::end(EVENT_BANNERS)) UpdateEventBanner(_uiBanner, *row, isRunning);
}

void WorldMapManager::SetEvents() {
    UpdateHighLevelButton(*_worldMapUI);
    UpdateStartButton(*_worldMapUI);

    const auto show = [this](EWorldBannerId banner, bool shows) {
        if (shows) _uiBanner->AddBanner(banner);
        else _uiBanner->RemoveBanner(banner);
    };
    const auto& jukebox = EventHelper::JukeboxPackage::It();
    show(EWorldBannerId::BANNER_ID_MSG_SPECIAL_OFFER, jukebox.IsOnOffer() && jukebox.CheckBundleStatus());
    show(EWorldBannerId::BANNER_ID_CASH_SHOP,
         ExtensionMethod::Get(Statics::Instance().systems, "cash_shop_banner_visible", 0) == 1);
}

// The computer may sleep across midnight, and no game time passes then. Its clock may also be set back.
Routine WorldMapManager::Co_MidnightUpdate() {
    const auto today = [] { return ServerModel::Instance().localServerTime().Date(); };
    for (DateTime day = today();; co_await Seconds(1)) {
        if (today() != day) {
            day = today();
            ResetAtMidnight();
        }
        const auto touches = WorldTouchController::Instance();
        const bool isQuiet = touches && touches->TouchEnable() && !IsTutorial && !IsSkipCondition();
        if (!isQuiet || SimpleLoading::IsShowing() || !EventCalendar::IsDue()) continue;
        EventCalendar::Renew([self = Ref(this)] {
            if (!self || !self->gameObject->IsActive()) return;
            EventHelper::PreCheck(false);
            self->ResetTimeEvent();
            self->SetEvents();
        });
    }
}

// The day's allowance of adverts is the only thing that the server has to renew.
void WorldMapManager::ResetAtMidnight() {
    ClearTimeEvent();
    StoredTimes::Correct();
    EventHelper::PreCheck(false);
    ResetTimeEvent();
    SetEvents();
    const bool hasAdverts =
        QorPaymentSettings::BuildGroup() == QorPaymentSettings::REGION::GLOBAL && ADsWrapper::Instance().EnableSystem();
    if (!NetworkHelper::IsOnline() || !hasAdverts) return;

    Json calls = Json::Array();
    calls.Add(Server::Instance().advertise({}, true).PublishToJsonClass());
    const auto onAnswered = SimpleLoading::ShowUntil([map = Ref<WorldMapManager>(this)](bool isSuccess) {
        if (map) map->SetADs();
        if (!isSuccess) ServerFailure::Alert([] { AppManager::GoToTitle(false); });
    });
    Server::Instance().batch(onAnswered, calls);
}
