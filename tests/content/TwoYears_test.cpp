/*
 * Walks through the days of a calendar and asks what players of various stages find on them:
 * something to play and win, presents within reach, and offers for whoever joins on any day.
 * CalendarDays moves the clock with Go and changes the player with Become. Events have to be asked
 * by PreCheck after such a move, since what is read from them afterwards comes from that check.
 * Loops that could pass without having looked at anything end with a count that must not be too
 * small.
 */
#include <set>

#include "content/CalendarDays.h"
#include "data/PermanentEventExtension.h"
#include "data/model/records/UserInfo.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/Stage.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/SeasonOffer.h"
#include "data/statics/offers/SpecialOfferHvn.h"
#include "data/statics/shop/Payment.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/high_level/HighLevel.h"
#include "events/levelup/LevelUp.h"
#include "events/mission_event/Summer19.h"
#include "events/pizza/Pizza.h"
#include "events/skin_collect/SkinCollect.h"
#include "shop/offers/SeasonOffer.h"
#include "shop/offers/SpecialOfferManager.h"

namespace {

using EventHelper::EventBase;

// Adds to the calendar the players and the two questions that the first test puts about them:
// whether they have a story left, and whether an event has something to win.
class TwoYears : public CalendarDays {
protected:
    // Name, stage, and whether they own everything. The last two stand at the same stage, so that
    // the difference lies in what they own.
    static constexpr Player PLAYERS[] = {
        {"stage 5", 5}, {"stage 15", 15}, {"stage 40", 40}, {"stage 61", 61}, {"who owns all", 61, true}};

    // Whoever has a way to go has stars to win; the others play the night shift.
    bool HasStory() const { return !ServerStatics::Stage::IsLastStage(); }

    // Some events only help or sell, and of a feast the player may have all looks.
    static bool HasPrize(const EventBase& event) {
        // These never count as something to win, even when they are active.
        if (event.EventCategory() == EventBase::E_EventCategory::Offer ||
            event.EventId() == EventHelper::Pizza::EVENT_ID)
            return false;
        // The cast gives null for an event that isn't a SkinCollect, and such an event counts as
        // having a prize. A feast counts only while at least one skin of its two groups is
        // missing, so it does nothing for a player who has them all.
        const auto feast = dynamic_cast<const EventHelper::SkinCollect*>(&event);
        const auto isWanted = [](const auto& skin) { return !EventHelper::SkinCollect::HasSkin(*skin); };
        return !feast || std::ranges::any_of(feast->SkinsOf(1), isWanted) ||
               std::ranges::any_of(feast->SkinsOf(2), isWanted);
    }
};

}  // namespace

TEST_F(TwoYears, HaveSomethingToPlayAndToWinOnEachDay) {
    std::set<std::string> seen;  // the same events on another day are the same for everybody
    for (int day = 0; day < DAYS; ++day) {
        Go(day);
        // The keys of the open events, one after the other, make up the mark by which a day is
        // compared with earlier ones.
        std::string open;
        for (const EventBase* event : EventHelper::EventInstances()) {
            event->PreCheck(true);
            if (!event->PreCheckedEvents.empty()) open += event->EVENT_KEY();
        }
        // insert says whether the mark is new, so the players are gone through only once for each
        // set of events.
        if (!seen.insert(open).second) continue;
        for (const Player& player : PLAYERS) {
            Become(player);
            // Makes sure that the change of player took effect; otherwise the answers below would
            // be about somebody else.
            EXPECT_EQ(model.currentStage(), player.stage);
            const bool hasNightShift = EventHelper::HighLevel::It().LeadsBeyondLastStage();
            EXPECT_TRUE(HasStory() || hasNightShift) << player.name << " has nothing to play on day " << day;
            // Players below the hurdle may have nothing to win, as long as they still have a story
            // to play.
            const bool isNew = player.stage < EventHelper::CompetitionEventHurdleLevel();
            const bool canWin = std::ranges::any_of(EventHelper::EventInstances(), [&](const EventBase* event) {
                // The night shift is no prize for a player whom it doesn't lead beyond the last
                // stage, though the event itself may be active.
                const bool isForOthers = event->EventId() == EventHelper::HighLevel::EVENT_ID && !hasNightShift;
                return event->IsActive() && !isForOthers && HasPrize(*event);
            });
            EXPECT_TRUE(canWin || (isNew && HasStory())) << player.name << " has nothing to win on day " << day;
        }
    }
    // At least 15 different sets must have come up, or the calendar was too empty for the checks
    // above to say much.
    EXPECT_GT(seen.size(), 14u);
}

// Tamsin's last present has to be within reach of everybody to whom she shows the first.
TEST_F(TwoYears, BringTamsinsPresentsToWhoeverSheBeginsWith) {
    int day = 0;
    // Moves the calendar as it asks, so after the search it stands on the day that was found.
    const auto isThere = [&] {
        Go(day);
        EventHelper::LevelUp::It().PreCheck(false);
        return !EventHelper::LevelUp::It().PreCheckedEvents.empty();
    };
    while (!isThere() && day < RHYTHM) ++day;
    // If no day of the rhythm has the event, day ends at RHYTHM and the test stops here.
    ASSERT_LT(day, RHYTHM);
    int begun = 0;
    for (int stage = 1; stage <= ServerStatics::Stage::GetLastStage(); ++stage) {
        Become({"", stage});
        // Only players to whom something is shown are held to the rule.
        if (EventHelper::LevelUp::It().Get(false).empty()) continue;
        // The stage on which the player stands is still to be won and counts too: if the last were
        // 60, a player at 58 would have 3 left.
        const int left = ServerStatics::Stage::GetLastStage() - stage + 1;
        EXPECT_GE(left, EventHelper::LevelUp::FullCount()) << "from stage " << stage;
        ++begun;
    }
    // Without this, the test would pass if she began with nobody.
    EXPECT_GT(begun, 0);
}

