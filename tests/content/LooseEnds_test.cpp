/*
 * Scans of the source and content folders find popups, texts and event reminders that are left
 * without a reference. For the texts, the fixture first gathers words from code, tables and
 * scripts, then the test holds each key against them, as a whole and then as one assembled from a
 * start or an end. For the popups, those opened in the code are compared with those that carry a
 * popup attribute. The scans go by spelling, so a mention in a comment counts as a use too.
 */
#include <cstring>
#include <filesystem>
#include <set>
#include <unordered_set>

#include "Headless.h"
#include "data/statics/LocaleUrl.h"
#include "engine/files/Files.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "ui/popup/PopupAttribute.h"

// Popups, texts and reminders to which nothing in the game leads. Whatever is listed here is either led to or removed.
namespace {

namespace fs = std::filesystem;

constexpr const char* LETTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_";

// The code, and what the game is made from but for the texts themselves
std::vector<std::string> Read(std::initializer_list<const char*> roots, const std::set<std::string>& endings) {
    // The texts themselves are left out because every key stands there and would count as its own
    // use.
    std::vector<std::string> files;
    for (const char* root : roots)
        for (const auto& file : fs::recursive_directory_iterator(root))
            if (endings.contains(file.path().extension()) && !Text::Contains(file.path().string(), "/texts/"))
                files.push_back(Files::Read(file.path()).value());
    return files;
}

class LooseTexts : public Headless {
protected:
    LooseTexts() {
        for (const std::string& text : _files)
            for (const char* at = std::strpbrk(text.c_str(), LETTERS); at; at = std::strpbrk(at, LETTERS)) {
                const size_t length = std::strspn(at, LETTERS);
                const bool isEnd = *at == '_' && std::isupper(at[1]);
                // Words without a line are dropped, since IsNamed lets such keys pass anyway.
                // "LOST_HEART_{0}" leaves "LOST_HEART_", as the brace ends the word. "_FINAL" has
                // its only line in front, where the search from the second letter misses it, so
                // isEnd keeps it.
                if (isEnd || std::memchr(at + 1, '_', length - 1)) _words.emplace(at, length);
                at += length;
            }
    }

    bool IsNamed(std::string_view key) const { return !Text::Contains(key, "_") || _words.contains(key); }

    // Keys that the code puts together: the start is no text itself, as in "LOST_HEART_{0}", or the end begins with a
    // line, as in "_FINAL_REWARD_TITLE".
    bool IsPutTogether(const std::string& key, const Json& texts) const {
        // Tries the longest start first. For "LOST_HEART_3" that is length 11, "LOST_HEART_",
        // which ends in a line and so may be a cut. A start that is a text of its own proves
        // nothing, as the code may mean just that text. IsNamed has to be asked first: it lets the
        // empty key pass, for which size() - 1 would wrap around.
        for (size_t length = key.size() - 1; length >= SHORTEST; --length) {
            const std::string start = key.substr(0, length);
            const bool isAtItsEnd = key[length - 1] == '_' || key[length] == '_' || std::isdigit(key[length]);
            if (isAtItsEnd && _words.contains(start) && !texts.Has(start)) return true;
        }
        for (size_t line = key.find('_'); line != key.npos; line = key.find('_', line + 1))
            if (_words.contains(std::string_view(key).substr(line))) return true;
        return false;
    }

private:
    static constexpr size_t SHORTEST = 5;  // letters; a shorter start means nothing
    // The words are views into these strings, so the strings must live as long as the words and
    // never change.
    const std::vector<std::string> _files =
        Read({"src", "localserver", "content"}, {".cpp", ".h", ".json", ".lua", ".template"});
    std::unordered_set<std::string_view> _words;  // with a line in them
};

// "Show<PopupHeartShop>", "typeid(PopupPunch)"
std::set<std::string> OpenedPopups() {
    std::set<std::string> opened;
    for (const std::string& text : Read({"src"}, {".cpp", ".h"}))
        for (size_t at = text.find("Popup"); at != text.npos; at = text.find("Popup", at + 1)) {
            // Walks back over a namespace to the bracket, then over the name before it. In
            // "Show<PopupPunch>" the bracket is at 4 and the name is "Show". Only the beginning of
            // that name is compared, so longer names that start with one of the ways count as
            // well.
            size_t opens = at;
            while (opens > 0 && (std::isalnum(text[opens - 1]) || text[opens - 1] == ':')) --opens;
            if (opens == 0 || !std::strchr("<(", text[--opens])) continue;
            size_t begin = opens;
            while (begin > 0 && (std::isalnum(text[begin - 1]) || text[begin - 1] == '_')) --begin;
            const std::string_view how = std::string_view(text).substr(begin, opens - begin);
            for (const char* way : {"Show", "Reserve", "Open", "Co_", "typeid"})
                if (how.starts_with(way)) opened.insert(text.substr(at, std::strspn(text.c_str() + at, LETTERS)));
        }
    return opened;
}

std::vector<std::string> PopupsForPlayers() {
    std::vector<std::string> popups;
    for (const auto& file : fs::recursive_directory_iterator("src")) {
        const bool isTool = Text::Contains(file.path().string(), "/tools/");
        const auto type =
            isTool || file.path().extension() != ".h" ? nullptr : ComponentClasses::TypeOf(file.path().stem().string());
        if (type && PopupAttribute::Of(*type)) popups.push_back(file.path().stem());
    }
    return popups;
}

using LooseEnds = Headless;

}  // namespace

