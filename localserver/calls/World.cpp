// The worlds: missions, structures, characters, skins and the area that the player has reached.
//
// Records of all worlds share their collections. Those of an event world are stored as the game uploads them, under
// "EV_summer_19_ID" (missions: "EV_734_ID"), and are sent back under their plain id.

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Feature.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

struct Things {
    const char* collection;
    const char* table;          // whose rows name the world of a record that doesn't
    const char* eventArgument;  // names the event world
};

constexpr Things MISSIONS{"mission_stat_set", "mission", ""};
constexpr Things EVENT_MISSIONS{"ev_mission_stat_set", "", "event_id"};
constexpr Things STRUCTURES{"structure_stat_set", "world_structure", "world_id"};
constexpr Things CHARACTERS{"character_set", "character", "world_id"};

constexpr std::string_view EVENT_PREFIX = "EV_";

// The stored keys of the records that a call means, by the ids that the game knows them by.
using Selection = OrderedMap<std::string, std::string>;
using Selector = Selection (*)(Call&, const Things&, const Json& records);

// What no table and no record gives a world belongs to all.
Selection OfSeason(Call& call, const Things& things, const Json& records) {
    const std::string wanted = call.Has("season_num") ? "world_" + std::to_string(call.Number("season_num")) : "";
    OrderedMap<std::string, std::string> worlds;
    for (const Json row : call.tables.Rows(things.table).Items())
        worlds.Set(row["id"].View(), row["world_id"].AsText());

    Selection selection;
    for (const auto& [key, record] : records.Members()) {
        const std::string world = record["world_id"].View().empty() ? worlds.Get(key) : record["world_id"].AsText();
        if (!key.starts_with(EVENT_PREFIX) && (wanted.empty() || world.empty() || world == wanted))
            selection.Set(key, std::string(key));
    }
    return selection;
}

Selection OfEventWorld(Call& call, const Things& things, const Json& records) {
    const std::string prefix = std::string(EVENT_PREFIX) + call.Text(things.eventArgument) + "_";
    Selection selection;
    for (const auto& [key, record] : records.Members())
        if (key.starts_with(prefix)) selection.Set(key.substr(prefix.size()), std::string(key));
    return selection;
}

Selection OfAnyEvent(Call& call, const Things& things, const Json& records) {
    if (call.Has(things.eventArgument)) return OfEventWorld(call, things, records);
    Selection selection;
    for (const auto& [key, record] : records.Members())
        selection.Set(key.starts_with(EVENT_PREFIX) ? key.substr(key.find('_', EVENT_PREFIX.size()) + 1) : key,
                      std::string(key));
    return selection;
}

Selection OnlyThese(const std::vector<std::string>& ids, Selection selection) {
    if (!ids.empty())
        selection.RemoveIf([&](const std::string& id, const std::string&) { return std::ranges::count(ids, id) == 0; });
    return selection;
}

auto Send(Things things, Selector select) {
    return [=](Call& call) {
        const Json records = call.Caller().Collection(things.collection);
        Json sent = Json::Object();
        for (const auto& [id, key] : OnlyThese(call.List("ids"), select(call, things, records)))
            sent.Set(id, records[key]);
        call.Answer(things.collection, sent);
    };
}

auto Reset(Things things, Selector select) {
    return [=](Call& call) {
        if (select == OfSeason) call.Number("season_num");  // without it, all worlds would go
        const Json records = call.Caller().Collection(things.collection);
        for (const auto& [id, key] : OnlyThese(call.List("id"), select(call, things, records)))
            call.Caller().Remove(things.collection, key);
    };
}

// For rebuilding a world as it was before some mission: nothing is paid and nothing granted.
void MarkCleared(Call& call, const Things& things, const std::string& event) {
    for (const std::string& id : call.List("ids")) {
        const std::string key = event.empty() ? id : std::string(EVENT_PREFIX) + event + "_" + id;
        Json record = call.Caller().Record(things.collection, key);
        record.Set("id", id).Set("clear", 1).Set("tm", call.Milliseconds());
        if (!event.empty()) record.Set("event_id", event);
        call.Caller().Write(things.collection, key, record);
        call.Answer(things.collection, Json::Object().Set(id, record));
    }
}

void ClearMissionsForTest(Call& call) { MarkCleared(call, MISSIONS, ""); }

void ClearEventMissionsForTest(Call& call) {
    if (!call.Flag("test")) throw Refusal{Refusal::BAD_ARGUMENT, "missions that were played come with the offline log"};
    MarkCleared(call, EVENT_MISSIONS, std::to_string(call.Number("event_id")));
}

void SendSkins(Call& call) {
    if (!call.Has("group_id")) return call.AnswerWith("structure_skins_set");
    const Json group = call.Caller().Record("structure_skins_set", call.Text("group_id"));
    call.Answer("structure_skins_set", group ? Json::Object().Set(call.Text("group_id"), group) : Json::Object());
}

void MoveToArea(Call& call, std::int64_t world, std::int64_t area) {
    call.Put("episode_hvn_set", std::to_string(world), Json::Object().Set("id", world).Set("area", area));
}

void SetArea(Call& call) { MoveToArea(call, call.Number("world_id"), call.Number("area")); }

// The map repeats this call until its own world's area has moved.
void SetAreaOfCurrentWorld(Call& call) {
    const int world = call.Caller().Record("user_flag_set", "CURRENT_SEASON")["value"].AsInt();
    MoveToArea(call, std::max(world, 1), call.Number("episode"));
    call.Put("stage_info", call.Caller().Collection("stage_info").Set("current_episode", call.Number("episode")));
}

const Feature WORLD{{
    {"mission", Send(MISSIONS, OfSeason)},
    {"mission/reset", Reset(MISSIONS, OfSeason)},
    {"mission/test/clear", ClearMissionsForTest},
    {"structure", Send(STRUCTURES, OfSeason)},
    {"structure/reset", Reset(STRUCTURES, OfSeason)},
    {"character", Send(CHARACTERS, OfSeason)},
    {"character/reset", Reset(CHARACTERS, OfSeason)},
    {"eventworld/mission", Send(EVENT_MISSIONS, OfAnyEvent)},
    {"eventworld/missionreset", Reset(EVENT_MISSIONS, OfEventWorld)},
    {"eventworld/missionclear", ClearEventMissionsForTest},
    {"eventworld/structure", Send(STRUCTURES, OfEventWorld)},
    {"eventworld/structurereset", Reset(STRUCTURES, OfEventWorld)},
    {"eventworld/character", Send(CHARACTERS, OfEventWorld)},
    {"eventworld/characterreset", Reset(CHARACTERS, OfEventWorld)},
    {"skin", SendSkins},
    {"wepisode", Read("episode_hvn_set")},
    {"wepisode/set", SetArea},
    {"stage/episode/set", SetAreaOfCurrentWorld},
}};

}  // namespace

}  // namespace Local
