/*
 * Guards what the tools write: a path is resolved and compared with three folders before the write
 * is tried, and each refusal or failure is logged.
 */
#include "tools/files/WorkFolder.h"

#include <algorithm>
#include <filesystem>

#include "engine/Log.h"
#include "engine/files/Files.h"

// Links and ".." are followed first, so that no path leads out in disguise.
static bool LiesIn(const std::string& folder, const std::string& path) {
    std::error_code error;
    // The folder itself has to exist, or nothing lies in it. The path may end in parts that don't
    // exist yet, so new files pass.
    const auto outer = std::filesystem::canonical(folder, error);
    if (error) return false;
    const auto inner = std::filesystem::weakly_canonical(path, error);
    // Whole parts of the path are compared, so "/a/game" doesn't hold "/a/game2/x".
    return !error && std::mismatch(outer.begin(), outer.end(), inner.begin(), inner.end()).first == outer.end();
}

std::string WorkFolder::Path() {
    const std::string& content = Files::ContentFolder();
    return content.substr(0, content.rfind('/'));
}

bool WorkFolder::Holds(const std::string& path) {
    return LiesIn(Path(), path) || LiesIn(Files::SaveFolder(), path) || LiesIn(Files::TemporaryFolder(), path);
}

bool WorkFolder::Write(const std::string& path, std::string_view text) {
    if (!Holds(path)) Log::Error(path + " is no file of this project, and stays as it is");
    else if (Files::Write(path, text)) return true;
    else Log::Error("Can't write " + path);
    return false;
}
