#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/drawing/Sprite.h"

// What a row of the browser shows.
struct BrowserContent {
    std::string text;
    Ref<Sprite> icon;  // may be null
};

struct FileInformation2 {
    std::string fi;  // its full path
    BrowserContent gc;
};
struct DirectoryInformation2 {
    std::string di;
    BrowserContent gc;
};

// Where the browser draws itself. It names all its controls in every pass, and is told which of them was pressed since
// the last one; whoever implements this changes the real controls only when they differ.
class IBrowserGui {
public:
    enum class EColumn { FOLDERS, FILES };
    enum class EButton { SEARCH, SELECT, CANCEL };

    virtual ~IBrowserGui() = default;
    virtual void Begin(const Rect& area, bool hasTwoColumns, const std::string& title) = 0;
    virtual bool Row(EColumn column, const BrowserContent& content, Color tint = {}) = 0;
    virtual void Note(const std::string& text) = 0;                // in the place of the search field
    virtual std::string SearchField(const std::string& text) = 0;  // what it holds now
    virtual bool Button(EButton button) = 0;
    virtual void End() = 0;
};

// Looks through folders, and lets one pick a file or a folder. FileBrowserPanel shows it.
class FileBrowser2 {
public:
    static constexpr int TWO_COLUMNS = 0, ONE_COLUMN = 1;

    explicit FileBrowser2(std::string folder, int layout = ONE_COLUMN, Rect area = {});  // no area is the whole screen
    explicit FileBrowser2(Rect area) : FileBrowser2(CurrentFolder(), ONE_COLUMN, area) {}
    explicit FileBrowser2(int layout = ONE_COLUMN) : FileBrowser2(CurrentFolder(), layout) {}
    ~FileBrowser2();  // ends a search that still runs

    std::string name = "File Browser";
    Ref<Sprite> fileTexture, directoryTexture, backTexture, driveTexture;
    Color selectedColor{0.5f, 0.5f, 0.9f, 1};
    std::string searchPattern = "*.txt";  // of the files that are listed
    bool showSearch = false, searchRecursively = false;
    bool isAutoRefresh = true;  // follows what happens to the folder
    bool isFolderSelect = false;

    std::optional<std::string> outputFile, outputDir;  // what was pressed last

    void setDirectory(std::string path);
    void setLayout(int type) { layout = type; }
    void setGUIRect(Rect area) { guiSize = area; }
    int layoutType() const { return layout; }
    bool isVisible() const { return visible; }

    // One pass. True when "Select" or "Cancel" was pressed; after "Cancel" there is no output file.
    bool draw(IBrowserGui& gui);

    void getFileList(const std::string& folder);
    const std::vector<FileInformation2>& Files() const { return files; }

    // All files of a folder and of those inside it that match the pattern. They add up until they are cleared.
    void GetAllFileListInDirectory(const std::string& folder);
    void ClearAllFileList();
    const std::optional<std::vector<std::string>>& AllFiles() const { return all_files; }

    // Looks for the text of the search field, on a thread of its own.
    void searchFileList(const std::string& folder);
    bool IsSearching() const;
    static std::vector<std::string> searchDirectory(const std::string& folder, const std::string& pattern,
                                                    bool recursive = false);

    static float brightness(Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b; }
    std::string ToString() const;

    std::string searchBarString;

private:
    struct Search;

    static std::string CurrentFolder();
    void TakeFoundFiles();
    FileInformation2 FileEntry(const std::string& path) const;
    void drawNavigation(IBrowserGui& gui);
    void drawFileList(IBrowserGui& gui);
    void drawSearchField(IBrowserGui& gui);
    void drawSearchMessage(IBrowserGui& gui) const;

    Rect guiSize;
    int layout;
    std::string currentDirectory;
    DirectoryInformation2 parentDir;
    std::vector<FileInformation2> files;
    std::vector<DirectoryInformation2> directories, drives;
    bool showDrives = false;
    int selectedFile = -1;
    bool getFiles = true;  // the folder is still to be listed
    bool visible = false;
    std::optional<std::vector<std::string>> all_files;

    std::unique_ptr<Search> _search;  // also holds back the automatic refresh while its finds are shown
};
