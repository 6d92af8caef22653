#pragma once

#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Json;

namespace QorLog {

// Posts exceptions to the developers' chat, each call stack once, with their secrets masked. Any thread may report.
class QorRemoteReporter {
public:
    static constexpr double TIME_LIMIT_SECONDS = 10;

    explicit QorRemoteReporter(std::string remoteUrl) : RemoteUrl(std::move(remoteUrl)) {}  // "" for no reports

    void Report(std::string_view condition, const std::string& callStack);
    void SetupAddtionalData(std::string title, std::string contents);  // goes with every later report

    // The parts of a chat message.
    static Json ErrorAttachments(std::string_view title, std::string_view error, std::string_view callStack);
    static Json InfoAttachment(std::string_view title, std::string_view text);
    static int HashOf(std::string_view text);

private:
    const std::string RemoteUrl;  // holds the channel's secret, and is never logged
    std::mutex _lock;
    std::set<int> reportHashValue;
    std::vector<std::pair<std::string, std::string>> additionalDataList;  // title and contents
};

}  // namespace QorLog
