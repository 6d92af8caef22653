/*
 * A calendar is played through day by day, and on each day with a new event the served rows are
 * held against players at every stage and against some who own everything. For each player the
 * stage is set first, then the open events are looked up, and only then do the rules judge the
 * rows, since many of them ask which events are open. Faults are gathered by row and reported at
 * the end, so a row that fails for many players gives one message. A second test looks for columns
 * that seem to name other content but have neither a rule nor an exemption.
 */
#include <map>
#include <set>

#include "assets/Installed.h"
#include "content/CalendarDays.h"
#include "core/GameConfig.h"
#include "data/PermanentEventExtension.h"
#include "data/statics/Item.h"
#include "data/statics/Stage.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/SeasonOffer.h"
#include "data/statics/rewards/SkinCollectReward.h"
#include "data/statics/shop/ItemPackage.h"
#include "data/statics/shop/Payment.h"
#include "data/statics/texts/Loading.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/Single.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/high_level/HighLevel.h"
#include "events/skin_collect/SkinCollect.h"
#include "localserver/Goods.h"
#include "stage/items/InGameItemManager.h"
#include "world/script/HVNLuaStateManager.h"
#include "world/script/ScriptEvent.h"
#include "world/skins/SkinPrice.h"

// That what a row names exists is checked in TableRows_test.cpp. Here it also has to suit the player who meets the row:
// to be in their stages, of use to them, not theirs already, and theirs in time. Each column that names other content
// has a rule, or stands in SUITS_EVERYBODY.
namespace {

using EventHelper::EventBase;
using enum PermanentEventExtension::EEventId;

using Player = CalendarDays::Player;

struct Rule {
    // Table and column with a dot between them; Meet splits the name there to find the rows.
    const char* column;
    // Also true when the player doesn't meet the row at all, so false always means a row that is
    // met and doesn't suit.
    bool (*suits)(const Json& row, const Player& player);
};

// The events that the player takes part in now; looked up once for all rows.
struct OpenEvents {
    void LookUp() {
        // The same set serves one player after another, so what was open to the last one has to go
        // first.
        ids.clear();
        for (const EventBase* event : EventHelper::EventInstances()) {
            const bool isRanking = event->EventId() == HIGH_LEVEL;
            if (isRanking ? bool(EventHelper::HighLevel::It().OpenSeason(true)) : event->IsActive())
                ids.insert(event->EventId());
        }
    }
    std::set<int> ids;
};
// Answers for the player of the latest LookUp, which Meet runs before any rule.
bool IsOpen(int event) { return Single<OpenEvents>().ids.contains(event); }

// What the stages are made of, and who speaks in the stories

struct Boards {
    Boards() {
        constexpr const char* SWEETS[] = {"apple", "star", "pear", "drop", "gem", "toffee", "flower"};
        for (int stage = 1; stage <= ServerStatics::Stage::GetLastStage(); ++stage) {
            const auto text = Files::ReadContent(Text::Format("stages/STAGE_{0}.stage", stage));
            // A stage whose file can't be read, or has no line of colours with a known sweet, gets
            // no entry in the map, and HasItsSweets then asks nothing of it.
            for (const std::string& line : Text::Split(text.value_or(""), '\n')) {
                if (!line.starts_with("colours ")) continue;
                for (int sweet = 0; sweet < int(std::size(SWEETS)); ++sweet)
                    if (Text::Contains(line, SWEETS[sweet])) sweets[stage].insert(Text::From(sweet + 1));
            }
        }
    }
    // The numbers are kept as text, "1" for apple up to "7" for flower, because the conditions
    // list them as text.
    std::map<int, std::set<std::string>> sweets;  // by stage, as the tables number them
};

// Whoever hasn't met Pipwick at the lighthouse is introduced to him there.
struct Stories {
    static constexpr const char* STRANGER = "PIPWICK";

