/*
 * Reads, writes and finds files through POSIX calls and std::filesystem, and tells of failure by
 * its results. A whole file is written under a neighbouring name and then renamed over the target,
 * while threads that write the same path wait for each other. Built-in content is found through an
 * index by lower-case path, which the first search builds and later ones share. The save,
 * temporary and content folders are kept in variables of this file and worked out on first use,
 * unless they were set before.
 */
#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <condition_variable>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <mutex>
#include <set>
#include <unordered_map>

#include "engine/files/Crypto.h"
#include "engine/files/HomeFolder.h"
#include "engine/values/Text.h"

namespace fs = std::filesystem;

namespace {

const char* const GAME_FOLDER = "sweet-kitchen";

// An empty string or list means "not worked out yet"; the functions that hand these out fill them.
std::string saveFolder;
std::string temporaryFolder;
std::vector<std::string> contentFolders;

// Full paths of the built-in content by their lower-case path below the content folder.
using ContentIndex = std::unordered_map<std::string, std::string>;
// Held while the index is checked and built. Searches then read the map without it, so the content
// folders must not be changed while another thread searches.
std::mutex contentLock;
ContentIndex contentIndex;
bool contentIndexed = false;

std::string FolderFromEnvironment(const char* variable, const std::string& otherwise) {
    const char* value = std::getenv(variable);
    return value && value[0] == '/' ? value : otherwise;  // the XDG rules ignore relative paths
}

// The rights are set even if the folder was there before: only its owner may list, enter or change
// it.
void MakePrivateFolder(const std::string& folder) {
    Files::MakeFolder(folder);
    chmod(folder.c_str(), S_IRWXU);
}

// Where built-in content lies

// The program stands two folders below the work tree: build/play/game.
const std::vector<std::string>& ContentFolders() {
    if (contentFolders.empty()) {
        std::error_code failed;
        // /w/build/play/game loses two parts and leaves /w/build, so the folders are /w/content
        // and /w/build/content. Their order counts: ContentFolder gives the first, and the index
        // prefers it.
        const fs::path build = fs::read_symlink("/proc/self/exe", failed).parent_path().parent_path();
        contentFolders = {build.parent_path() / "content", build / "content"};
    }
    return contentFolders;
}

// The folder of a live event is built like the content folder: events/punch/art/machine.png stands for art/machine.png.
std::string_view WithoutEventFolder(std::string_view path) {
    static constexpr std::string_view EVENTS = "events/";
    // The search starts behind "events/", so a file directly in that folder has no second slash
    // and keeps its whole path. The path is not yet in lower case here, so only "events/" in small
    // letters is recognised.
    const std::size_t slash = path.starts_with(EVENTS) ? path.find('/', EVENTS.size()) : path.npos;
    return slash == path.npos ? path : path.substr(slash + 1);
}

const ContentIndex& IndexedContent() {
    const std::lock_guard lock(contentLock);
    if (contentIndexed) return contentIndex;
    contentIndex.clear();
    for (const std::string& folder : ContentFolders()) {
        // With an error code a folder that isn't there ends the loop instead of throwing, and the
        // next folder is still searched.
        std::error_code failed;
        for (fs::recursive_directory_iterator entry(folder, failed), end; !failed && entry != end;
             entry.increment(failed))
            if (std::error_code unreadable; entry->is_regular_file(unreadable)) {
                const std::string path = entry->path();
                // Skips the folder and the slash behind it, which is why content folders must be
                // given without a "/" at the end.
                const std::string_view below = std::string_view(path).substr(folder.size() + 1);
                // emplace keeps the first entry for a key, so a file in an earlier folder hides
                // one of the same path in a later folder. Within one folder the order of the walk
                // is unspecified; don't rely on which of two equal keys wins.
                contentIndex.emplace(Text::ToLower(WithoutEventFolder(below)), path);
            }
    }
    contentIndexed = true;
    return contentIndex;
}

// Safe writing

bool WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        // write may take only a part of the bytes; the loop goes on with the rest. A signal that
        // came before any byte was written is no failure.
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        // Zero counts as failure too, or the loop might never end.
        if (written <= 0) return false;
        bytes.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

bool MakeFolderOf(const std::string& path) {
    // Without a slash the file lies in the current folder, with the only slash in front it lies in
    // the root; neither needs making.
    const std::size_t slash = path.rfind('/');
    return slash == std::string::npos || slash == 0 || Files::MakeFolder(path.substr(0, slash));
}

bool FlushFolderOf(const std::string& path) {
    const std::size_t slash = path.rfind('/');
    // A new name is an entry of the folder, so it needs an fsync of the folder besides that of the
    // file. The slash is kept so that "/a" gives "/" and not an empty name.
    const std::string folder = slash == std::string::npos ? "." : path.substr(0, slash + 1);
    const int file = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    const bool flushed = file >= 0 && fsync(file) == 0;
    if (file >= 0) close(file);
    return flushed;
}

// Two threads that write the same file take turns, since they share its temporary name.
class WritingTurn {
public:
    explicit WritingTurn(const std::string& path) : _path(path) {
        std::unique_lock lock(All().lock);
        // insert succeeds only if nobody has the path, so the condition tests and takes the turn
        // in one step under the lock.
        All().isFree.wait(lock, [&] { return All().busy.insert(_path).second; });
    }
    ~WritingTurn() {
        {
            const std::lock_guard lock(All().lock);
            All().busy.erase(_path);
        }
        // Wakes all, since the waiting threads may want different paths and a single wake-up could
        // reach one that still can't go on.
        All().isFree.notify_all();
    }
    WritingTurn(const WritingTurn&) = delete;
    WritingTurn& operator=(const WritingTurn&) = delete;

private:
    struct Turns {
        std::mutex lock;
        std::condition_variable isFree;
        std::set<std::string> busy;
    };
    static Turns& All() {
        static auto* const turns = std::make_unique<Turns>().release();  // some write to the very end
        return *turns;
    }

