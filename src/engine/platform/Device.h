#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// The machine that the game runs on.
namespace Device {

// "WIFI", or "NOT_CONNECTED" without a network.
std::string NetworkStatus();
// Overrides the real status, for tests and the local server; nullopt ends that.
void SetNetworkStatus(std::optional<std::string> status);
bool IsNetworkStatusGiven();

std::string Model();
std::string OperatingSystem();
float DotsPerInch();
std::string Language();  // two letters: "en"
std::string Country();   // "US"
int MemoryMegabytes();
std::int64_t UsedMemory();  // bytes that this program takes
std::string UniqueId();     // the same at every start

// Opens a page in the player's browser. False for anything but http and https.
bool OpenAddress(const std::string& address);
// Replaces the system browser, until the engine is reset.
void SetBrowser(std::function<void(const std::string& address)> open);

std::string Clipboard();
void SetClipboard(const std::string& text);

}  // namespace Device