// Whoever joins on any day has met every offer four weeks later. Which special offer it is depends on what they have
// bought.
TEST_F(TwoYears, BringEachOfferToWhoeverJoinsOnAnyDay) {
    using enum PermanentEventExtension::EEventId;
    constexpr const char* PURCHASES[] = {"501", "502", "503"};  // the free basket, a cheap one, a dear one
    // Ids of events and ids of payments share one set; the three events are always open to a
    // player or not, while a special offer is known by its payment.
    std::set<int> all{BRIEF_SPECIAL_OFFER, GROWTH_PACKAGE, MSG_SPECIAL_OFFER};
    for (const auto& [id, row] : statics.special_offer_hvn) all.insert(row->payment_id);
    Become(PLAYERS[1]);
    const auto shop = std::make_shared<ServerDatas::MissionStat>();
    shop->clear = 1;
    model.mission_stat_set.Set("AREA01_FRONT", shop);  // the jukebox wants it

    std::set<int> met[RHYTHM];  // by the day on which the player has joined
    // Twice the rhythm, so that whoever joins on its last day has a full rhythm ahead too.
    for (int day = 0; day < 2 * RHYTHM; ++day) {
        Go(day);
        std::set<int> open;
        for (const int event : {BRIEF_SPECIAL_OFFER, GROWTH_PACKAGE, MSG_SPECIAL_OFFER})
            if (!PermanentEventExtension::GetEnableListForUI(statics.permanent_event, event).empty())
                open.insert(event);
        const bool hasSpecialOffer =
            !PermanentEventExtension::GetEnableListForUI(statics.permanent_event, SPECIAL_OFFER).empty();
        // Goes through those who joined within the last RHYTHM days. With a rhythm of 28, day 30
        // belongs to whoever joined on days 3 to 27.
        for (int joined = std::max(0, day - RHYTHM + 1); joined < std::min(RHYTHM, day + 1); ++joined) {
            met[joined].insert(open.begin(), open.end());
            const std::string since = FIRST.AddDays(joined).AddHours(12).ToText();
            Json bought = Json::Object();
            // Each joiner is tried with no purchase, then with one, two and three, but only on
            // days that have a special offer.
            for (size_t count = 0; hasSpecialOffer && count <= std::size(PURCHASES); ++count) {
                // "bought" starts empty for each joiner, so the purchases of the one before have
                // to go first.
                model.payment_stats_total_set.Clear();
                State(Json::Object()
                          .Set("user_info", Json::Object().Set("created", since))
                          .Set("payment_stats_total_set", bought)
                          .WriteCompact());
                // Init chooses by the state that was just set, so it has to come after it; the
                // running offer is read only if it found one.
                if (SpecialOfferManager::it().Init())
                    met[joined].insert(SpecialOfferManager::it().RunningOfferData()->payment_id);
                // The last turn has all purchases already, and PURCHASES has no entry for it.
                if (count == std::size(PURCHASES)) break;
                const char* id = PURCHASES[count];
                bought.Set(id, Json::Object().Set("payment_id", id).Set("cnt", "1").Set("created", since));
            }
        }
    }
    // The sets must be equal, so an offer that isn't expected fails the test as well as one that
    // is missing.
    for (int joined = 0; joined < RHYTHM; ++joined) EXPECT_EQ(met[joined], all) << "joined on day " << joined;
}

// Whoever has missed this summer's offer finds all of the next one: its steps, and the world in which its slide stands.
TEST_F(TwoYears, BringTheSummersOfferToWhoeverJoinsOnAnyDay) {
    constexpr int YEAR = 365, ENOUGH = 14;  // days
    Become(PLAYERS[1]);
    std::vector<int> days;
    for (int day = 0; day < DAYS; ++day) {
        Go(day);
        const EventBase &offer = EventHelper::SeasonOffer::It(), &world = EventHelper::Summer19::It();
        // Both are checked anew for the day before Running is asked below.
        for (const EventBase* event : {&offer, &world}) event->PreCheck(true);
        const auto rounds = offer.Running();
        if (rounds.empty() || world.Running().empty()) continue;
        int gifts = 0, packs = 0;
        for (const auto& [id, step] : statics.season_offer) {
            // Only the steps of the round that runs now count.
            if (step->condition_val != rounds.front()->subevent_id) continue;
            // A payment id below 0 marks a step that costs nothing. One of 0, or one without a row
            // in the payment table, counts as neither gift nor pack.
            if (step->GetPaymentId() < 0) ++gifts;
            else if (statics.payment.Has(step->GetPaymentId())) ++packs;
        }
        // A day counts only if the round has both a gift and a pack that can be paid for.
        if (gifts > 0 && packs > 0) days.push_back(day);
    }
    // Stops a year before the end, so that every window lies within the days walked: with 730 days
    // the last joins on day 364 and is followed to day 728.
    for (int joined = 0; joined < DAYS - YEAR; ++joined)
        EXPECT_GE(std::ranges::count_if(days, [&](int day) { return day >= joined && day < joined + YEAR; }), ENOUGH)
            << "joined on day " << joined;
}