    Stories() {
        for (const char* group : {"lua", "summer_lua", "halloween_lua"}) {
            const std::string file =
                Files::Read(Files::FindContent(Text::Format("cdn/data/{0}.txt", group)).value()).value();
            // Each group is installed under the one name "lua", so its stories are read before the
            // loop goes on to the next group.
            InstallDataFile("lua", file);
            HVNLuaStateManager& host = HVNLuaStateManager::Instance();
            const ScriptResult read = host.Init();
            EXPECT_TRUE(read) << group << ": " << read.error;
            // The names are taken from the decrypted text: "ScriptSet['INTRO'] = {}" split at the
            // quotes has INTRO as its second part. Each name is then asked of the host, which has
            // just been started with the same file.
            for (const std::string& line : Text::Split(HVNLuaStateManager::Decrypt(file).value(), '\n'))
                if (line.starts_with("ScriptSet['") && line.ends_with("'] = {}")) Read(Text::Split(line, '\'')[1]);
        }
    }
    void Read(const std::string& name) {
        ScriptEvent story;
        EXPECT_EQ(story.SetScript(HVNLuaStateManager::Instance().GetScript(name), name).error, "");
        // Only actions that have an actor can bring him in; for the others the cast gives null.
        // Part of the actor's name is enough for a match.
        for (const auto& [id, action] : story.PlayDataList())
            if (const auto acts = dynamic_cast<const ScriptEventData::I_HasActor*>(action.get()))
                if (Text::Contains(acts->ActorName, STRANGER)) withStranger.insert(name);
    }
    std::set<std::string> withStranger;  // as somebody sees them who hasn't met him
};

// The rules

// After the last stage the server can't know which of them is played next.
bool HasItsSweets(const Json& row, const Player& player) {
    constexpr int USUAL_STRIPES = 10;  // of a stage
    // The quest is met only while the event is open and from min_level_s1 on, so anyone below that
    // stage passes.
    if (!IsOpen(QUILLON_EVENT) || player.stage < row["min_level_s1"].AsInt()) return true;
    const Json condition = Json::Parse(row["condition"].View());
    // A param of 10 still suits, 11 doesn't.
    if (row["type"].View() == "cook") return condition["param"].AsInt() <= USUAL_STRIPES;
    if (row["type"].View() != "block") return true;
    const auto wanted = Text::Split(condition["id"].View(), ',');
    const bool isBeyondAll = ServerStatics::Stage::IsLastStage();
    // One of the wanted sweets on the board is enough. With the id "2,5" a stage of stars and
    // pears, {"2", "3"}, suits by its "2". For a player beyond the last stage every board must
    // have one of them, as any may come next.
    return std::ranges::all_of(Single<Boards>().sweets, [&](const auto& board) {
        const bool isPlayed = board.first == player.stage || isBeyondAll;
        return !isPlayed ||
               std::ranges::any_of(wanted, [&](const auto& sweet) { return board.second.contains(sweet); });
    });
}

// Whoever is told of an event takes part in it.
bool IsOpenTo(const Json& row, const Player&) {
    const EventBase* event = EventHelper::GetEventBaseByEventId(row["event_id"].AsInt());
    // PreCheckedEvents is filled by the PreCheck in HasNews, so that has to run on the same day
    // before Meet does. An event that has nothing on that day, or isn't announced, tells nobody
    // anything.
    if (!event || event->PreCheckedEvents.empty() || !event->IsAnnounced()) return true;
    return IsOpen(event->EventId());
}

// A card makes one of today's boosters stronger.
bool MayUseBooster(const Json& row, const Player& player) {
    if (!IsOpen(TARO) || row["reward_type"].View() != "card") return true;
    // Every item in the list must be unlocked; a single locked one makes the row unsuitable.
    return std::ranges::all_of(Local::Goods::Parse(row["item_ids"].View()), [&](const Local::Goods& goods) {
        return player.stage >= InGameItemManager::it().GetItemUnlockStage(goods.item);
    });
}

// What runs out by itself is for now: a locked booster, or points for a story that has been told.
bool IsOfUse(std::string_view goods, const Player& player) {
    // The kinds of timed goods, each with the booster whose unlock stage decides. A kind that is
    // missing here counts as of use to everybody, except for double_points, which is judged by
    // whether the player owns all.
    constexpr std::pair<const char*, int> BOOSTERS[] = {
        {"zudavu", 3001}, {"skunk", 3002}, {"cleaner", 3003}, {"ferrow", 3004}};
    for (const Local::Goods& some : Local::Goods::Parse(goods)) {
        const auto item = Statics::Instance().item.Get(some.item);
        // Goods without an inf_type don't run out and can wait until the player has a use for
        // them.
        if (!item || item->inf_type.empty()) continue;
        if (item->inf_type == "double_points" && player.ownsAll) return false;
        for (const auto& [type, booster] : BOOSTERS)
            if (item->inf_type == type && player.stage < InGameItemManager::it().GetItemUnlockStage(booster))
                return false;
    }
    return true;
}

bool SellsWhatIsOfUse(const Json& row, const Player& player) {
    // The higher of the two limits counts: with a hurdle of 20 and a level_1 of 35, a player at
    // stage 34 doesn't meet the offer yet.
    const int stage = std::max(EventHelper::OfferEventHurdleLevel(), row["level_1"].AsInt());
    if (player.stage < stage) return true;
    const char* column = row.Has("payment_id_aos") ? "payment_id_aos" : "payment_id";
    // The column may list several payments, and one package with something useless in it spoils
    // the whole row. A payment or package that isn't found is passed over here.
    for (const std::string& id : Text::Split(row[column].View(), ',')) {
        const auto payment = Statics::Instance().payment.Get(Text::ParseInt(id).value_or(0));
        const auto package = payment ? Statics::Instance().item_package.Get(payment->item_package_id) : nullptr;
        if (package && !IsOfUse(package->item_ids, player)) return false;
    }
    return true;
}

// A summer's structure isn't that of the summer before.
bool IsNewStructure(const Json& row, const Player& player) {
    const Json reward = Json::Parse(row["final_reward_data"].View())["reward"];
    // Only a player who owns all can have the earlier structure already. A row with the
    // condition_val 8 is compared with the rows that have 7, and a row without a reward has
    // nothing to compare.
    return !player.ownsAll || !reward || std::ranges::none_of(Statics::Instance().season_offer, [&](const auto& entry) {
        return entry.value->condition_val == row["condition_val"].AsInt() - 1 &&
               Json::Parse(entry.value->final_reward_data)["reward"].View() == reward.View();
    });
}

// Points for the story of a season that has been told
bool IsPointOfUse(const Json& row, const Player& player) {
    return !player.ownsAll || row["seasonal_item"].AsInt() == 0;
}

// A feast offers no look that the player has.
bool IsNotOwned(const Json& row, const Player&) {
    // Rows without an event_id are those of the Valentine table, which belongs to a single event.
    const int id = row.Has("event_id") ? row["event_id"].AsInt() : int(VALENTINE_EVENT);
    // The cast gives null for an event that isn't a collection of looks. Without a round to show,
    // the row isn't met and passes.
    const auto feast = dynamic_cast<const EventHelper::SkinCollect*>(EventHelper::GetEventBaseByEventId(id));
    const auto round = feast && IsOpen(id) ? feast->RoundToShow() : nullptr;
    if (!round) return true;
    // Of all steps in the round only the one with this row's id can fail it, and only if it gives
    // a look that is already owned.
    return std::ranges::none_of(feast->StepsOf(*round), [&](const EventHelper::SkinCollect::Step& step) {
        const auto look = step.GetSkin();
        return step.id == row["id"].AsInt() && look && EventHelper::SkinCollect::HasSkin(*look);
    });
}

// All looks of a feast, by three clears on each of its days.
bool IsEarnedInTime(const Json& row, const Player&) {
    constexpr int CLEARS = 3 * 28;
    constexpr double POINTS_OF_A_CLEAR = 2.9;  // that its gauge makes, on average
    const std::string event = row["event_check"].AsText();
    if (event.empty()) return true;
    // The prices of all looks with the same event_check are added up, so if the sum is too high,
    // every row of that feast fails. The limit is 84 clears times 2.9 points, or 243.6: a sum of
    // 243 passes and 244 doesn't.
    int price = 0;
    for (const auto& [id, skin] : Statics::Instance().world_structure_skin_v2)
        if (skin->event_check == event) price += Text::ParseInt(skin->price).value_or(0);
    return price <= CLEARS * POINTS_OF_A_CLEAR;
}

bool KnowsWhoSpeaks(const Json& row, const Player&) {
    const char* column = row.Has("lua_script") ? "lua_script" : "script_name";
    return std::ranges::none_of(Text::Split(row[column].View(), ','), [](const std::string& name) {
        // A name with a placeholder stands for all stories that begin the same way:
        // "SUMMER_{round}" is cut to "SUMMER_" and matches "SUMMER_3". Without a brace the name
        // stays whole and must match exactly. A name that begins with the brace leaves an empty
        // start, which would match every story, so it is skipped.
        const std::string start = name.substr(0, name.find('{'));
        return !start.empty() && std::ranges::any_of(Single<Stories>().withStranger, [&](const std::string& story) {
            return start == name ? story == name : story.starts_with(start);
        });
    });
}

// Whoever rides to a world has something to look at on the way.
bool HasLoadingPicture(const Json& row, const Player& player) {
    const auto world = FindEnum<GameConfig::EWorldInfo>(row["world_id"].View());
    // A value that is no known world passes. Otherwise one picture of that world whose range of
    // stages includes the player's is enough.
    return !world || std::ranges::any_of(Statics::Instance().loading, [&](const auto& entry) {
        return entry.value->season == *world && entry.value->ContainsStage(player.stage);
    });
}

// Meet skips a row by the column named here, while rules that serve several tables choose the
// column they read by what the row has. For a new entry both must be the same column, or the rule
// judges another cell than the one that was found filled.
const Rule RULES[] = {
    {"quillon_quest.condition", HasItsSweets},
    {"permanent_event.local_push_key", IsOpenTo},
    {"permanent_event.lua_script", KnowsWhoSpeaks},
    {"event_mission.script_name", KnowsWhoSpeaks},
    {"taro_item.item_ids", MayUseBooster},
    {"brief_special_offer.payment_id_aos", SellsWhatIsOfUse},
    {"msg_special_offer.payment_id", SellsWhatIsOfUse},
    {"special_offer_hvn.payment_id", SellsWhatIsOfUse},
    {"season_offer.payment_id_aos", SellsWhatIsOfUse},
    {"season_offer.seasonal_item", IsPointOfUse},
    {"season_offer.final_reward_data", IsNewStructure},
    {"valentine.item_ids", IsNotOwned},
    {"skin_collect_reward.item_ids", IsNotOwned},
    {"world_structure_skin_v2.price", IsEarnedInTime},
    {"minimap.world_id", HasLoadingPicture},
};

// An entry here only quiets NoColumnIsForgotten. It doesn't turn off a rule, as Meet goes by RULES
// alone.
const std::set<std::string_view> SUITS_EVERYBODY = {
    // Goods that wait until the player can use them
    "advertise_reward.item_ids", "coffee_cave.reward", "daily_item_rewards.item_ids", "event_mission.item_ids",
    "events.item_ids", "hero_reward.item_ids", "item_package.item_ids", "levelup_reward.item_ids", "mission.item_ids",
    "msg_special_offer.free_item_ids", "punch_reward.item_ids", "quillon.item_ids", "quillon_quest.bonus_reward",
    "ranking_final_reward.item_ids", "ranking_stage.item_ids", "roulette_reward.item_ids", "royale_reward.item_ids",
    "season_offer.item_ids", "stage_reward.item_ids", "team.value", "tube_final_reward.item_ids", "tube_reward.items",
    "waffle_racing_reward.item_ids", "wendel_hvn.item_ids", "wendel_level_hvn.bomb",
    // What the game gives only to whom it suits
    "fail_item_offer.item_package_id", "local_push.param", "permanent_event.checker", "quillon_quest.event_id",
    "targeted_offer.condition_val_1", "targeted_offer.limit", "targeted_offer.payment_id_aos",
    // To whom or what a row belongs, and how it looks
    "character.click_script_names", "character.idle_script_names", "character.world_id",
    "diru1_tube_event.low_rank_supporter", "event_mission.event_id", "event_mission.prev", "event_mission.world_id",
    "market_price.price_set", "mission.prev", "mission.script_name", "mission.time_complete_price",
    "mission.time_target_world_structure_id", "mission.world_id", "msg_special_offer.end_lua_script",
    "msg_special_offer.start_lua_script", "payment.item_package_id", "permanent_event.event_id",
    "roulette_reward.event_id", "season_offer.payment_id_ios", "season_offer.related_event_type",
    "skin_collect_reward.event_id", "systems.value", "targeted_offer.popup_data", "world_structure.selection_group_id",
    "world_structure.world_id", "world_structure_skin_v2.event_check", "world_structure_skin_v2.mission",
    "world_structure_skin_v2.target_group_id"};

// "3:3001:2", and no time of day
bool IsGoods(const std::string& text) {
    const auto parts = Text::Split(text, ':');
    // A time such as "1:30:00" also consists of three numbers with a single digit in front. With a
    // date before it, it can be parsed as a moment and is thereby told apart; "3:3001:2" can't,
    // since no hour has 3001 minutes.
    return parts.size() == 3 && parts[0].size() == 1 && !DateTime::Parse("2027-01-01 " + text) &&
           std::ranges::all_of(parts, [](const std::string& part) { return Text::ParseInt(part).has_value(); });
}

// Texts and pictures are for all.
bool NamesContent(std::string_view column, std::string_view value) {
    if (value.starts_with('{')) return value != "{round}" && value != "{begins}" && value != "{ends}";
    // Has to come before the search for parts of names, because "subevent_id" contains "event_id".
    if (column == "id" || column == "subevent_id") return false;  // they are the row's own
    for (const char* part : {"payment_id", "package_id", "event_id", "event_type", "script_", "_script"})
        if (Text::Contains(column, part)) return !value.empty() && value != "null" && value != "NONE";
    if (Text::Contains(value, "statics.")) return true;
    const Statics& tables = Statics::Instance();
    // One piece of a list that is goods, or the name of a row or world, is enough to make the
    // whole value count.
    return std::ranges::any_of(Text::Split(value, ','), [&](const std::string& name) {
        if (IsGoods(name)) return true;
        return name.starts_with("p:") || tables.world_structure_skin_v2.Has(name) || tables.mission.Has(name) ||
               tables.event_mission.Has(name) || tables.world_structure.Has(name) ||
               FindEnum<GameConfig::EWorldInfo>(name);
    });
}

class Meetings : public CalendarDays {
protected:
    // Days with an event that is new. What comes once a year may have other rows each time.
    bool HasNews(int day) {
        bool hasNews = false;
        for (const EventBase* event : EventHelper::EventInstances()) {
            // Runs for every event, even after news has been found, because IsOpenTo later reads
            // what each of them has prepared for this day.
            event->PreCheck(true);
            const EventBase::E_EventCategory category = event->EventCategory();
            const bool isYearly = category == EventBase::E_EventCategory::SkinCollection ||
                                  category == EventBase::E_EventCategory::SeasonOffer;
            // The year is part of the key only for yearly events, so these are news again in each
            // year. The others have 0 there and are news once in the whole run. The second value
            // of emplace tells whether the pair was new.
            if (!event->PreCheckedEvents.empty())
                hasNews |= _seen.emplace(event->EventId(), isYearly ? FIRST.AddDays(day).Year() : 0).second;
        }
        return hasNews;
    }

