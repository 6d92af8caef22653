/*
 * Drives the file tools against a small tree of files that the fixture writes into a temporary
 * folder before a test. The browser draws into Page, which keeps the rows of the last drawing and
 * answers with the press a test has set, so a test sets the press, draws, and reads the rows. The
 * tools in scenes are worked through their fields, buttons and components, then judged by the
 * files they leave and by the log. The guard on writing outside the project and the tool that
 * waits for an animation are tried here as well.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "Headless.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Files.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Scene.h"
#include "tools/files/EditorChangePrefabAttr.h"
#include "tools/files/FileBrowserPanel.h"
#include "tools/files/MetaTester.h"
#include "tools/files/PrefabReplacer.h"
#include "tools/files/WaitAnimationTester.h"
#include "tools/files/WorkFolder.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Notes what the browser draws, and presses one of the rows.
struct Page : IBrowserGui {
    // Each drawing starts from no rows, so a test compares with the last drawing alone.
    void Begin(const Rect&, bool, const std::string&) override { rows.clear(); }
    // A row counts as pressed when its whole text equals the pressed one. Two rows of the same
    // text would both be pressed.
    bool Row(EColumn, const BrowserContent& content, Color) override {
        rows.push_back(content.text);
        return pressed == content.text;
    }
    void Note(const std::string& text) override { rows.push_back(text); }
    std::string SearchField(const std::string& text) override { return text; }
    bool Button(EButton button) override { return pressedButton == button; }
    void End() override {}

    std::vector<std::string> rows;
    std::string pressed;
    std::optional<EButton> pressedButton;
};

class FileTools : public Headless {
protected:
    // The folder inside the temporary one gives the browser a known parent, which it shows as the
    // first row.
    FileTools() : folder(Files::TemporaryFolder() + "/tree") {
        for (const char* path :
             {"a.template", "b.template", "notes.txt", "inner/c.template", "inner/deep/map.template"})
            Write(path, "text");
    }
    void Write(const std::string& path, const std::string& text) const { Files::Write(folder + "/" + path, text); }
    // A file that can't be read gives "none", so a comparison fails with a readable word.
    std::string Read(const std::string& path) const { return Files::Read(folder + "/" + path).value_or("none"); }
    static void Press(std::string_view name) { Tap(WindowPoint(GameObject::Find(name)->transform->Position())); }
    std::string folder;
};

}  // namespace

TEST_F(FileTools, TheBrowserWalksThroughFoldersAndFindsFiles) {
    FileBrowser2 browser(folder);
    browser.searchPattern = "*.template";
    Page page;
    // Draws twice: the first drawing takes the press, and the second shows the rows that follow
    // from it, with nothing pressed any more.
    const auto press = [&](const std::string& row) {
        page.pressed = row;
        browser.draw(page);
        page.pressed.clear();
        browser.draw(page);
    };
    browser.draw(page);
    // The parent comes first, then the folders, then the files that fit the pattern. So notes.txt
    // is missing.
    EXPECT_THAT(page.rows, ElementsAre("temporary", "inner", "a.template", "b.template"));
    press("b.template");
    EXPECT_EQ(browser.outputFile, folder + "/b.template");
    press("inner");
    EXPECT_EQ(browser.outputDir, folder + "/inner");
    EXPECT_THAT(page.rows, ElementsAre("tree", "deep", "c.template"));
    // The new file shows up at the next drawing, without a change of folder.
    Write("inner/new.template", "");
    browser.draw(page);
    EXPECT_THAT(page.rows, ElementsAre("tree", "deep", "c.template", "new.template"));
    press("tree");

    // A true from draw means that the choice is over, and after a cancel there must be no file to
    // take.
    page.pressedButton = IBrowserGui::EButton::CANCEL;
    EXPECT_TRUE(browser.draw(page));
    EXPECT_FALSE(browser.outputFile);
    page.pressedButton.reset();

    browser.showSearch = browser.searchRecursively = true;
    // A plain word matches a part of a name, here two folders deeper. A pattern is taken as it
    // stands and is not narrowed by searchPattern, or notes.txt would not be found.
    for (const auto& [sought, found] : {std::pair("map", "map.template"), {"*.txt", "notes.txt"}}) {
        browser.searchBarString = sought;
        page.pressedButton = IBrowserGui::EButton::SEARCH;
        browser.draw(page);
        // Released before the next drawing, which would otherwise see the search button pressed
        // again.
        page.pressedButton.reset();
        while (browser.IsSearching()) std::this_thread::yield();
        browser.draw(page);
        browser.draw(page);  // the refresh leaves what was found
        EXPECT_THAT(page.rows, ElementsAre("temporary", "inner", found));
    }

    browser.GetAllFileListInDirectory(folder);
    // Five templates: two at the top, then c, new and map below. The pattern holds here too, as
    // notes.txt would be the sixth.
    EXPECT_EQ(browser.AllFiles()->size(), 5u);
    browser.setDirectory("/");
    browser.draw(page);
    EXPECT_EQ(page.rows.front(), "/") << "the drives";
}

TEST_F(FileTools, ATextIsReplacedInAllTemplatesOfAFolder) {
    OpenWindow();
    Scene::Load("PrefabReplacer");
    Frames(2);
    const auto tool = GameObject::FindComponent<PrefabReplacer>();
    const auto field = [](std::string_view name) { return GameObject::Find(name)->GetComponent<InputField>(); };
    Log::Recorder log;
    const auto replace = [&](std::string find, std::string by) {
        field("FindStringInput")->SetText(std::move(find));
        field("ReplaceStringInput")->SetText(std::move(by));
        // Cleared before each run, so that a message found afterwards comes from this run.
        log.Clear();
        tool->FindReplace();
    };
    // No folder has been picked yet, so there is nothing to search and the tool only warns.
    replace("a", "b");
    EXPECT_TRUE(log.Has(ELog::WARNING, "Not Found prefab file"));

    Press("BTN_folder");
    Frames(2);
    const auto panel = GameObject::FindComponent<FileBrowserPanel>();
    panel->browser->setDirectory(folder);
    Frames(2);
    for (const auto& label : panel->gameObject->GetComponentsInChildren<Label>())
        if (label->GetText() == "inner") Tap(WindowPoint(label->transform->Position()));
    Press("BTN_select");
    // The two are c.template and deep/map.template, so the folders below the picked one count.
    EXPECT_TRUE(log.Has(ELog::WARNING, "Find (2) files in (inner) Folder."));

    Write("inner/c.template", "aab 사과 aab");
    // The replacement goes over its own result until nothing is left to find: aab becomes ab, and
    // that becomes b.
    replace("ab", "b");
    EXPECT_EQ(Read("inner/c.template"), "b 사과 b");
    EXPECT_TRUE(log.Has(ELog::WARNING, "Replaced All : 2 occurrences was placed in " + folder + "/inner/c.template"));
    EXPECT_EQ(Read("a.template"), "text");

    Write("inner/c.template", "ab");
    // Here each round brings the sought text back with one more a. The tool gives up after 101
    // rounds, and 1 + 101 makes the 102 letters before the b.
    replace("ab", "aab");
    EXPECT_EQ(Read("inner/c.template"), std::string(102, 'a') + "b");
    EXPECT_TRUE(log.Has(ELog::WARNING, "Too Many (101) Keyword in c.template"));

    Write("inner/c.template", "xy");
    replace("x", "xx");
    EXPECT_EQ(Read("inner/c.template"), "xy") << "it would double a hundred times";

    // An empty file is treated like one that could not be read.
    Write("inner/c.template", "");
    replace("x", "y");
    EXPECT_TRUE(log.Has(ELog::ERROR, "Failed to read c.template file"));
}

TEST_F(FileTools, NothingOutsideTheProjectIsWritten) {
    const std::string outside = testing::TempDir() + "outside.txt";
    Files::Write(outside, "mine");
    std::filesystem::create_symlink(outside, folder + "/link.txt");
    // Four ways out: a plain path, one that climbs with "..", a link that lies inside but points
    // outside, and a file of the system.
    for (const std::string& path :
         {outside, folder + "/../../../outside.txt", folder + "/link.txt", std::string("/etc/x")})
        EXPECT_FALSE(WorkFolder::Write(path, "theirs")) << path;
    // A name that merely begins like the link's is a file of its own and may be written.
    // MetaTester names its copies in this way.
    EXPECT_TRUE(WorkFolder::Write(folder + "/link.txt.txt", "ours"));
    // The false above is not enough: the content shows that nothing was written before the
    // refusal.
    EXPECT_EQ(Files::Read(outside), "mine");
    ExpectLog(ELog::ERROR, "is no file of this project");
}

TEST_F(FileTools, ValuesAreShiftedAndEntriesRenumberedInACopy) {
    MetaTester& tool = *GameObject::Create("Tool")->AddComponent<MetaTester>();
    tool._oldPath = folder + "/asset.txt";
    tool._deltaX = 5;
    // Only a line whose key is x is shifted, 10 + 5 = 15, and it gets a new indent. The x inside
    // the braces and the one that ends "max" stay. The blank line and "None" are dropped, and the
    // line ends become \r\n throughout.
    Write("asset.txt", "  x: 10\r\n\r\n  pos: {x: 1, y: 2}\nNone\n  max: 3\n  y: 4\n");
    tool.OnClicked();
    EXPECT_EQ(Read("asset.txt.txt"), "        x: 15\r\n  pos: {x: 1, y: 2}\r\n  max: 3\r\n  y: 4\r\n");

    tool._startId = 100;
    // Only the entries between fileIDToRecycleName and serializedVersion get new numbers, in steps
    // of two from _startId: 100 and 102. The 9 before and the 3 after keep theirs, and _startId
    // ends at 104, where a next run would go on.
    Write("asset.txt", "    9: z\nfileIDToRecycleName:\n    1: a\n    2: b\nserializedVersion: 2\n    3: c\n");
    tool.OnClicked2();
    EXPECT_EQ(Read("asset.txt.txt"),
              "    9: z\r\nfileIDToRecycleName:\r\n    100: a\r\n    102: b\r\nserializedVersion: 2\r\n    3: c\r\n");
    EXPECT_EQ(tool._startId, 104);
}

TEST_F(FileTools, TheAnimationTesterWaitsForTheEnd) {
    const Log::Recorder log;
    GameObject::Assemble("Tested", nullptr, [](GameObject& object) {
        object.AddComponent<Animator>();
        object.AddComponent<WaitAnimationTester>();
    });
    // Three frames are too few for the end to be told, so an early message would be caught here.
    Frames(3);
    EXPECT_FALSE(log.Has(ELog::LOG, "Animation End"));
    Wait(1);
    EXPECT_TRUE(log.Has(ELog::LOG, "Animation End"));
}
