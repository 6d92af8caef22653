#include "engine/platform/Device.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <chrono>
#include <cstdlib>
#include <fstream>
#include <memory>

#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"

namespace {

std::optional<std::string> givenNetworkStatus;
std::string clipboardWithoutScreen;

struct OtherBrowser {
    std::function<void(const std::string&)> open;
};

bool HasNetwork() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return false;
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, freeifaddrs);
    for (const ifaddrs* one = first; one; one = one->ifa_next) {
        // Loopback is up even on a machine without a network, so it doesn't count.
        const bool reachesOut = (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
        // An interface can be listed without an address, so the pointer is tested before its
        // family is read.
        if (reachesOut && one->ifa_addr &&
            (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6))
            return true;
    }
    return false;
}

// "ko_KR.UTF-8", or empty when the system speaks no language in particular.
std::string SystemLocale() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && *value) {
            // The first variable that isn't empty decides alone: with LC_ALL=C and
            // LANG=ko_KR.UTF-8 the result is empty, not Korean.
            const std::string locale = value;
            // Language and Country cut at fixed places, so only two letters, an underscore and at
            // least two more characters pass. "C.UTF-8" has a 'U' in the third place and gives an
            // empty locale.
            return locale.size() >= 5 && locale[2] == '_' ? locale : "";
        }
    return "";
}

}  // namespace

std::string Device::NetworkStatus() {
    if (givenNetworkStatus) return *givenNetworkStatus;
    // Asking the system takes a while, and screens ask every frame.
    using Clock = std::chrono::steady_clock;
    static Clock::time_point nextLook;
    static bool online = false;
    // The first call looks at once, since nextLook starts at the clock's epoch. After that an
    // answer can be up to a second old.
    if (Clock::now() >= nextLook) {
        online = HasNetwork();
        nextLook = Clock::now() + std::chrono::seconds(1);
    }
    return online ? "WIFI" : "NOT_CONNECTED";
}

void Device::SetNetworkStatus(std::optional<std::string> status) { givenNetworkStatus = std::move(status); }
bool Device::IsNetworkStatusGiven() { return givenNetworkStatus.has_value(); }

std::string Device::Model() {
    static const std::string model(Text::Trim(Files::Read("/sys/class/dmi/id/product_name").value_or("")));
    return model.empty() ? "Linux" : model;
}

std::string Device::OperatingSystem() {
    utsname system{};
    uname(&system);
    return std::string(system.sysname) + " " + system.release;
}

float Device::DotsPerInch() {
    static constexpr float USUAL = 96;
    float dots = 0;
    // SDL returns 0 on success; a display that reports no density gets the usual one too.
    return SDL_GetDisplayDPI(0, &dots, nullptr, nullptr) == 0 && dots > 0 ? dots : USUAL;
}

std::string Device::Language() {
    const std::string locale = SystemLocale();
    return locale.empty() ? "en" : locale.substr(0, 2);
}

std::string Device::Country() {
    const std::string locale = SystemLocale();
    return locale.empty() ? "US" : locale.substr(3, 2);
}

int Device::MemoryMegabytes() { return SDL_GetSystemRAM(); }

std::int64_t Device::UsedMemory() {
    std::int64_t allPages = 0, pages = 0;
    // The second number in statm is the resident pages. 25,000 pages of 4,096 bytes give
    // 102,400,000. If the file can't be read, the result is 0.
    std::ifstream("/proc/self/statm") >> allPages >> pages;
    return pages * sysconf(_SC_PAGESIZE);
}

// In a file of its own: the game deletes all preferences when it starts over, and its server knows guests by this.
std::string Device::UniqueId() {
    static std::string knownPath, id;
    const std::string path = Files::SaveFolder() + "/device";
    // The id is kept for one path only, so a change of save folder makes the next call read or
    // create the id there.
    if (path == knownPath) return id;
    knownPath = path;
    id = Files::Read(path).value_or("");
    // This is also true for an empty text, so a missing file gets a new id in the same way. One
    // ASCII letter or digit is enough to keep what was read.
    if (std::ranges::none_of(id, [](unsigned char c) { return c < 128 && std::isalnum(c); })) {  // damaged
        id = Crypto::ToHex(Crypto::RandomBytes(16));
        // After a failed write the new id still holds for this run, but the next start can't find
        // it.
        if (!Files::Write(path, id, Files::EWrite::FOR_GOOD)) Log::Error("The device's id can't be written to " + path);
    }
    return id;
}

bool Device::OpenAddress(const std::string& address) {
    const std::string lower = Text::ToLower(address);
    const bool isPage = lower.starts_with("https://") || lower.starts_with("http://");
    // Refuses spaces and control characters below them. Bytes of UTF-8 letters are negative where
    // char is signed, hence the second test.
    const bool isReadable = std::all_of(address.begin(), address.end(), [](char c) { return c > ' ' || c < 0; });
    const auto& open = Single<OtherBrowser>().open;
    // The replacement browser returns nothing, so calling it counts as success. The page tests
    // come first, so it never gets an address that they refuse.
    const bool isOpened = isPage && isReadable && (open ? (open(address), true) : SDL_OpenURL(address.c_str()) == 0);
    if (!isOpened) Log::Warning("This page can't be opened: \"" + address + "\"");
    return isOpened;
}

void Device::SetBrowser(std::function<void(const std::string&)> open) { Single<OtherBrowser>().open = std::move(open); }

std::string Device::Clipboard() {
    // SDL's clipboard needs the video system, so without it the program reads back its own last
    // text.
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return clipboardWithoutScreen;
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Device::SetClipboard(const std::string& text) {
    clipboardWithoutScreen = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}
