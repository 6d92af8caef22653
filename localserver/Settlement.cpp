/*
 * Pays out rounds that are over, as letters to the caller's inbox. SettleDue drives it: it takes
 * back what was settled too early, goes through the caller's rows in open_rounds whose end has
 * passed, and lets the settlements of that event say what they give. When the time to claim is
 * over too, the row moves to settled_rounds, from where OpenForLatePoints can copy it back. Rows
 * come in through Open and OpenForEverybody and carry their own dates, so a round is settled even
 * when the schedule no longer has it.
 */
#include "localserver/Settlement.h"

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Gains.h"
#include "localserver/Inbox.h"
#include "localserver/Tables.h"

namespace Local {

// A static inside a function is made at its first use, so settlements defined in other files can
// register in whatever order those are initialized.
static std::vector<const Settlement*>& Settlements() {
    static std::vector<const Settlement*> all;  // filled before main, like Feature::All
    return all;
}
const std::vector<const Settlement*>& Settlement::All() { return Settlements(); }

Settlement::Settlement(Rounds::Rule rounds, const char* claim, const char* title, Pay pay, EWhen when)
    : rounds(rounds), claim(claim), title(title), pay(std::move(pay)), when(when) {
    // The list keeps the bare address, so a settlement has to live as long as the program and stay
    // where it is.
    Settlements().push_back(this);
}

void Settlement::Open(Call& call, const Round& round) {
    // The dates noted first stay, even if the schedule has changed them since.
    call.database.Run("INSERT OR IGNORE INTO open_rounds (user_id, event, round, begins, ends, closes) "
                      "VALUES (?, ?, ?, ?, ?, ?)",
                      {call.Caller().userId, round.event, round.number, round.begins.ToText(), round.ends.ToText(),
                       round.closes.ToText()});
}

// Goes by position: the query must give event, round, begins, ends and closes in this order. A
// date that can't be read becomes the default one.
static Round RoundFrom(const Database::Row& row) {
    const auto date = [](const std::string& text) { return DateTime::Parse(text).value_or(DateTime()); };
    return {std::stoi(row[0]), std::stoll(row[1]), date(row[2]), date(row[3]), date(row[4])};
}

std::optional<Round> Settlement::OpenRound(Call& call, int event, std::int64_t number) {
    const auto rows = call.database.Run("SELECT event, round, begins, ends, closes FROM open_rounds "
                                        "WHERE user_id = ? AND event = ? AND round = ?",
                                        {call.Caller().userId, event, number});
    return rows.empty() ? std::nullopt : std::optional(RoundFrom(rows[0]));
}

static std::string NameOf(const Round& round) {
    // The beginning tells apart two rounds that share a number. OpenAgain finds letters by this
    // text, so it must come out the same from the schedule as from open_rounds.
    return Text::Format("{0}:{1}:{2}", round.event, round.number, round.begins.ToText());
}

// A prize that comes at once can go back as a whole (OpenAgain). What late points add to it makes it final.
static void WriteLetters(Call& call, const Settlement& settlement, const Round& round) {
    const std::string& user = call.Caller().userId;
    // SettleDue comes by again until the round has closed, so `pay` has to give nothing for what
    // it has paid already, as Entrant::Settle does.
    Settlement::Gifts gifts = settlement.pay(call, round);
    // Done before the letters are counted: "letters" must be the number that is really sent, or
    // OpenAgain would take the prize for partly taken.
    std::erase_if(gifts, [](const Settlement::Gift& gift) { return gift.goods.empty(); });
    for (const Settlement::Gift& gift : gifts) {
        Json letter = Json::Object().Set("m_type", Inbox::ROUND_OVER).Set("item_ids", gift.goods);
        letter.Set("title", settlement.title).Set("msg_text", gift.text).Set("data", std::to_string(gift.place));
        // Without "race" OpenAgain no longer finds the earlier letters, so neither they nor the
        // place are taken back.
        if (gift.isForLatePoints)
            call.database.Run("UPDATE messages SET json = json_remove(json, '$.race') "
                              "WHERE receiver = ? AND json_extract(json, '$.race') = ?",
                              {user, NameOf(round)});
        else if (gift.place > 0) letter.Set("race", NameOf(round)).Set("letters", int(gifts.size()));
        Inbox::Send(call, user, letter, call.Milliseconds());
        Gains::NoteLetter(call, settlement.claim, gift.isForLatePoints);
    }
}

// A clock that was ahead has closed rounds that still run. A place in one isn't final, unless some of its prize was
// taken.
static void OpenAgain(Call& call) {
    const std::string user = call.Caller().userId;
    for (const Settlement* settlement : Settlements())
        for (const Round& round : Rounds::Of(call, settlement->rounds)) {
            if (!round.IsRunning(call.now)) continue;
            // Close may have removed the row, and without it the round wouldn't be settled at its
            // true end.
            Settlement::Open(call, round);
            const auto letters = call.database.Run("SELECT IFNULL(json_extract(json, '$.letters'), 1) FROM messages "
                                                   "WHERE receiver = ? AND json_extract(json, '$.race') = ?",
                                                   {user, NameOf(round)});
            // Each letter says how many came with it. If 2 were sent and 1 is left, the player has
            // taken something, and all stays as it is.
            if (letters.empty() || std::stoul(letters[0][0]) != letters.size()) continue;
            call.database.Run("DELETE FROM messages WHERE receiver = ? AND json_extract(json, '$.race') = ?",
                              {user, NameOf(round)});
            // Goes together with the deletion: with the place at 0 the prize is owed again, and
            // the next settlement pays it in full. The points stay.
            call.database.Run("UPDATE scores SET place = 0 WHERE user_id = ? AND event = ? AND round = ?",
                              {user, round.event, round.number});
        }
}

static void Close(Call& call, const Round& round) {
    const std::initializer_list<Database::Value> key{call.Caller().userId, round.event, round.number};
    // Copies before it deletes, since the copy is read from open_rounds. A round that closes again
    // replaces its older row.
    call.database.Run("INSERT OR REPLACE INTO settled_rounds SELECT user_id, event, round, begins, ends, closes "
                      "FROM open_rounds WHERE user_id = ? AND event = ? AND round = ?",
                      key);
    call.database.Run("DELETE FROM open_rounds WHERE user_id = ? AND event = ? AND round = ?", key);
}

void Settlement::SettleDue(Call& call) {
    // Comes first, so that prizes paid too early are gone before anything new is paid.
    OpenAgain(call);
    const std::string user = call.Caller().userId, now = call.now.ToText();
    for (const auto& row : call.database.Run("SELECT event, round, begins, ends, closes FROM open_rounds "
                                             "WHERE user_id = ? AND ends < ? ORDER BY closes, event",
                                             {user, now})) {
        const Round round = RoundFrom(row);
        // With 72 hours to claim, a round that ended on Monday at noon is closed after Thursday
        // noon. Until then only settlements that don't wait for their popup pay, on every pass, so
        // points that arrive in between still count.
        const bool isClosed = round.closes < call.now;
        for (const Settlement* settlement : Settlements()) {
            if (settlement->rounds.event != round.event || (settlement->when == AFTER_ITS_POPUP && !isClosed)) continue;
            WriteLetters(call, *settlement, round);
        }
        // Last, once each settlement of the event has had its turn; those that wait for the popup
        // pay in this same pass.
        if (isClosed) Close(call, round);
    }
}

// While the schedule has it, also for whoever has played all of it without a network, and when it runs again since the
// clock was ahead. A number may come again, and then it means the present round.
void Settlement::OpenForLatePoints(Call& call, const Rounds::Rule& rule) {
    // Has to run before an Entrant is made for the call, which looks for its round only then. A
    // round copied back from settled_rounds keeps its old dates, so the next SettleDue settles it
    // and closes it again.
    if (const auto round = Rounds::MeantBy(call, rule)) return Open(call, *round);
    for (const char* name : {"race_id", "season"})
        if (call.Has(name))
            call.database.Run("INSERT OR IGNORE INTO open_rounds SELECT user_id, event, round, begins, ends, closes "
                              "FROM settled_rounds WHERE user_id = ? AND event = ? AND round = ?",
                              {call.Caller().userId, rule.event, call.Number(name)});
}

// Whoever has joined a round with an older program isn't noted yet. What had closed by then stays closed.
static void OpenForEverybody(Call& call) {
    // One statement for each round notes it for all players with a device; rows that are there
    // already keep their dates.
    for (const Settlement* settlement : Settlements())
        for (const Round& round : Rounds::Of(call, settlement->rounds))
            if (round.IsRunning(call.now) || round.IsClaimable(call.now))
                call.database.Run(
                    "INSERT OR IGNORE INTO open_rounds (user_id, event, round, begins, ends, closes) "
                    "SELECT user_id, ?, ?, ?, ?, ? FROM players WHERE device != ''",
                    {round.event, round.number, round.begins.ToText(), round.ends.ToText(), round.closes.ToText()});
}

// Both tables need the same columns in the same order, because rows are copied between them
// without naming the target's columns.
static const Feature SETTLEMENTS{{},
                                 R"(
    CREATE TABLE IF NOT EXISTS open_rounds (
        user_id TEXT NOT NULL, event INTEGER NOT NULL, round INTEGER NOT NULL, begins TEXT NOT NULL,
        ends TEXT NOT NULL, closes TEXT NOT NULL, PRIMARY KEY (user_id, event, round));
    CREATE TABLE IF NOT EXISTS settled_rounds (
        user_id TEXT NOT NULL, event INTEGER NOT NULL, round INTEGER NOT NULL, begins TEXT NOT NULL,
        ends TEXT NOT NULL, closes TEXT NOT NULL, PRIMARY KEY (user_id, event, round));
)",
                                 {.begin = OpenForEverybody, .ofPlayers = {"open_rounds", "settled_rounds"}}};

}  // namespace Local
