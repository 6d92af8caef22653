/*
 * Works out which folder holds the player's pictures, writes a path as a file address, and opens
 * that folder on the desktop. What Use has stored is asked first: an empty folder falls back to
 * the one the desktop names, an empty function to SDL. The two fall back independently of each
 * other.
 */
#include "engine/platform/Pictures.h"

#include <SDL.h>

#include <cstdlib>

#include "engine/Single.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/HomeFolder.h"
#include "engine/values/Text.h"

namespace {

constexpr const char* NAME = "Sweet Kitchen";

struct Given {
    std::string folder;
    std::function<void()> show;
};

// An unset variable reads as an empty one, since a string can't be made from the null that getenv
// returns.
std::string Variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

// Desktops keep the folder's name, in the player's language, in a file of shell variables.
std::string PlayersFolder() {
    constexpr std::string_view KEY = "XDG_PICTURES_DIR", HOME = "$HOME";
    if (const std::string given = Variable(KEY.data()); given.starts_with('/')) return given;
    const std::string home = Files::HomeFolder(), settings = Variable("XDG_CONFIG_HOME");
    const std::string file = (settings.empty() ? home + "/.config" : settings) + "/user-dirs.dirs";
    // The line XDG_PICTURES_DIR="$HOME/Bilder" splits at its quotes, so the second part is
    // $HOME/Bilder, which becomes /home/anna/Bilder. A missing file reads as empty and leads to
    // the default below.
    for (const std::string& line : Text::Split(Files::Read(file).value_or(""), '\n')) {
        const auto parts = Text::Split(line, '"');
        if (!line.starts_with(KEY) || parts.size() < 2) continue;
        if (parts[1].starts_with(HOME)) return home + parts[1].substr(HOME.size());
        if (parts[1].starts_with('/')) return parts[1];
    }
    return home + "/Pictures";
}

}  // namespace

std::string Pictures::Folder() {
    const std::string& given = Single<Given>().folder;
    return given.empty() ? PlayersFolder() + "/" + NAME : given;
}

std::string Pictures::AddressOf(const std::string& path) {
    constexpr std::string_view PLAIN = "/-._~0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    std::string address = "file://";
    // This goes byte by byte, so a letter of two bytes in UTF-8 becomes two escapes. The slash is
    // kept because it separates folders.
    for (const char c : path)
        if (PLAIN.find(c) != PLAIN.npos) address += c;
        else address += "%" + Crypto::ToHex({&c, 1});
    return address;
}

bool Pictures::OpenFolder() {
    const std::string folder = Folder();
    if (!Files::FolderExists(folder)) return false;
    const auto& show = Single<Given>().show;
    if (!show) return SDL_OpenURL(AddressOf(folder).c_str()) == 0;
    show();
    return true;
}

void Pictures::Use(std::string folder, std::function<void()> show) {
    Single<Given>() = {std::move(folder), std::move(show)};
}
