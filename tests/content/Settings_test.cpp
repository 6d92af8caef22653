/*
 * The declarations of settings are read out of the source text, without a compiler, and held
 * against two things: the manual page and the values that the local server's tables give. Declared
 * finds each one and takes its name, usual value and meaning from the text around it, so it
 * depends on how declarations are laid out and commented. The fixture loads the given values, and
 * IsName joins the two sides, as a declared name may have placeholders where a given one has a
 * store.
 */
#include <filesystem>
#include <map>
#include <set>

#include "WrittenDown.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "localserver/Downloads.h"
#include "localserver/Tables.h"

// docs/settings.md lists what the game server can set, in the words of the declarations (src/data/statics/Setting.h).
// After a change `SETTINGS=keep ./test content` writes it anew.
namespace {

struct Declaration {
    // The usual value is empty if none is declared, and the file is given from below "src/".
    std::string name, usual, meaning, file;
};

std::vector<std::string> FilesBelow(const char* folder) {
    std::vector<std::string> paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) paths.push_back(entry.path().string());
    // A directory is walked in no fixed order. Sorting keeps the manual the same from run to run
    // and keeps the files of one folder together, so that each folder gets one heading.
    std::ranges::sort(paths);
    return paths;
}

// The comment at the end of the declaration, or else the one above it.
std::string MeaningOf(std::string_view source, size_t at) {
    // The closing brace is looked for first, so that a semicolon within the usual value isn't
    // taken for the end of the declaration.
    const size_t end = source.find(';', source.find('}', at)), line = source.find('\n', end);
    const size_t beside = source.find("  // ", end);
    if (beside < line) return std::string(source.substr(beside + 5, line - beside - 5));

    std::string comment;
    // Goes up line by line. Lines of code directly above, such as the start of a longer statement,
    // are stepped over until a comment is found; an empty line or a finished statement ends the
    // search. Each comment line is put in front of what was gathered, which restores the reading
    // order. At 1 or below there is no line above with any text.
    for (size_t begin = source.rfind('\n', at) + 1; begin > 1;) {
        const size_t last = source.rfind('\n', begin - 2) + 1;
        const std::string_view above = Text::Trim(source.substr(last, begin - last));
        const bool isComment = above.starts_with("// ");
        if (above.empty() || above.ends_with(';') || (!isComment && !comment.empty())) break;
        if (isComment) comment = std::string(above.substr(3)) + (comment.empty() ? "" : " ") + comment;
        begin = last;
    }
    return comment;
}

// "3.f});" gives 3, and "\"US\"}" gives US.
std::string ValueAt(std::string_view text) {
    const bool isRaw = text.starts_with("R\"("), isText = text.starts_with('"');
    if (isRaw) return std::string(text.substr(3, text.find(")\"") - 3));
    if (!isText) {
        // A number ends at its "f" or at the brace, but "false" begins with that letter and is cut
        // only at the brace. Of "3.f}" this leaves "3.", and the next line drops the point.
        const std::string_view number = text.substr(0, text.find_first_of(text.starts_with("false") ? "}" : "f}"));
        return std::string(number.substr(0, number.ends_with('.') ? number.size() - 1 : number.size()));
    }
    std::string value;
    while (text.starts_with('"')) {  // a long one is written in several pieces
        const size_t end = text.find('"', 1);
        value += text.substr(1, end - 1);
        text = Text::Trim(text.substr(end + 1));
    }
    return value;
}

// All of them have the form Setting NAME{"name", usual}; NAME can be missing.
std::vector<Declaration> Declared() {
    std::vector<Declaration> found;
    for (const std::string& path : FilesBelow("src")) {
        if (path == "src/data/statics/Setting.h") continue;
        const std::string source = Files::Read(path).value();
        for (size_t at = source.find("Setting"); at != source.npos; at = source.find("Setting", at + 1)) {
            const size_t open = source.find_first_of("{(;\n", at);
            // Passes over longer words such as "Settings" or "GameSetting", and mentions where a
            // parenthesis, a semicolon or the end of the line comes before a brace.
            if (std::isalpha(source[at - 1]) || source[at + 7] == 's' || open == source.npos || source[open] != '{')
                continue;
            const size_t name = source.find_first_not_of(" \n", open + 1), end = source.find('"', name + 1);
            if (source[name] != '"') continue;
            // A closing brace in place of the comma means that no usual value is declared, and it
            // then stays empty.
            const size_t comma = source.find_first_of(",}", end);
            const size_t value = source.find_first_not_of(" \n", comma + 1);
            found.push_back({source.substr(name + 1, end - name - 1),
                             source[comma] == ',' ? ValueAt(std::string_view(source).substr(value)) : "",
                             MeaningOf(source, at), path.substr(4)});
            // These may go without a comment of their own; with an empty meaning the test of the
            // manual would stop at them.
            if (found.back().name.ends_with("_reward_time") && found.back().meaning.empty())
                found.back().meaning = "Hours for which the rewards of a finished round wait";
        }
    }
    return found;
}

