/*
 * Compares the rows of the game's tables as they are written with what Statics holds after reading
 * them, and turns what doesn't match into sentences. The constructor of RowReading does the whole
 * work: it reads the rows into Statics, writes those back as JSON, then goes through columns,
 * values, the names in them and conditions, while a recorder gathers what is logged. The helpers
 * that look names up in Statics need the tables to be read before they are asked. One test expects
 * no fault in the real tables; the other hands in rows with mistakes and looks for a sentence
 * about each.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <regex>
#include <set>

#include "Headless.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ScriptQuery.h"
#include "data/statics/Item.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/shop/ItemPackage.h"
#include "data/statics/shop/Payment.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "data/statics/world/WorldStructure.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "device/push/PushNotificationController.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "localserver/Downloads.h"
#include "localserver/Goods.h"
#include "localserver/Tables.h"

// The game passes over columns that it doesn't know and values that it can't read, since its server may be newer. The
// rows of content/tables get a stricter reading here: an event with a misspelt column would be always on, never on, or
// pay nothing, and say so nowhere.
namespace {

// What the values of a column name. A column is written "column", or "table.column" where others of its name differ;
// "popup_data.title" is a member of JSON. Several names have commas between.
struct Reference {
    // Ends the sentence of a fault, as in "99999" is no payment.
    const char* kind;
    // Gets one name at a time, since CheckNames has split the value at its commas before.
    bool (*exists)(std::string_view name);
    std::set<std::string_view> columns;
};

// Asked about a whole value and not about the single names in a list, so CheckNames leaves a
// column with "NONE" alone.
bool IsEmpty(std::string_view text) {
    return text.empty() || Text::EqualsIgnoringCase(text, "null") || Text::EqualsIgnoringCase(text, "none");
}

// Goods are written as type, item and count: "3:3001:5" is five of item 3001. Parse throws for
// text that it can't read, such as "1:50", and the handler around the whole function turns that
// into a no, so that one bad value doesn't end the reading.
bool AreGoods(std::string_view text) try {
    const auto goods = Local::Goods::Parse(text);
    // Only goods of the type ITEM have a row to look up; the others pass as soon as they can be
    // parsed.
    return std::ranges::all_of(goods, [](const Local::Goods& some) {
        return some.type != Local::Goods::ITEM || Statics::Instance().item.Has(some.item);
    });
} catch (const std::runtime_error&) {
    return false;
}

bool IsNumber(std::string_view text) { return Text::ParseInt(text).has_value(); }
bool IsSkin(std::string_view id) { return Statics::Instance().world_structure_skin_v2.Has(id); }
// An id that isn't a number is looked up as -1, so it passes only if the table had a row -1.
bool IsPackage(std::string_view id) { return Statics::Instance().item_package.Has(Text::ParseInt(id).value_or(-1)); }
bool IsText(std::string_view key) { return ServerStatics::LocaleUrl::s_locale.Has(key); }

bool IsPayment(std::string_view id) {  // 0 and less stand for none, and what follows a "/" doesn't count
    // Text that is no number becomes INT32_MAX and not 0, because 0 would pass as "none" in the
    // next line.
    const int number = Text::ParseInt(Text::Split(id, '/').front()).value_or(INT32_MAX);
    return number <= 0 || Statics::Instance().payment.Has(number);
}

bool IsMission(std::string_view id) {
    // "EVENT_FINAL" is accepted without a row in either table of missions.
    return id == "EVENT_FINAL" || Statics::Instance().mission.Has(id) || Statics::Instance().event_mission.Has(id);
}

bool IsSkinGroup(std::string_view id) {
    // Groups have no table of their own; one exists if at least one world structure names it as
    // its selection_group_id.
    return std::ranges::any_of(Statics::Instance().world_structure,
                               [&](const auto& entry) { return entry.value->selection_group_id == id; });
}

bool IsScript(std::string_view name) {  // "christmas_final_{0}" is one of several; events may leave a place empty
    // Without a "{", find gives npos and start is the whole name. "christmas_final_{0}" leaves
    // "christmas_final_".
    const std::string start(name.substr(0, name.find('{')));
    // This also lets a name pass that begins with its placeholder, since nothing is left to
    // compare.
    if (start.empty()) return true;
    for (const auto& file : std::filesystem::recursive_directory_iterator(Files::ContentFolder())) {
        const std::string script = file.path().stem();
        if (file.path().extension() != ".lua") continue;
        // A whole name has to match the file's name without its extension; a name with a
        // placeholder needs just one script that begins with the same text.
        if (start == name ? script == name : script.starts_with(start)) return true;
    }
    return false;
}

const Reference REFERENCES[] = {
    {"goods", AreGoods, {"item_ids", "free_item_ids", "bonus_reward", "time_complete_price", "bomb"}},
    {"goods or price",
     [](std::string_view text) { return IsNumber(text) || AreGoods(text); },
     {"world_structure_skin_v2.price", "coffee_cave.reward"}},
    {"goods, skin or mission",
     [](std::string_view text) { return IsSkin(text) || IsMission(text) || AreGoods(text); },
     {"skin_collect_reward.item_ids", "valentine.item_ids"}},
    {"goods", [](std::string_view text) { return text == "event_gifts" || AreGoods(text); }, {"events.item_ids"}},
    {"item package", IsPackage, {"item_package_id", "quillon.item_ids"}},
    {"payment", IsPayment, {"payment_id", "payment_id_aos", "payment_id_ios"}},
    {"mission", IsMission, {"prev", "world_structure_skin_v2.mission"}},
    {"group of skins", IsSkinGroup, {"target_group_id"}},
    {"script",
     IsScript,
     {"script_name", "idle_script_names", "click_script_names", "lua_script", "start_lua_script", "end_lua_script",
      "final_reward_data.lua"}},
    {"text",
     IsText,
     {"title",
      "desc",
      "msg",
      "btn",
      "letter",
      "btn_sub",
      "button_text",
      "description",
      "title_id",
      "aos_msg_id",
      "ios_msg_id",
      "message_aos",
      "message_ios",
      "title_key",
      "item_names",
      "fortune_message",
      "group_locale",
      "message_locale",
      "job1",
      "job2",
      "job3",
      "notice.content",
      "character.name",
      "item.name",
      "item_package.name",
      "mission.name",
      "payment.name",
      "world_structure_skin_v2.name",
      "popup_data.title",
      "events.msg_name",
      "error_msgs.msg"}},
};

// Gives null for a column whose values name nothing. The pointer leads into REFERENCES, which
// lives as long as the program.
const Reference* ReferenceOf(std::string_view table, std::string_view column) {
    const std::string full = std::string(table) + "." + std::string(column);
    // The name with its table has to be tried on all references before the bare one. With the
    // loops the other way round, "events.item_ids" would end at the first entry, which has
    // "item_ids", and "event_gifts" would be taken for bad goods.
    for (const std::string_view name : {std::string_view(full), column})
        for (const Reference& reference : REFERENCES)
            if (reference.columns.contains(name)) return &reference;
    return nullptr;
}

// CheckColumns lets these pass in whatever table they stand, though the row as read doesn't have
// them.
const std::set<std::string_view> OF_EVERY_TABLE = {"min_version",   "max_version", "inc_country", "dec_country",
                                                   "deploy",        "market",      "enabled",     "repeat",
                                                   "for_rounds_of", "once",        "years"};
// Exempt in the named table alone: "answer" in another table is still a fault unless the game
// reads it there.
const std::set<std::string_view> OF_THE_SERVER = {"ranking_stage.item_ids", "team_chat_macro.answer"};

// Where a number below 0 has a meaning. Elsewhere it is a slip: a price that pays, a mission that gives stars.
const std::set<std::string_view> MAY_BE_NEGATIVE = {"code", "payment_id_aos", "payment_id_ios", "sequence_offer_group"};

// The words are the same for "repeat" and for the "before" inside it; CheckRounds holds both
// against this one set.
const std::set<std::string_view> OF_A_REPEAT = {"every", "from", "days", "each_year", "before"};

// An event counts as known if it has an object in EventHelper or at least a name in the
// enumeration, so one without an object of its own passes too.
bool IsEvent(int id) {
    return EventHelper::GetEventBaseByEventId(id) ||
           !NamesOf(PermanentEventExtension::EEventId()).NameOf(PermanentEventExtension::EEventId(id)).empty();
}

// All rows as the server sends them now, and what is wrong with them.
class RowReading {
public:
    // What Blame adds begins with the table and the key of its row; lines from the log are added
    // as they were logged.
    std::vector<std::string> faults;

    // `given` has tables that take the place of those in content/tables.
    explicit RowReading(const OrderedMap<std::string, std::string>& given) : _served(_downloads, given) {
        // Has to be there before the first table is read, or the reader's own complaints, such as
        // one about a date, would be lost.
        Log::Recorder log;
        for (const auto& [table, keyColumn] : _keyColumns.Members())
            if (const Json rows = RowsOf(table)) TableReader::Read(Statics::Instance(), table, rows);
        // The tables come back by name, then by key, then by column, so a written row can be put
        // beside what became of it. All tables must be read before this.
        const Json read = ToJson(*this);
        for (const auto& [table, keyColumn] : _keyColumns.Members()) {
            // These are the rows as they are written, with "repeat" still in them, which
            // CheckRounds needs.
            for (const Json row : _served.Rows(table).Items()) {
                // Blame puts this in front of its sentences, so it has to be set before the checks
                // of each row.
                _row = Text::Format("{0} {1}: ", table, row[keyColumn.View()].View());
                // One row as read is enough here, since CheckColumns asks it for the names of its
                // columns and not for values.
                CheckColumns(std::string(table), row, read[table][0]);
                if (table == "permanent_event") CheckRounds(row);
                if (table == "item_package") CheckPrice(row);
            }
            for (const Json row : RowsOf(table).Items()) {  // with the rounds of events
                const Json key = row[keyColumn.View()];
                _row = Text::Format("{0} {1}: ", table, key.View());
                CheckValues(std::string(table), row, read[table][key.View()]);
            }
        }
        // Taken at the end, so that what was logged during the checks is in it too. Lines of the
        // plain level LOG are no faults.
        for (const Log::Line& line : log.Lines())
            if (line.level != ELog::LOG) faults.push_back(line.text);
    }

    // Presents the tables of Statics as the fields of this object, for ToJson in the constructor.
    void Describe(Fields& field) { TableReader::Describe(Statics::Instance(), field); }

private:
    Json RowsOf(std::string_view table) const { return _served.RowsAt(table, DateTime::UtcNow()); }

    void Blame(std::string_view what) { faults.push_back(_row + std::string(what)); }

    // "chekcer" is in neither the row as read nor the two sets of exceptions, so it is named.
    void CheckColumns(const std::string& table, const Json& written, const Json& read) {
        for (const auto& [column, value] : written.Members())
            if (!read.Has(column) && !OF_EVERY_TABLE.contains(column) &&
                !OF_THE_SERVER.contains(table + "." + std::string(column)))
                Blame("there is no column " + std::string(column));
    }

    void CheckRounds(const Json& event) {
        // A row with event 0 isn't looked up, but its "repeat" is still checked below.
        const int id = event["event_id"].AsInt();
        if (id != 0 && !IsEvent(id)) Blame(Text::Format("nothing in the game is event {0}", id));
        for (const Json& days : {event["repeat"], event["repeat"]["before"]})
            for (const auto& [word, value] : days.Members())
                if (!OF_A_REPEAT.contains(word)) Blame(Text::Format("\"repeat\" doesn't know the word {0}", word));

        // Only rows that repeat have round numbers that could clash.
        if (!event["repeat"]) return;

        // Rounds are numbered by the year or from 1, and what players have reached is kept by that number.
        const Json numbered = event["subevent_id"]           ? event["subevent_id"]
                              : event["repeat"]["each_year"] ? event["years"]
                                                             : Json();
        // Two rows clash if event, yearly counting and number are all the same. Event 30 every 14
        // days and again every 7 days, both without a subevent_id, come to one key, and the second
        // row is blamed.
        const std::string rounds =
            Text::Format("{0} {1} {2}", id, event["repeat"]["each_year"] ? "yearly" : "", numbered.View());
        // emplace leaves an entry that is already there as it is, so the sentence can name the row
        // that had the key first.
        if (!_rounds.emplace(rounds, event["id"].AsInt()).second)
            Blame(Text::Format("row {0} gives event {1} the same round numbers", _rounds[rounds], id));
    }

    // Whoever buys more of a thing pays more.
    void CheckPrice(const Json& package) {
        const auto goods = Local::Goods::Parse(package["item_ids"].View());
        // Only a package with a single kind of goods and a price in cash can be compared; bundles
        // have no price per thing.
        if (goods.size() != 1 || package["cash"].AsInt() == 0) return;
        // The two comparisons must agree. With 5 for -700 stored, 1 for 700 gives "5 < 1" false
        // but "-700 < 700" true, a fault. More for the same price is one as well: 1 for 700, then
        // 5 for 700, gives true and false.
        for (const auto& [other, cash] : _prices[goods[0].item])
            if ((other < goods[0].count) != (cash < package["cash"].AsInt()))
                Blame(Text::Format("{0} cost {1}, and {2} cost {3}", goods[0].count, package["cash"].AsInt(), other,
                                   cash));
        // Stored after the comparison, so each pair is compared once, when the later of the two
        // rows comes.
        _prices[goods[0].item].emplace_back(goods[0].count, package["cash"].AsInt());
    }

    void CheckValues(const std::string& table, const Json& written, const Json& read) {
        for (const auto& [column, value] : written.Members()) {
            // Text that isn't a number counts as 0 here and so is never below it.
            if (Text::ParseDouble(value.View()).value_or(0) < 0 && !MAY_BE_NEGATIVE.contains(column))
                Blame(Text::Format("{0} is below 0", column));
            // A column that the game doesn't have is left out, since CheckColumns has named it
            // already.
            if (read.Has(column) && !AreAlike(value, read[column]))
                Blame(Text::Format("{0} \"{1}\" reads as \"{2}\"", column, value.View(), read[column].View()));
            CheckNames(table, std::string(column), value);
        }
        // The mission is looked up for rows of other tables too, but the second part of the
        // condition lets only event_mission go on.
        if (const auto mission = Statics::Instance().event_mission.Get(read["id"].View());
            mission && table == "event_mission")
            if (!mission->CheckEnabled()) Blame("it is off for this client");
        // Condition and column are taken from the row as read, so a row that leaves its checker
        // out is examined as well. Each of the two tables is tried with the function of its own
        // that takes conditions.
        if (table == "permanent_event")
            CheckCondition(read["checker"].AsText(), ServerStatics::PermanentEvent::CheckLuaParam);
        if (table == "local_push") CheckCondition(read["param"].AsText(), PushNotificationController::CheckLuaParam);
    }

    static bool AreAlike(const Json& written, const Json& read) {
        const auto number = Text::ParseDouble(written.View()), again = Text::ParseDouble(read.View());
        // The tolerance grows with the written number: 1000000 may be off by 1, while 0 has to
        // come back as exactly 0. A written 1.5 that reads as 0 is 1.5 off and fails.
        if (number && again) return std::abs(*number - *again) <= 1e-6 * std::abs(*number);
        // Upper and lower case don't matter, and a written backslash with an n equals a line
        // break. A value that is neither text nor a number on both sides is never alike.
        return written.IsText() && Text::EqualsIgnoringCase(Text::Replace(written.View(), "\\n", "\n"), read.View());
    }

    void CheckNames(const std::string& table, const std::string& column, const Json& value) {
        // A value that begins with a brace is taken for JSON, and its members come back here under
        // a longer name: "title" in popup_data is asked for as "popup_data.title". This goes as
        // deep as the braces do.
        if (value.View().starts_with('{')) {
            const Json members = Json::Parse(value.View());
            if (!members) Blame("the JSON in " + column + " can't be read");
            for (const auto& [name, member] : members.Members())
                CheckNames(table, column + "." + std::string(name), member);
            // The JSON as a whole is no list of names, so it mustn't get to the splitting below.
            return;
        }
        const Reference* reference = ReferenceOf(table, column);
        if (!reference || IsEmpty(value.View())) return;
        // Each name is judged alone, so of "1:0:50,3:99999:1" only the second part is blamed.
        for (const std::string& name : Text::Split(value.View(), ','))
            if (!reference->exists(name)) Blame(Text::Format("{0} \"{1}\" is no {2}", column, name, reference->kind));
    }

    // What a condition doesn't come to ask at this moment has to exist too.
    void CheckCondition(const std::string& condition, bool (*holds)(std::string_view condition)) {
        static const std::regex QUERY(R"(statics\.(\w+))");
        if (condition.empty()) Blame("without its condition it is never on");
        // Searching the text finds what running it may pass over: in "statics.StageId() > 5 and
        // statics.StageID() < 9" Lua doesn't reach the second name for a player at stage 5 or
        // below.
        for (std::sregex_iterator query(condition.begin(), condition.end(), QUERY), end; query != end; ++query)
            if (!ScriptQuery::Find((*query)[1].str())) Blame("there is no " + query->str());
        Log::Recorder log;
        // Whether the condition holds now is of no interest; it is run for what it logs, such as
        // that it "counts as false".
        holds(condition);
        for (const Log::Line& line : log.Lines()) Blame(line.text);
    }

    // Has to stand before _served, which is built from it: members are made in the order in which
    // they are declared.
    const Local::Downloads _downloads;
    const Local::Tables _served;
    // From the name of a table to the column that holds its key. Without the file, value() throws
    // and the test fails at once.
    const Json _keyColumns = Json::Parse(Files::ReadContent("settings/TableKeys.json").value());
    std::string _row;
    std::map<std::string, int> _rounds;                                // the row that has them
    std::map<int, std::vector<std::pair<std::int64_t, int>>> _prices;  // by item: count and cash of its packages
};

using TableRows = Headless;

}  // namespace

TEST_F(TableRows, OfTheGameAreRight) {
    // IsText looks keys up in the loaded texts, so they have to be there before the reading.
    UseTexts("en");
    // The loop binds to a member of the temporary RowReading, which keeps the whole object alive
    // until the loop is over.
    for (const std::string& fault : RowReading({}).faults) ADD_FAILURE() << fault;
}

TEST_F(TableRows, WithAMistakeAreNamed) {
    // "fault" is only a part of the expected sentence. The order of rows matters where one is
    // wrong only beside another, as with the two prices of item 3001 or the two rounds of event
    // 30.
    const struct {
        const char *table, *row, *fault;
    } MISTAKES[] = {
        {"permanent_event", R"("repeat": {"every": 7, "from": 0, "days": 7}, "chekcer": "NONE")", "no column chekcer"},
        {"permanent_event", R"("checker": "true", "end_date": "2027-13-45")", "bad \"end_date\""},
        {"permanent_event", R"("checker": "statics.StageId() > 5 and statics.StageID() < 9")", "no statics.StageID"},
        {"permanent_event", R"("checker": "statics.StageId( > 5")", "counts as false"},
        {"permanent_event", R"("checker": "true", "lua_script": ",spring_begni")", "\"spring_begni\" is no script"},
        {"permanent_event", R"("checker": "true", "event_id": 333)", "nothing in the game is event 333"},
        {"permanent_event", R"("event_id": 30, "repeat": {"every": 14, "form": 5, "days": 2})", "the word form"},
        {"permanent_event", R"("event_id": 30, "repeat": {"every": 7, "from": 5, "days": 2})", "same round numbers"},
        {"item_package", R"("item_ids": "3:3001:5", "cash": -700)", "cash is below 0"},
        {"item_package", R"("item_ids": "3:3001:1", "cash": 700)", "1 cost 700, and 5 cost -700"},
        {"mission", R"("star": -3)", "star is below 0"},
        {"local_push", R"("start_date": "2020-01-01")", "without its condition"},
        {"punch_reward", R"("rnak": 1)", "no column rnak"},
        {"punch_reward", R"("rank": "1st")", "rank \"1st\" reads as \"0\""},
        {"punch_reward", R"("item_ids": "1:0:50,3:99999:1")", "\"3:99999:1\" is no goods"},
        {"punch_reward", R"("item_ids": "1:50")", "\"1:50\" is no goods"},
        {"quillon", R"("item_ids": 99999)", "\"99999\" is no item package"},
        {"season_offer", R"("payment_id_aos": 99999)", "\"99999\" is no payment"},
        {"valentine", R"("item_ids": "ROOF_99")", "\"ROOF_99\" is no goods, skin or mission"},
        {"levelup_reward", R"("target_stage": 1.5)", "reads as \"0\""},
        {"fail_item_offer", R"("title": "NO_SUCH_TEXT")", "\"NO_SUCH_TEXT\" is no text"},
        {"targeted_offer", R"("limit": "{\"lv\": 3")", "the JSON in limit can't be read"},
    };
    UseTexts("en");
    OrderedMap<std::string, std::string> tables;
    int id = 0;
    for (const auto& [table, row, fault] : MISTAKES) {
        std::string& rows = tables[table];
        // Each table becomes one JSON array, opened by its first row. Ids go on counting across
        // tables, so the first item_package has the id 9, and no two rows share one.
        rows += (rows.empty() ? "[{\"id\": " : ", {\"id\": ") + std::to_string(++id) + ", " + row + "}";
    }
    for (auto&& [table, rows] : tables) rows += "]";

    const auto faults = RowReading(tables).faults;
    // One sentence must have both the table and the part. Further faults are allowed, since such
    // short rows may give rise to several.
    for (const auto& [table, row, fault] : MISTAKES)
        EXPECT_THAT(faults, testing::Contains(testing::AllOf(testing::HasSubstr(table), testing::HasSubstr(fault))));
}
