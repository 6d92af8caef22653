/*
 * Moves points out of an event's progress and backup values into batches, and keeps account of
 * them until an answer comes. Add hangs a note on a call that says what it takes along. Send
 * separates notes from calls, lowers the values by the notes and hands both to BATCHES, whose
 * handlers give the amounts back or count a cleared level. Calls for the team and the cleared
 * level wait in flags of their own and go the same way.
 */
#include "events/shared/StagePoints.h"

#include <algorithm>
#include <vector>

#include "core/ExtensionMethod.h"
#include "data/AskEvents.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Ranking.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/shared/SelfSettlingEvent.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"

namespace StagePoints {

static constexpr const char* CARRIES = "carries";  // of an entry of the batch, until it is sent
static constexpr const char* CALL = "call";        // in the note, when the call carries nothing and just counts once

static constexpr const char* FOR = "for_team";

// The team's key is left out when there is no such call, because Send tests for its presence and
// not for its text.
static Json ToNote(const Portion& portion) {
    Json note = Json::Object().Set("event", portion.event).Set("round", portion.round);
    note.Set("progress", portion.progress).Set("backup", portion.backup).Set("level", portion.level);
    return portion.forTeam.empty() ? note : note.Set(FOR, portion.forTeam);
}

static Portion FromNote(const Json& note) {
    return {note["event"].AsInt(),  note["round"].AsInt(),  note["progress"].AsInt(),
            note["backup"].AsInt(), note["level"].AsText(), note[FOR].AsText()};
}

using UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP;

// Changes the flag only while it still holds the expected text. So taking an older level doesn't
// wipe a newer one, and giving one back doesn't overwrite what was won meanwhile. For a portion
// without a level both texts are equal and nothing happens.
static void MoveLevel(const std::string& from, const std::string& to) {
    if (from != to && HIGH_LEVEL_STAGE_CLEAR_BACKUP.Get() == from) HIGH_LEVEL_STAGE_CLEAR_BACKUP.Set(to);
}

static constexpr PlayerFlag<std::string> FOR_TEAM{"POINTS_FOR_TEAM", ETogether::BAR_LIST};  // calls, each as JSON

static std::vector<std::string> WaitingForTeam() {
    auto calls = Text::Split(FOR_TEAM.Get(), '|');
    std::erase(calls, "");
    return calls;
}

static void KeepForTeam(const std::string& call) {
    auto waiting = WaitingForTeam();
    waiting.push_back(call);
    FOR_TEAM.Set(Text::Join(waiting, "|"));
}

// Removes one entry at most, so that of two calls with the same text the second goes on waiting.
static void TakeForTeam(const std::string& call) {
    auto waiting = WaitingForTeam();
    if (const auto taken = std::ranges::find(waiting, call); taken != waiting.end()) waiting.erase(taken);
    FOR_TEAM.Set(Text::Join(waiting, "|"));
}

void EarnForTeam(const ServerDatas::Batch& call) { KeepForTeam(Json(call).WriteCompact()); }

// The kept text itself goes into the portion, since TakeForTeam finds the entry by comparing it.
// Adding leaves the flag as it is; only Send empties it of these calls.
void AddForTeam(Json& calls) {
    for (const std::string& text : WaitingForTeam()) {
        const Json call = Json::Parse(text);
        Add(calls, {call["api"].AsText(), call["args"]}, {.forTeam = text});
    }
}

// Lowers the values by what the note says instead of clearing them: with 10 waiting and 4 in the
// note, 6 remain for a later batch. Level and team call come before the lookup of the event, as
// they need none.
static void Take(const Portion& portion) {
    MoveLevel(portion.level, "");
    if (!portion.forTeam.empty()) TakeForTeam(portion.forTeam);
    EventHelper::EventBase* event = EventHelper::GetEventBaseByEventId(portion.event);
    if (!event) return;
    const int round = portion.round;
    if (portion.progress != 0) event->SetProgressData(round, event->GetProgressData(round) - portion.progress, false);
    if (portion.backup != 0) event->SetBackupData(round, event->GetBackupData(round) - portion.backup);
}

// A round before the last one has closed, and its values have made way.
static bool HasClosed(const Portion& portion) {
    // With round 7 running and 6 the last that ended, 5 has closed, while 6 and 7 can still take
    // points back. A row with time left keeps its round open, even if another row of the same
    // number is over.
    const auto last = EventHelper::SelfSettlingEvent::LastRoundOf(portion.event);
    return (!last || last->subevent_id != portion.round) &&
           std::ranges::none_of(Statics::Instance().permanent_event, [&](const auto& row) {
               return row.value->event_id == portion.event && row.value->subevent_id == portion.round &&
                      row.value->GetLeftTime() >= TimeSpan();
           });
}

// The reverse of Take, except that points of a closed round are dropped. The level and the team's
// call return in any case, because they stand before that test.
static void GiveBack(const Portion& portion) {
    MoveLevel("", portion.level);
    if (!portion.forTeam.empty()) KeepForTeam(portion.forTeam);
    EventHelper::EventBase* event = EventHelper::GetEventBaseByEventId(portion.event);
    if (!event || HasClosed(portion)) return;
    const int round = portion.round;
    if (portion.progress != 0) event->SetProgressData(round, event->GetProgressData(round) + portion.progress, false);
    if (portion.backup != 0) event->SetBackupData(round, event->GetBackupData(round) + portion.backup);
}

void AddLate(const std::string& flag, int round, int points) {
    for (const EventHelper::EventBase* event : EventHelper::EventInstances()) {
        Portion late{.event = event->EventId(), .round = round};
        // Negative points take away no more than is there: with 5 waiting, -8 becomes -5 and
        // leaves 0. An event whose keys don't match the flag gets an empty portion, which changes
        // nothing.
        if (flag == event->PermanentKey()) late.progress = std::max(points, -event->GetProgressData(round));
        if (flag == event->BackupKey()) late.backup = std::max(points, -event->GetBackupData(round));
        GiveBack(late);
    }
}

static const HookAnswer LATE_POINTS(AskEvents::AddLatePoints, AddLate);

static void GiveBackAll(const Json& portions) {
    for (const Json portion : portions.Items()) GiveBack(FromNote(portion));
}

// Otherwise whoever goes on while the server fails at a level would win it once more, for nothing.
static void CountLevel(const std::string& level) {
    // The level's text is season, points and number: "12_300_7" is season 12, 300 points, level 7.
    // Counting it sets the stage to 8 and adds 300 to the points.
    const auto part = [&](int i) {
        return ExtensionMethod::IntValue(ExtensionMethod::PartOf(level, i, '_').value_or(""));
    };
    const int season = part(0), points = part(1), number = part(2);
    const auto running = EventHelper::RoundsOf(PermanentEventExtension::HIGH_LEVEL, true);
    auto& known = ServerModel::Instance().ranking;
    // A record without a season doesn't count as another season's, and is filled in below.
    const bool isOther = known && !known->season.empty() && ExtensionMethod::IntValue(known->season) != season;
    if (running.empty() || running.front()->subevent_id != season || isOther) return;
    if (number < ServerDatas::Ranking::GetMyLevel()) return;  // the server has it
    // Changes a copy and then puts it in place, so whoever still holds the former record doesn't
    // see it change under them.
    const auto mine = known ? std::make_shared<ServerDatas::Ranking>(*known) : std::make_shared<ServerDatas::Ranking>();
    mine->season = Text::From(season);
    mine->stage = Text::From(number + 1);
    mine->point = Text::From(ExtensionMethod::IntValue(mine->point) + points);
    known = mine;
}

// Each handler works on the notes that Send passed along, so they must hold all that is needed to
// undo or repeat a call.
static const KeptCalls BATCHES(
    "events/points",
    [](const Json& portions, bool isCarriedOut) {
        if (!isCarriedOut) GiveBackAll(portions);
    },
    [](const Json& portions) {
        // Amounts go back to their values and wait there for a new call. A call that carries none
        // waits nowhere, so it is taken whole from its note and sent again.
        GiveBackAll(portions);
        Json others = Json::Array();
        // The empty note makes Send track the call anew; without it the repeated call would go out
        // as a plain one and be lost to these handlers.
        for (const Json portion : portions.Items())
            if (portion.Has(CALL)) others.Add(portion[CALL].Set(CARRIES, Json::Object()));
        if (others.Count() > 0) Send({}, others);
    },
    [](const Json& portions, const Json& answer) {
        if (!answer.Has("ranking")) return;
        for (const Json portion : portions.Items())
            if (const std::string level = FromNote(portion).level; !level.empty()) CountLevel(level);
    });

// Some calls of the races name none. When they come late, they would count for the next one.
static void NameRound(Json arguments, int round) {
    // Round 0 means that the portion belongs to none, and a call that names its race or season
    // keeps what it has.
    if (round > 0 && !arguments.Has("race_id") && !arguments.Has("season")) arguments.Set("race_id", Text::From(round));
}

void Add(Json& calls, const ServerDatas::Batch& call, const Portion& portion) {
    const Json entry = call.PublishToJsonClass().Set(CARRIES, ToNote(portion));
    NameRound(entry["args"], portion.round);
    calls.Add(entry);
}

static const HookAnswer LEVEL_OF_RANKING(AskEvents::AddLevelOfRanking, [](Json& calls, const ServerDatas::Batch& call,
                                                                          int season, const std::string& level) {
    Add(calls, call, {.event = PermanentEventExtension::HIGH_LEVEL, .round = season, .level = level});
});

bool AreIn(const Json& calls) {
    for (const Json call : calls.Items())
        if (call.Has(CARRIES)) return true;
    return false;
}

// Copies only args and api into the batch, so the notes stay on the device. Calls without a note
// travel along untracked, and if there is no note at all, the batch goes out plainly.
void Send(ServerCallback onTried, const Json& calls) {
    Json batch = Json::Array(), portions = Json::Array();
    for (const Json call : calls.Items()) {
        const Json sent = Json::Object().Set("args", call["args"]).Set("api", call["api"]);
        batch.Add(sent);
        if (!call.Has(CARRIES)) continue;
        Json portion = call[CARRIES];
        // Neither an event nor a team call stands behind this note, so it must hold the call
        // itself to be repeatable.
        if (portion["event"].AsInt() == 0 && !portion.Has(FOR)) portion.Set(CALL, sent);
        portions.Add(portion);
    }
    if (portions.Count() == 0) return Server::Instance().batch(std::move(onTried), batch);

    const OfflineValidationDataManager::OneChange change(false);
    // The values are lowered before the batch is handed over, so that whatever gives points back
    // finds them already taken. Both steps belong in the scope of the change above.
    for (const Json portion : portions.Items()) Take(FromNote(portion));
    BATCHES.Send(portions, batch, std::move(onTried));
}

// Adds up the notes of all unanswered batches: two with 3 and 4 progress give 7. Take has already
// removed these from the event's values, so they aren't counted there as well.
Portion OnTheirWay(int event, int round) {
    Portion sum{.event = event, .round = round};
    for (const Json& portions : BATCHES.Unanswered())
        for (const Json note : portions.Items()) {
            const Portion portion = FromNote(note);
            if (portion.event != event || portion.round != round) continue;
            sum.progress += portion.progress;
            sum.backup += portion.backup;
            if (!portion.level.empty()) sum.level = portion.level;
        }
    return sum;
}

}  // namespace StagePoints