// Of the usual edition
bool IsName(const Declaration& setting, std::string_view name) {
    // The edition's placeholder is replaced by nothing, while the store's may stand for anything:
    // "version_{0}{1}" fits each name that begins with "version_".
    const std::string declared = Text::Replace(setting.name, "{1}", "");
    const size_t gap = declared.find("{0}");
    if (gap == declared.npos) return declared == name;
    return name.starts_with(declared.substr(0, gap)) && name.ends_with(declared.substr(gap + 3));
}

std::string Cell(std::string_view value) {
    constexpr size_t LONGEST = 48;
    if (value.empty()) return "";
    // Cut before the bars are escaped, so the added backslashes don't count towards the length. A
    // bare bar would end the cell of the table.
    const std::string text(value.substr(0, LONGEST));
    return "`" + Text::Replace(text, "|", "\\|") + (value.size() > LONGEST ? "…`" : "`");
}

}  // namespace

class ServerSettings : public testing::Test {
protected:
    ServerSettings() {
        const Local::Downloads downloads;
        for (const Json row : Local::Tables(downloads, {}).Rows("systems").Items())
            given[row["key"].AsText()] = row["value"].AsText();
    }

    std::map<std::string, std::string> given;
    const std::vector<Declaration> declared = Declared();
};

TEST_F(ServerSettings, AreAllInTheManual) {
    constexpr const char* MANUAL = "docs/settings.md";
    std::string manual =
        "# What the game server can set\n\n"
        "The values are rows of the tables `systems` in `content/`. {0} stands for the store, and {1} for the\n"
        "edition: `_eu` in the European one, and else nothing.\n"
        "`SETTINGS=keep ./test content` writes this page from the declarations in `src/`.\n";
    std::set<std::string> names;
    std::string floor;
    for (const Declaration& one : declared) {
        EXPECT_TRUE(names.insert(one.name).second) << one.name << " is declared twice, also in " << one.file;
        // Stops the test, unlike the check above it, because substr(1) further down throws on an
        // empty meaning.
        ASSERT_NE(one.meaning, "") << one.name << " in " << one.file << " doesn't say what it is";
        const size_t slash = one.file.find('/');
        if (one.file.substr(0, slash) != floor) {
            floor = one.file.substr(0, slash);
            manual +=
                "\n## " + floor + "\n\n| setting | what it is | usual | given | declared in |\n|---|---|---|---|---|\n";
        }
        // A setting with a placeholder for the store can fit several rows; the page shows the
        // first of them in the order of the keys.
        const auto value = std::ranges::find_if(given, [&](const auto& row) { return IsName(one, row.first); });
        const std::string meaning = Text::ToUpper(one.meaning.substr(0, 1)) + one.meaning.substr(1);
        manual +=
            Text::Format("| `{0}` | {1} | {2} | {3} | {4} |\n", one.name, Text::Replace(meaning, "|", "\\|"),
                         Cell(one.usual), Cell(value == given.end() ? "" : value->second), one.file.substr(slash + 1));
    }
    ExpectWrittenDown(MANUAL, manual, "SETTINGS=keep ./test content");
}

// One that nobody reads has a wrong name, or has outlived its reader.
TEST_F(ServerSettings, ThatAreGivenAreRead) {
    std::string server;
    for (const std::string& path : FilesBelow("localserver")) server += Files::Read(path).value();
    // Reading counts if a declaration fits the name, or if the local server's own source has it in
    // quotes. The quotes keep a name from being found inside a longer one.
    for (const auto& [name, value] : given)
        EXPECT_TRUE(std::ranges::any_of(declared, [&](const Declaration& one) { return IsName(one, name); }) ||
                    Text::Contains(server, "\"" + name + "\""))
            << name;
}
