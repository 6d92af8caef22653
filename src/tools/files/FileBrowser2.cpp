/*
 * Lists folders, searches them by name and draws the result through IBrowserGui, whose answers
 * drive everything. Each draw first takes over the finds of a finished search, then rereads the
 * folder if needed, then names the controls and acts on those that were pressed. A search runs on
 * its own thread and shares nothing with the browser but its Search object. While that object
 * exists the automatic refresh rests, so that it does not replace the finds; listing a folder
 * drops it.
 */
#include "tools/files/FileBrowser2.h"

#include <fnmatch.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <thread>
#include <utility>

#include "engine/Time.h"
#include "engine/values/Text.h"

namespace fs = std::filesystem;

// The thread writes only here. It is told to stop, and waited for, before this ends.
struct FileBrowser2::Search {
    std::vector<std::string> found;
    // Set with release after the last write to found and read with acquire, so whoever sees true
    // also sees the complete list.
    std::atomic<bool> isDone = false;
    double startTime = 0;  // real seconds
    // Must stay the last member: members are destroyed in reverse order, so the thread is stopped
    // and joined while found and isDone still exist.
    std::jthread thread;
};

namespace {

bool MatchesPattern(const std::string& name, const std::string& pattern) {
    // The whole name has to match: "*.txt" takes "a.txt" but not "a.txt.bak".
    return fnmatch(pattern.c_str(), name.c_str(), 0) == 0;
}

struct FolderEntries {
    std::vector<std::string> files, folders;  // full paths in alphabetic order
};

// A folder that can't be read is an empty one.
FolderEntries ReadFolder(const std::string& folder) {
    FolderEntries entries;
    std::error_code error;
    // The overloads with an error code do not throw. If reading fails halfway, the entries
    // gathered so far are kept.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        // A link to a folder counts as a folder here, and an entry whose kind can't be found out
        // counts as a file.
        std::error_code unknown;
        (entry->is_directory(unknown) ? entries.folders : entries.files).push_back(entry->path().string());
    }
    std::ranges::sort(entries.files);
    std::ranges::sort(entries.folders);
    return entries;
}

// Links to folders are not followed: they may lead in circles.
void FindFiles(const std::string& folder, const std::string& pattern, bool recursive, const std::stop_token& stop,
               std::vector<std::string>& found) {
    // Files of a folder come before those of its inner folders. A request to stop is noticed
    // between folders, not within one; callers that pass an empty token can't stop the search.
    const FolderEntries entries = ReadFolder(folder);
    for (const std::string& path : entries.files)
        if (MatchesPattern(fs::path(path).filename(), pattern)) found.push_back(path);
    for (const std::string& inner : entries.folders) {
        std::error_code error;
        if (stop.stop_requested() || !recursive) return;
        if (!fs::is_symlink(inner, error)) FindFiles(inner, pattern, recursive, stop, found);
    }
}

std::string NameOfPath(const std::string& path) {
    const std::string name = fs::path(path).filename();
    // The root "/" has no file name, so it is shown by its whole path.
    return name.empty() ? path : name;
}

}  // namespace

FileBrowser2::FileBrowser2(std::string folder, int layout, Rect area)
    : guiSize(area), layout(layout), currentDirectory(std::move(folder)) {}

// Defined here because unique_ptr needs the complete Search to delete it, and the header only
// declares that type.
FileBrowser2::~FileBrowser2() = default;

std::string FileBrowser2::CurrentFolder() {
    std::error_code error;
    return fs::current_path(error).string();
}

void FileBrowser2::setDirectory(std::string path) {
    // Dropping a search waits for its thread, which ends once the folder it is reading is done.
    _search.reset();
    currentDirectory = std::move(path);
    getFiles = true;
}

// Listing

void FileBrowser2::getFileList(const std::string& folder) {
    // Reading the same folder again keeps the mark, or the automatic refresh would remove it in
    // the next pass. The mark is an index, not a path.
    if (folder != currentDirectory) selectedFile = -1;
    _search.reset();
    currentDirectory = folder;
    const fs::path place(folder);
    // Only a root such as "/" has no relative part. For "/home/a" the row that leads back goes to
    // "/home".
    showDrives = !place.has_relative_path();
    const std::string parent = showDrives ? folder : place.parent_path().string();
    parentDir = {parent, {NameOfPath(parent), backTexture}};
    drives = {{"/", {"/", driveTexture}}};

    const FolderEntries entries = ReadFolder(folder);
    directories.clear();
    for (const std::string& path : entries.folders) directories.push_back({path, {NameOfPath(path), directoryTexture}});
    files.clear();
    for (const std::string& path : entries.files)
        if (MatchesPattern(NameOfPath(path), searchPattern)) files.push_back(FileEntry(path));
}

FileInformation2 FileBrowser2::FileEntry(const std::string& path) const {
    return {path, {NameOfPath(path), fileTexture}};
}

void FileBrowser2::GetAllFileListInDirectory(const std::string& folder) {
    std::error_code error;
    if (!fs::is_directory(folder, error)) return;
    if (!all_files) all_files.emplace();
    FindFiles(folder, searchPattern, true, {}, *all_files);
}

void FileBrowser2::ClearAllFileList() {
    if (all_files) all_files->clear();
}

