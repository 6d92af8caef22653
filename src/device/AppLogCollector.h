#pragma once

#include <array>
#include <set>
#include <string>
#include <string_view>

#include "core/objects/Singleton.h"

class Json;

// Reports the errors and exceptions of the log, with their secrets masked: to the developers' chat, to the monitor
// and, when it asks for them, to the game server. Chat and monitor hear nothing until they have an address.
class AppLogCollector : public Singleton<AppLogCollector> {
public:
    // For those who ask IsEnabled; what is reported doesn't depend on it.
    void Initialize(bool error = true, bool exception = true, bool assertion = true, bool warning = false,
                    bool debug = false);
    bool IsEnabled(ELog level) const;

    void EnableRemoteReport(bool enable = true);
    void OnApplicationLog(const std::string& content, const std::string& stackTrace, ELog level);

    static bool IsIgnored(std::string_view content);  // noise in developers' builds
    bool RecordReport(int reportId);                  // false when it was reported before

    static void SendToSlack(const std::string& logType, const std::string& content, const std::string& stackTrace);
    static void SendToMonitor(const std::string& message, const Json& subData);

protected:
    void Awake() override { gameObject->name = "(Singleton)AppLogCollector"; }
    void OnDestroy() override { EnableRemoteReport(false); }

private:
    static constexpr std::string_view IGNORED_CONTENT[] = {"KakaoGameSDK object disabled"};

    std::array<bool, 5> _logLevel{};  // by ELog
    std::set<int> _reportedHashes;
    int _listener = 0;  // of the log; 0 for none
};