    // Only a reference: the string must outlive the turn, as the parameter of Files::Write does.
    const std::string& _path;
};

}  // namespace

// The game's folders

const std::string& Files::SaveFolder() {
    if (saveFolder.empty()) {
        // XDG_DATA_HOME=/data gives /data/sweet-kitchen; without it the folder lies in
        // .local/share of the home folder.
        saveFolder = FolderFromEnvironment("XDG_DATA_HOME", Files::HomeFolder() + "/.local/share") + "/" + GAME_FOLDER;
        MakePrivateFolder(saveFolder);
    }
    return saveFolder;
}

const std::string& Files::TemporaryFolder() {
    if (temporaryFolder.empty()) {
        temporaryFolder = FolderFromEnvironment("XDG_CACHE_HOME", Files::HomeFolder() + "/.cache") + "/" + GAME_FOLDER;
        MakePrivateFolder(temporaryFolder);
    }
    return temporaryFolder;
}

const std::string& Files::ContentFolder() { return ContentFolders().front(); }

// Leaves the rights of the folder alone, unlike the folder that SaveFolder makes itself.
// Preferences notice the new path at their next use.
void Files::UseSaveFolder(std::string folder) {
    saveFolder = std::move(folder);
    MakeFolder(saveFolder);
}

void Files::UseTemporaryFolder(std::string folder) {
    temporaryFolder = std::move(folder);
    MakeFolder(temporaryFolder);
}

// The old index stays until the next search, which clears and rebuilds it. An empty list brings
// back the default folders.
void Files::UseContentFolders(std::vector<std::string> folders) {
    contentFolders = std::move(folders);
    contentIndexed = false;
}

// Reading and changing

std::optional<std::string> Files::Read(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return std::nullopt;
    struct stat status {};
    std::string bytes;
    // A folder can be opened for reading too, so the kind is checked here. An empty file gives an
    // empty string, not none.
    bool good = fstat(file, &status) == 0 && S_ISREG(status.st_mode);
    if (good) bytes.resize(static_cast<std::size_t>(status.st_size));
    std::size_t done = 0;
    while (good && done < bytes.size()) {
        // One read may bring less than asked for. The size was taken once, so bytes added to the
        // file later are left out.
        const ssize_t got = read(file, bytes.data() + done, bytes.size() - done);
        if (got < 0 && errno == EINTR) continue;
        if (got == 0) break;  // somebody made it shorter meanwhile
        good = got > 0;
        if (good) done += static_cast<std::size_t>(got);
    }
    close(file);
    if (!good) return std::nullopt;
    bytes.resize(done);
    return bytes;
}

bool Files::Write(const std::string& path, std::string_view bytes, EWrite how) {
    if (path.empty() || !MakeFolderOf(path)) return false;
    // Must come before the open: a second writer would otherwise truncate the same ".new" file
    // while the first still fills it.
    const WritingTurn turn(path);
    const std::string fresh = path + ".new";
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0) return false;
    bool good = WriteAll(file, bytes);
    // The bytes must reach the disk before the rename does, or a power cut could leave the final
    // name on an incomplete file.
    if (good && how == EWrite::FOR_GOOD) good = fsync(file) == 0;
    // close stands first so that it runs even after a failure; its own error counts as well.
    good = close(file) == 0 && good;
    good = good && rename(fresh.c_str(), path.c_str()) == 0;
    if (!good) unlink(fresh.c_str());
    // When only the flush of the folder fails, the answer is false although the new file is
    // already in place.
    return good && (how == EWrite::FAST || FlushFolderOf(path));
}