TEST_F(LooseEnds, EveryPopupIsOpened) {
    static const std::set<std::string> FOR_OTHERS = {"PopupCashShop", "PopupGuide", "PopupPolicyAgree2"};
    const auto opened = OpenedPopups();
    const auto popups = PopupsForPlayers();
    EXPECT_GT(popups.size(), FOR_OTHERS.size());
    // The two answers must differ, so the test fails for a popup that nothing opens, and also for
    // one in FOR_OTHERS as soon as the code opens it.
    for (const std::string& popup : popups)
        EXPECT_NE(opened.contains(popup), FOR_OTHERS.contains(popup)) << "nothing opens " << popup;
}

TEST_F(LooseTexts, NoneIsLeft) {
    static const std::set<std::string_view> OF_THE_SERVICE = {"MAINTENANCE_NOTICE"};  // its rows name them
    // All files are merged before any key is judged, because IsPutTogether asks whether a start is
    // itself a text in any of them.
    Json texts = Json::Object();
    for (const auto& file : fs::recursive_directory_iterator("content"))
        if (Text::Contains(file.path().string(), "/texts/") && file.path().extension() == ".json") {
            const Json written = Json::Parse(Files::Read(file.path()).value());
            for (const auto& [key, text] : written.Members()) texts.Set(key, text);
        }
    EXPECT_GT(texts.Count(), 0);
    for (const auto& [key, text] : texts.Members())
        if (!OF_THE_SERVICE.contains(key) && !IsNamed(key) && !IsPutTogether(std::string(key), texts))
            ADD_FAILURE() << "nothing shows " << key << ": " << text["en"].View();
}

TEST_F(LooseEnds, EveryReminderOfAnEventIsNamedByOne) {
    std::string named;
    const Json events = Json::Parse(Files::ReadContent("tables/permanent_event.json").value());
    // The commas on both sides make only whole keys match, also where an event lists several:
    // "spring" isn't found in ",spring_2,".
    for (const Json event : events.Items()) named += "," + event["local_push_key"].AsText() + ",";
    const Json reminders = Json::Parse(Files::ReadContent("tables/permanent_event_push.json").value());
    EXPECT_GT(reminders.Count(), 0);
    for (const Json reminder : reminders.Items())
        EXPECT_TRUE(Text::Contains(named, "," + reminder["push_key"].AsText() + ",")) << reminder.WriteCompact();
}
