/*
 * Lets Lua scripts and the server's conditions ask about the game through named functions. Static
 * ScriptQuery objects enter name and function in one table, which RegisterAll copies into a script
 * and Find searches directly. Holds runs one condition in a fresh, limited script and turns the
 * outcome into yes or no. The second half enters the queries that are answered from the tables and
 * from ServerModel.
 */
#include "data/model/ScriptQuery.h"

#include <map>
#include <set>
#include <stdexcept>

#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/Character.h"
#include "data/model/records/world/EvMissionStat.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/Statics.h"
#include "data/statics/events/Events.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"

static std::map<std::string_view, ScriptQuery::Answer>& Queries() {
    // Built on first use, since static objects in other source files may enter their queries
    // before this file's are initialized.
    static std::map<std::string_view, ScriptQuery::Answer> queries;
    return queries;
}

// Only a view of the name is kept, so pass a literal. A second query under a name already taken is
// ignored.
ScriptQuery::ScriptQuery(std::string_view name, Answer answer) { Queries().emplace(name, answer); }

void ScriptQuery::RegisterAll(Script& script) {
    // The entry "StageId" becomes statics.StageId in the script.
    for (const auto& [name, answer] : Queries()) script.Register("statics." + std::string(name), answer);
}

ScriptQuery::Answer ScriptQuery::Find(std::string_view name) {
    const auto query = Queries().find(name);
    return query == Queries().end() ? nullptr : query->second;
}

namespace {

struct Conditions {
    // They hold for one condition, as each gets a script of its own. The instruction limit is what
    // ends an endless loop.
    static constexpr Script::Limits LIMITS{.instructions = 100'000, .memory = 4u << 20};

    // The methods of texts go too: matching a pattern can take hours within one instruction.
    static constexpr const char* PREAMBLE = "getmetatable('').__index = nil; local _ENV = {statics = statics}; return ";

    std::set<std::string> running;  // a condition may ask whether an event runs, and so come back to itself
    // Conditions are asked again and again; without this each failing one would fill the log.
    std::set<std::string> reported;
};

}  // namespace

bool ScriptQuery::Holds(std::string_view condition) {
    Conditions& conditions = Single<Conditions>();
    const std::string expression(condition);
    // The insertion fails when the same text is already being worked out further up the call
    // stack. Saying no there ends a circle that would otherwise go on until the stack is full.
    if (!conditions.running.insert(expression).second) return false;
    Script script(Conditions::LIMITS);
    RegisterAll(script);
    // The preamble ends in "return ", so the text must be an expression; a statement such as "x =
    // 1" is a syntax error and counts as false.
    const ScriptAnswer answer = script.Run(Conditions::PREAMBLE + expression, "condition");
    // Must come before the returns below, or the condition would count as running from now on and
    // never hold again.
    conditions.running.erase(expression);

    if (!answer.ok) {
        if (conditions.reported.insert(expression).second)
            Log::Warning(Text::Format("The condition \"{0}\" counts as false: {1}", expression, answer.error));
        return false;
    }
    const ScriptValue& value = answer.Value();
    // In Lua 0 is true, but here it is not: 0 gives no, while 2 or -1 gives yes.
    if (value.Kind() == ScriptValue::EKind::NUMBER) return value.Number() != 0;
    // Texts, tables and nil don't hold, although Lua takes the first two for true.
    return value.Kind() == ScriptValue::EKind::FLAG && value.Flag();
}

// The queries that the tables and the player's state can answer; the map's are in world/script/ScriptMapQueries.cpp.
namespace {

using Arguments = const ScriptArguments&;

// A missing argument becomes an empty value, so that the queries needn't check the count.
ScriptValue Asked(Arguments arguments) { return arguments.empty() ? ScriptValue() : arguments[0]; }

// A mission of the town, wherever the player is.
ScriptValue CheckCompleteStory(Arguments mission) {
    return ServerDatas::MissionStat::CheckMissionClearState(Asked(mission).Text());
}

ScriptValue CheckCompleteMission(Arguments mission) {
    if (!GameConfig::IsEventWorld()) return CheckCompleteStory(mission);
    const auto state = ServerModel::Instance().ev_mission_stat_set.Get(Asked(mission).Text());
    // A mission without an entry isn't complete.
    return state && state->isClear();
}

ScriptValue CheckSelectedSkin(Arguments skin) {
    // The skin may belong to any group, so all are searched; a group with no skin in use never
    // matches.
    for (const auto& [group, skins] : ServerModel::Instance().structure_skins_set)
        if (skins->usingSkinId() == Asked(skin).Text()) return true;
    return false;
}

ScriptValue GetCurrentSkinName(Arguments group) {
    const auto skins = ServerModel::Instance().structure_skins_set.Get(Asked(group).Text());
    // An unknown group and a group without a skin both give "".
    return skins ? skins->usingSkinId().value_or("") : "";
}

ScriptValue GetCharacterPosById(Arguments id) {
    const auto character = ServerModel::Instance().character_set.Get(Asked(id).Text());
    // An unknown id gives the default Vector2, so a script always gets a table with x and y.
    const Vector2 cell = character ? character->Index() : Vector2();
    return ScriptValue::Table({{"x", cell.x}, {"y", cell.y}});
}

ScriptValue CheckPermanentEvent(Arguments name) {
    const auto event = FindEnum<PermanentEventExtension::EEventId>(Asked(name).Text());
    // A misspelt name is an error rather than a no, so that it isn't taken for an event that is
    // off.
    if (!event) throw std::runtime_error("there is no event " + Asked(name).Text());
    return !PermanentEventExtension::GetEnableListForUI(Statics::Instance().permanent_event, *event).empty();
}

ScriptValue CheckEventsEnabled(Arguments condition) {
    return !ServerStatics::Events::GetEnabledEventList(Numbers::ToInt(Asked(condition).Number()), true).empty();
}

ScriptValue GetStageId(Arguments) { return ServerModel::Instance().currentStage(); }
ScriptValue GetClientVersion(Arguments) { return QORCommon::ChangeVersionToFloat(QorBuildSettings::CLIENT_VERSION()); }

// Building the array is what enters the queries; nothing reads it afterwards.
const ScriptQuery STATE_QUERIES[] = {
    {"EpisodeId", [](Arguments) -> ScriptValue { return ServerModel::Instance().currentEpisode(); }},
    {"StageId", GetStageId},
    {"TotalStageId", GetStageId},
    {"SkinEventHurdleLevel", [](Arguments) -> ScriptValue { return SKIN_EVENT_HURDLE_LEVEL(); }},
    {"OS", [](Arguments) -> ScriptValue { return QORCommon::osKey; }},
    {"ClientVersion", GetClientVersion},
    ScriptQuery::Named<CheckCompleteMission>(),
    ScriptQuery::Named<CheckCompleteStory>(),
    ScriptQuery::Named<CheckSelectedSkin>(),
    ScriptQuery::Named<GetCurrentSkinName>(),
    ScriptQuery::Named<GetCharacterPosById>(),
    {"IsFerrowAdventure", [](Arguments) -> ScriptValue { return false; }},
    ScriptQuery::Named<CheckPermanentEvent>(),
    ScriptQuery::Named<CheckEventsEnabled>(),
};

}  // namespace