// Writes straight to the file, without a temporary name or a turn. A kill can leave a part of the
// bytes at the end, so the reader must be able to recognise that.
bool Files::Append(const std::string& path, std::string_view bytes) {
    if (!MakeFolderOf(path)) return false;
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0644);
    if (file < 0) return false;
    const bool good = WriteAll(file, bytes);
    return close(file) == 0 && good;
}

bool Files::Copy(const std::string& from, const std::string& to) {
    const auto bytes = Read(from);
    return bytes && Write(to, *bytes);
}

// rename can't cross from one file system to another; such a move gives false and leaves the
// source.
bool Files::Move(const std::string& from, const std::string& to) {
    return MakeFolderOf(to) && rename(from.c_str(), to.c_str()) == 0;
}

bool Files::Remove(const std::string& path) { return unlink(path.c_str()) == 0 || errno == ENOENT; }

bool Files::RemoveFolder(const std::string& path) {
    std::error_code failed;
    fs::remove_all(path, failed);
    return !failed;
}

// create_directories also answers false for a folder that is already there, so the last check
// decides. A file of that name gives false.
bool Files::MakeFolder(const std::string& path) {
    std::error_code failed;
    fs::create_directories(path, failed);
    return fs::is_directory(path, failed);
}

// What is there

bool Files::Exists(const std::string& path) {
    struct stat status {};
    return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

bool Files::FolderExists(const std::string& path) {
    struct stat status {};
    return stat(path.c_str(), &status) == 0 && S_ISDIR(status.st_mode);
}

std::optional<std::uint64_t> Files::Size(const std::string& path) {
    struct stat status {};
    if (stat(path.c_str(), &status) != 0 || !S_ISREG(status.st_mode)) return std::nullopt;
    return static_cast<std::uint64_t>(status.st_size);
}

std::vector<std::string> Files::List(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code failed;
    for (fs::directory_iterator entry(folder, failed), end; !failed && entry != end; entry.increment(failed))
        if (std::error_code unreadable; entry->is_regular_file(unreadable)) names.push_back(entry->path().filename());
    // The folder is walked in no fixed order. The sort compares bytes, so "Z.png" comes before
    // "a.png".
    std::sort(names.begin(), names.end());
    return names;
}

// Names from outside

std::string Files::SafeName(std::string_view text) {
    static constexpr std::size_t LONGEST = 100;
    const auto isPlain = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-' ||
               c == '.';
    };
    // The ban on a dot in front keeps out ".", ".." and hidden names.
    if (!text.empty() && text.size() <= LONGEST && text[0] != '.' && std::all_of(text.begin(), text.end(), isPlain))
        return std::string(text);
    // No plain name holds a "~", so the two kinds never meet.
    std::string name(text.substr(0, LONGEST / 2));
    // "../x" becomes "___x", then "~" and 32 digits of the hash. The hash covers the whole text,
    // so long texts with the same beginning still differ. The result has at most 50 + 1 + 32 = 83
    // characters.
    std::replace_if(
        name.begin(), name.end(), [&](char c) { return !isPlain(c) || c == '.'; }, '_');
    return name + "~" + Crypto::Sha256Hex(text).substr(0, 32);
}

// Built-in content

std::optional<std::string> Files::FindContent(std::string_view path,
                                              std::initializer_list<std::string_view> extensions) {
    const ContentIndex& index = IndexedContent();
    const std::string lower = Text::ToLower(path);
    // The order of the extensions decides before that of the folders: with {".png", ".jpg"} a .png
    // in the second folder wins over a .jpg in the first.
    for (const std::string_view extension : extensions)
        if (const auto found = index.find(lower + Text::ToLower(extension)); found != index.end()) return found->second;
    return std::nullopt;
}

std::optional<std::string> Files::ReadContent(std::string_view path,
                                              std::initializer_list<std::string_view> extensions) {
    const auto found = FindContent(path, extensions);
    return found ? Read(*found) : std::nullopt;
}

std::vector<std::string> Files::ListContent(std::string_view folder) {
    const std::string below = folder.empty() ? "" : Text::ToLower(folder) + "/";
    std::vector<std::string> paths;
    // For "art" the prefix is "art/": "art/a.png" counts, "art/old/a.png" has another slash and
    // doesn't. The key has lost its capitals, so as many characters are taken from the end of the
    // full path: key "art/machine.png" gives "art/Machine.png", without any event folder.
    for (const auto& [lower, path] : IndexedContent())
        if (lower.starts_with(below) && lower.find('/', below.size()) == std::string::npos)
            paths.push_back(path.substr(path.size() - lower.size()));
    std::sort(paths.begin(), paths.end());
    return paths;
}