// Searching

std::vector<std::string> FileBrowser2::searchDirectory(const std::string& folder, const std::string& pattern,
                                                       bool recursive) {
    std::vector<std::string> found;
    FindFiles(folder, pattern, recursive, {}, found);
    return found;
}

bool FileBrowser2::IsSearching() const { return _search && !_search->isDone.load(std::memory_order_acquire); }

void FileBrowser2::searchFileList(const std::string& folder) {
    // Plain text is sought anywhere in the name: "map" becomes "*map*". Text with a star of its
    // own, such as "a*.txt", is used as it stands, and searchPattern plays no part.
    const std::string pattern = Text::Contains(searchBarString, "*") ? searchBarString : "*" + searchBarString + "*";
    // Replacing the object stops a search that still runs and waits for it, so there are never two
    // at once.
    _search = std::make_unique<Search>();
    _search->startTime = Time::real;
    _search->thread = std::jthread(
        [folder, pattern, recursive = searchRecursively, search = _search.get()](const std::stop_token& stop) {
            FindFiles(folder, pattern, recursive, stop, search->found);
            search->isDone.store(true, std::memory_order_release);
        });
}

void FileBrowser2::TakeFoundFiles() {
    // A joined thread is no longer joinable, which marks the finds as already taken. The search
    // itself is kept, for its presence holds back the refresh.
    if (!_search || IsSearching() || !_search->thread.joinable()) return;
    _search->thread.join();
    selectedFile = -1;
    files.clear();
    for (const std::string& path : _search->found) files.push_back(FileEntry(path));
}

// Drawing

bool FileBrowser2::draw(IBrowserGui& gui) {
    TakeFoundFiles();
    // With automatic refresh the folder is read in every pass unless there is a search; without
    // it, only after setDirectory or before the first pass.
    if (isAutoRefresh ? !_search : getFiles) getFileList(currentDirectory);
    getFiles = false;

    const bool hasTwoColumns = layout == TWO_COLUMNS;
    gui.Begin(guiSize, hasTwoColumns, currentDirectory);
    if (showSearch) drawSearchField(gui);
    // In one column the folders would stand among the words of the search message, so they are
    // left out while it shows.
    if (hasTwoColumns || !IsSearching()) drawNavigation(gui);
    if (IsSearching()) drawSearchMessage(gui);
    else drawFileList(gui);

    const bool isSelected = gui.Button(IBrowserGui::EButton::SELECT);
    const bool isCancelled = !isSelected && gui.Button(IBrowserGui::EButton::CANCEL);
    if (isCancelled) outputFile.reset();
    gui.End();
    return isSelected || isCancelled;
}

void FileBrowser2::drawNavigation(IBrowserGui& gui) {
    const auto column = layout == TWO_COLUMNS ? IBrowserGui::EColumn::FOLDERS : IBrowserGui::EColumn::FILES;
    std::optional<std::string> next;
    for (const auto& entry : showDrives ? drives : std::vector{parentDir})
        if (gui.Row(column, entry.gc)) next = entry.di;
    for (const auto& entry : directories)
        if (gui.Row(column, entry.gc)) next = outputDir = entry.di;
    // Only now, after the loops: getFileList clears directories, which the second loop walks
    // through. For the same reason next holds a copy of the path.
    if (next) getFileList(*next);
}

void FileBrowser2::drawFileList(IBrowserGui& gui) {
    const int marked = selectedFile;  // it moves with the next pass
    for (int i = 0; i < int(files.size()); ++i) {
        const auto& file = files[size_t(i)];
        if (!gui.Row(IBrowserGui::EColumn::FILES, file.gc, i == marked ? selectedColor : Color{})) continue;
        outputFile = file.fi;
        selectedFile = i;
    }
}

void FileBrowser2::drawSearchField(IBrowserGui& gui) {
    if (IsSearching()) return gui.Note("Searching For: \"" + searchBarString + "\"");
    searchBarString = gui.SearchField(searchBarString);
    if (!gui.Button(IBrowserGui::EButton::SEARCH)) return;
    // Searching for nothing leads back from the finds to the plain listing.
    if (searchBarString.empty()) getFileList(currentDirectory);
    else searchFileList(currentDirectory);
}

void FileBrowser2::drawSearchMessage(IBrowserGui& gui) const {
    const std::string sought = "\"" + searchBarString + "\"";
    const char* const words[] = {"Searching", "For", sought.c_str(), ".....", "It's", "Taking", "A", "While", "....."};
    const double seconds = Time::real - _search->startTime;
    // One more word appears with each second: after 3.5 seconds the first three are shown, and
    // none during the first second.
    for (int i = 0; i < int(std::size(words)); ++i)
        if (seconds > i + 1) gui.Row(IBrowserGui::EColumn::FILES, {words[i], nullptr});
}

std::string FileBrowser2::ToString() const {
    return Text::Format(
        "Name: {0}\nVisible: {1}\nDirectory: {2}\nLayout: {3}\nGUI Size: (x:{4}, y:{5}, width:{6}, height:{7})"
        "\nDirectories: {8}\nFiles: {9}",
        name, visible, currentDirectory, layout, guiSize.x, guiSize.y, guiSize.width, guiSize.height,
        int(directories.size()), int(files.size()));
}
