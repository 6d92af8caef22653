/*
 * Searches the files of one chosen folder for a text and can replace it in place. Start sets up a
 * folder browser inside the panel, and OnBrowserClosed lets it gather the folder's files. FindOnly
 * and FindReplace then run over that list by ForEachText, so a folder has to be chosen before
 * either finds anything to do.
 */
#include "tools/files/PrefabReplacer.h"

#include <filesystem>

#include "core/ExtensionMethod.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "tools/files/FileBrowserPanel.h"
#include "tools/files/WorkFolder.h"

COMPONENT(PrefabReplacer);

static std::string NameOfFile(const std::string& path) { return std::filesystem::path(path).filename(); }

void PrefabReplacer::Describe(Fields& field) {
    FIELDS(field, _browserPanel, FindStringInput, ReplaceStringInput, file, folder, back, drive, _buttons);
}

void PrefabReplacer::Start() {
    auto browser = std::make_unique<FileBrowser2>(Files::ContentFolder() + "/Prefabs", FileBrowser2::ONE_COLUMN);
    browser->searchPattern = "*.template";
    browser->fileTexture = file;
    browser->directoryTexture = folder;
    browser->backTexture = back;
    browser->driveTexture = drive;
    browser->isAutoRefresh = false;
    browser->isFolderSelect = true;
    _browserPanel->browser = std::move(browser);
    _browserPanel->onClosed = [this] { OnBrowserClosed(); };
}

void PrefabReplacer::OnButtonEvent(Button& button) {
    for (size_t i = 0; i < _buttons.size(); ++i)
        if (_buttons[i] == &button) OnSelectButton(int(i) + 1);
}

void PrefabReplacer::OnSelectButton(int index) {
    // The buttons do nothing while the folder browser is open.
    if (_browserPanel->gameObject->IsActiveSelf()) return;
    if (index == 1) SelectFolder();
    if (index == 2) FindReplace();
    if (index == 3) FindOnly();
}

void PrefabReplacer::SelectFolder() { _browserPanel->gameObject->SetActive(true); }

void PrefabReplacer::OnBrowserClosed() {
    FileBrowser2& browser = *_browserPanel->browser;
    if (browser.outputFile) {
        Log::Warning("Select Prefab File! Please Select Folder");
        // A file is no answer here. The panel stays open, and the result is cleared so that it
        // can't lead a later call into this branch again.
        browser.outputFile.reset();
    } else if (browser.outputDir) {
        _browserPanel->gameObject->SetActive(false);
        // Choosing the same folder again keeps the list gathered before, without reading the
        // folder anew.
        if (*browser.outputDir == selectedFolderName) return;
        browser.ClearAllFileList();
        browser.GetAllFileListInDirectory(*browser.outputDir);
        selectedFolderName = *browser.outputDir;
        Log::Warning(Text::Format("Find ({0}) files in ({1}) Folder.",
                                  browser.AllFiles() ? int(browser.AllFiles()->size()) : 0,
                                  NameOfFile(selectedFolderName)));
    }
}

bool PrefabReplacer::ForEachText(const std::function<void(const std::string&, const std::string&)>& use) const {
    // The list must exist, which both callers check before they come here.
    for (const std::string& path : *_browserPanel->browser->AllFiles()) {
        const std::string text = Files::Read(path).value_or("");
        // An empty file counts as unreadable too, and ends the run. Files before it have been
        // handled by then, so a replacement in them is already written.
        if (ExtensionMethod::IsNullOrEmpty(text)) {
            Log::Error(Text::Format("Failed to read {0} file", NameOfFile(path)));
            return false;
        }
        use(path, text);
    }
    return true;
}

void PrefabReplacer::FindOnly() {
    const std::string& find = FindStringInput->GetText();
    if (!_browserPanel->browser->AllFiles()) return Log::Warning("Not Found prefab file");
    if (ExtensionMethod::IsNullOrEmpty(find)) return Log::Error("Please Input Find Keyword!");
    const bool isComplete = ForEachText([&](const std::string& path, const std::string& text) {
        if (Text::Contains(text, find))
            Log::Warning(Text::Format("<color=#0000FF>Found the String from the {0} top</color>", path));
    });
    if (isComplete) Log::Error("완료!");
}

void PrefabReplacer::FindReplace() {
    const std::string &find = FindStringInput->GetText(), &by = ReplaceStringInput->GetText();
    if (!_browserPanel->browser->AllFiles()) return Log::Warning("Not Found prefab file");
    // An empty replacement is refused as well, so a text can't be deleted this way.
    if (ExtensionMethod::IsNullOrEmpty(find) || ExtensionMethod::IsNullOrEmpty(by))
        return Log::Error("Please Input Find and Replace Keyword!");
    ForEachText([&](const std::string& path, const std::string& text) { ReplaceIn(path, text, find, by); });
}

void PrefabReplacer::ReplaceIn(const std::string& path, std::string text, const std::string& find,
                               const std::string& by) {
    const size_t largest = text.size() + MOST_GROWTH;
    int passes = 0;
    // One pass can put together a new match from what it leaves. To replace "ab" by "b" in "aab"
    // takes two passes, over "ab" to "b".
    for (; Text::Contains(text, find); ++passes) {
        // A text replaced by itself neither vanishes nor grows, so this limit ends the loop. The
        // text reached by then is still written below.
        if (passes == MOST_PASSES) {
            Log::Warning(Text::Format("Too Many ({1}) Keyword in {0}", NameOfFile(path), passes));
            break;
        }
        text = Text::Replace(text, find, by);
        // A replacement that holds the searched text grows with each pass. With "a" by "aa", a
        // file with a single "a" passes the limit in the 21st pass, and nothing is written.
        if (text.size() > largest)
            return Log::Error(Text::Format("{0} would grow without end, and stays as it is", path));
    }
    if (passes > 0 && WorkFolder::Write(path, text))
        Log::Warning(
            Text::Format("<color=#0000FF>Replaced All : {0} occurrences was placed in {1}</color>", passes, path));
}
