/*
 * Walks through the content folder and checks that its files can be read and agree with each
 * other. FilesBelow gives each file the path by which the game finds it, and the tests choose by
 * its ending. The first test loads files with the reader for their kind, and the others compare
 * names, placeholders and text keys across files. A failure names the source, so that the file can
 * be found on disk.
 */
#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "Headless.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/motion/AnimatorStates.h"
#include "engine/scripts/Script.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "localserver/Settlement.h"
#include "puzzle/stage/StageText.h"

// Everything in content/ can be read, and has all that it names: an error or missing content in the log fails these
// tests. What the build refuses (a name given twice, a text that lacks a language) doesn't get this far.
class AllContent : public Headless {
protected:
    struct File {
        std::string path, ending;  // "scenes/GameMain", ".template"
        std::string source;        // an event's files count as lying beside events/

        std::string Text() const { return Files::ReadContent(path + ending).value_or(""); }
    };

    static std::vector<File> FilesBelow(const std::filesystem::path& root) {
        std::vector<File> files;
        static const std::regex EVENT_FOLDER("^events/[^/]+/");
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
            const std::filesystem::path below = entry.path().lexically_relative(root);
            // "events/easter/scenes/Shop.template" becomes the path "scenes/Shop" with the ending
            // ".template", while source keeps the folder of the event. Paths outside events/ stay
            // as they are.
            const std::filesystem::path path = std::regex_replace(below.string(), EVENT_FOLDER, "");
            if (entry.is_regular_file())
                files.push_back({std::filesystem::path(path).replace_extension(), path.extension(), below});
        }
        return files;
    }

    static std::vector<File> Written() { return FilesBelow(Files::ContentFolder()); }
    static std::vector<File> Made() { return FilesBelow(Files::ContentFolder() + "/../build/content"); }
    static Json Texts(const std::string& language) { return Json::Parse(Resources::Text("statics/" + language)); }

    // What the game fills in: {0} for "{0:N0}", and [user_name]. Korean particles have no English counterpart.
    static std::set<std::string> Placeholders(const std::string& text) {
        std::set<std::string> found;
        // In "{0:N0}" the digits end at the colon, which gives "{0}". A word in square brackets
        // counts only if it is closed right behind lower-case letters, digits or underscores, so
        // "[Note]" is plain text. The result is a set, so order and repetition don't matter
        // between languages.
        for (size_t at = text.find_first_of("{["); at != text.npos; at = text.find_first_of("{[", at + 1)) {
            const bool isNumber = text[at] == '{';
            const size_t end =
                text.find_first_not_of(isNumber ? "0123456789" : "abcdefghijklmnopqrstuvwxyz_0123456789", at + 1);
            if (end != text.npos && end > at + 1 && (isNumber || text[end] == ']'))
                found.insert(text.substr(at, end - at) + (isNumber ? "}" : "]"));
        }
        for (const char* particle : {"[ro_euro]", "[i_ga]", "[eun_neun]", "[eul_reul]", "[wa_gwa]"})
            found.erase(particle);
        return found;
    }
};

TEST_F(AllContent, EveryFileCanBeRead) {
    using Check = bool (*)(const File&);
    const std::map<std::string, Check> checks = {
        {".template", [](const File& file) { return bool(Resources::Load<Template>(file.path)); }},
        {".states", [](const File& file) { return bool(Resources::Load<AnimatorStates>(file.path)); }},
        {".skeleton", [](const File& file) { return bool(Resources::Load<SkeletonData>(file.path)); }},
        {".material", [](const File& file) { return bool(Resources::Load<Material>(file.path)); }},
        {".json", [](const File& file) { return bool(Json::Parse(file.Text())); }},
        {".particles",
         [](const File& file) {
             GameObject::Create("Particles")->AddComponent<ParticleSystem>()->Load(file.path);
             return true;  // it logs what it can't read
         }},
        {".stage",
         [](const File& file) {
             const auto stage = StageText::Read(file.Text());
             // The name inside a STAGE_ file has to match the file's own; other stages may differ.
             return stage && (!file.path.starts_with("stages/STAGE_") || file.path == "stages/" + stage->stageName);
         }},
        {".lua",
         [](const File& file) {
             // The build makes one key of an English text and the Korean one behind it.
             static const std::regex BETWEEN_LANGUAGES(R"("\s+"(?=[^"\n]*[^ -~\n]))");
             const std::string code = std::regex_replace(file.Text(), BETWEEN_LANGUAGES, " ");
             // Wrapped in a function, the code is compiled without being run. The line break
             // before "end" keeps a comment on the file's last line from swallowing it.
             const ScriptAnswer compiled = Script().Run("return function(...) " + code + "\nend", file.path);
             EXPECT_EQ(compiled.error, "");
             return compiled.ok;
         }},
    };
    int checked = 0;
    for (const File& file : Written()) {
        const auto check = checks.find(file.ending);
        const bool needsItsBundle = file.path.starts_with("bundles/") && file.ending != ".json";  // see tests/assets
        // Files with an ending that has no check, such as pictures, are passed over.
        if (check == checks.end() || needsItsBundle) continue;
        EXPECT_TRUE(check->second(file)) << "content/" << file.source;
        ++checked;
    }
    // Without this, an empty or wrong folder would pass.
    EXPECT_GT(checked, 0);
}

TEST_F(AllContent, NoFileHidesAnother) {
    // Both lists go into one map, so a written file can clash with a made one, and a file of one
    // event with that of another. Lower case makes names that differ only in capitals clash too.
    std::map<std::string, std::string> paths;
    for (const auto& files : {Written(), Made()})
        for (const File& file : files) {
            const auto [known, isNew] = paths.emplace(Text::ToLower(file.path + file.ending), file.source);
            EXPECT_TRUE(isNew) << known->second << " hides " << file.source;
        }
}

TEST_F(AllContent, LanguagesHaveTheSamePlaceholders) {
    const Json english = Texts("en"), korean = Texts("ko");
    ASSERT_GT(english.Count(), 0);
    EXPECT_EQ(english.Count(), korean.Count());
    // The sets must be equal, so a placeholder that only the Korean text has fails as well.
    for (const auto& [key, text] : english.Members())
        EXPECT_EQ(Placeholders(text.AsText()), Placeholders(korean[key].AsText())) << key;
}

TEST_F(AllContent, TemplatesAndLettersNameTextsThatExist) {
    const Json english = Texts("en");
    for (const Local::Settlement* letter : Local::Settlement::All())
        EXPECT_TRUE(english.Has(letter->title)) << letter->claim;
    for (const File& file : Written()) {
        if (file.ending != ".template") continue;
        // Quotes are taken out first, so that key="x" and key=x read alike.
        for (const std::string& line : Text::Split(Text::Replace(file.Text(), "\"", ""), "\n")) {
            // The leading space keeps longer names that end in "key" from matching. The value
            // starts 5 characters on, behind " key=", and ends at the next space.
            const size_t key = line.find(" key=");
            if (key == line.npos || !Text::Trim(line).starts_with("TextLocale")) continue;
            EXPECT_TRUE(english.Has(Text::Split(line.substr(key + 5), " ").front())) << file.source << ":" << line;
        }
    }
}