    void Meet(const Player& player, const std::string& day) {
        // The stage must be set before LookUp, since which events are open can depend on it. The
        // doubled braces come out of Format as single ones.
        State(Text::Format(R"({{"stage_info": {{"current_stage": {0}}}}})", player.stage));
        Single<OpenEvents>().LookUp();
        for (const Rule& rule : RULES) {
            const auto parts = Text::Split(rule.column, '.');
            for (const Json row : rows.Get(parts[0]).Items()) {
                // An empty cell names nothing, so no rule is asked.
                if (row[parts[1]].View().empty() || rule.suits(row, player)) continue;
                // A row that fails for the first time gets a count of 0 here. Only that first
                // player is described; later ones just raise the count.
                auto& [count, first] = _faults[Text::Format("{0} of {1}", rule.column, row["id"].View())];
                if (count++ == 0)
                    first = Text::Format("{0}, on {1} at stage {2}{3}", row[parts[1]].View(), day, player.stage,
                                         player.ownsAll ? ", who owns all" : "");
            }
        }
    }

    std::map<std::string, std::pair<int, std::string>> _faults;  // how many players, and the first of them

private:
    std::set<std::pair<int, int>> _seen;
};

}  // namespace

TEST_F(Meetings, EachRowSuitsThePlayerWhoMeetsIt) {
    for (int day = 0; day < DAYS; ++day) {
        // The day has to be set before HasNews, which asks the events what they have on it. Days
        // without news are skipped, as going through all stages again would meet the same events.
        Go(day);
        if (!HasNews(day)) continue;
        const std::string date = FIRST.AddDays(day).ToText().substr(0, 10);
        const int beyondAll = ServerStatics::Stage::GetLastStage() + 1;
        // Become sets up the kind of player once, and Meet then moves only the stage. The stages
        // go one past the last, for whoever has finished them all.
        Become({"", 1});
        for (int stage = 1; stage <= beyondAll; ++stage) Meet({"", stage}, date);
        Become({"", 1, true});
        for (const int stage : {15, 40, beyondAll}) Meet({"", stage, true}, date);
    }
    for (const auto& [row, players] : _faults)
        ADD_FAILURE() << row << " doesn't suit " << players.first << " players: " << players.second;
}

TEST_F(Meetings, NoColumnIsForgotten) {
    std::set<std::string> forgotten;
    for (const auto& [table, served] : rows)
        for (const Json row : served.Items())
            for (const auto& [column, value] : row.Members()) {
                const std::string name = Text::Format("{0}.{1}", table, column);
                const bool hasRule =
                    std::ranges::count(RULES, name, [](const Rule& rule) { return std::string(rule.column); });
                // The exemptions are asked for the column with its table and also for the bare
                // column, so an entry without a table would hold for all tables.
                if (!hasRule && !SUITS_EVERYBODY.contains(name) && !SUITS_EVERYBODY.contains(column) &&
                    NamesContent(column, value.View()))
                    forgotten.insert(name);
            }
    for (const std::string& column : forgotten)
        ADD_FAILURE() << column << " names other content: does that suit each player who meets it?";
}
