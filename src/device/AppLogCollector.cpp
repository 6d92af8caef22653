/*
 * EnableRemoteReport makes OnApplicationLog a listener of the log. It drops the milder levels,
 * masks the text, and uses the hashes in _reportedHashes to tell a new error from a repeated one.
 * Then it hands the error to SendToSlack, SendToMonitor and, by setting, ServerLog. RecordReport
 * both asks and remembers, so it may be called just once for each log line.
 */
#include "device/AppLogCollector.h"

#include <algorithm>
#include <utility>

#include "account/SNS.h"
#include "core/ExtensionMethod.h"
#include "core/logging/QorRemoteReporter.h"
#include "core/logging/Secrets.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "device/VellicorNativeExtension.h"
#include "engine/Time.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/network/Http.h"
#include "engine/network/HttpRequest.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"
#include "server/ServerLog.h"
#include "server/ServerRequestManager.h"
#include "storage/KeySettings.h"
#include "storage/LocalDataManager.h"

namespace {

using QorLog::QorRemoteReporter;

std::string OrUnknown(const std::string& text) { return text.empty() ? "UNKNOWN" : text; }

// "02:05:09", and "1.02:05:09" after a day.
std::string RunningTime() {
    // 7509 seconds give the first form and 93909 the second, where a whole day is split off before
    // the hours.
    const TimeSpan time = TimeSpan::FromSeconds(Time::real);
    return (time.Days() > 0 ? Text::From(time.Days()) + "." : "") +
           Text::Format("{0:00}:{1:00}:{2:00}", time.Hours(), time.Minutes(), time.Seconds());
}

std::string PlayerAndDevice() {
    constexpr int GRAPHICS_MEGABYTES = 0;  // the drawing device doesn't tell
    // There may be no user yet; the id and name then read UNKNOWN, so that a report can be made at
    // any time.
    const SNS::User* me = SNS::me();
    return Text::Format("userId: {0}\nplatformId: {1}\nname: {2}\ndevice: {3}\nnetwork: {4}\nos: {5}\n"
                        "memory: (sys: {6}MB, gpu: {7} {8}MB)\nrunningTime: {9}\nlanguage: (sys: {10}, config: {11})",
                        OrUnknown(ServerModel::Instance().user_id()), OrUnknown(me ? me->id : ""),
                        OrUnknown(me ? me->nickname : ""), Device::Model(),
                        VellicorNativeExtension::Instance().GetNetworkStatus(), Device::OperatingSystem(),
                        Device::MemoryMegabytes(), DrawingDevice::Name(), GRAPHICS_MEGABYTES, RunningTime(),
                        Device::Language(), LocalDataManager::Instance().GetLanguage());
}

constexpr Setting MONITOR_URL{"monitor_url", ""};  // who takes errors, in place of the one in Keys.json

// "" for none.
std::string MonitorAddress() {
    const std::string host = KeySettings::Get("MONITOR_HOST");
    const std::string builtIn = host.empty() ? "" : "https://" + host + "/prod/reportV1";
    // A given setting replaces the built-in address as a whole, including its path. With neither a
    // setting nor a host the result is empty, and SendToMonitor sends nothing.
    return MONITOR_URL.IsGiven() ? MONITOR_URL() : builtIn;
}

}  // namespace

void AppLogCollector::Initialize(bool error, bool exception, bool assertion, bool warning, bool debug) {
    // The array is indexed by ELog, whose order differs from that of the parameters: exception
    // comes second there but takes the last place here.
    _logLevel = {error, assertion, warning, debug, exception};
}

bool AppLogCollector::IsEnabled(ELog level) const {
    // The range is tested first, so a level outside the array counts as disabled instead of
    // reading past its end.
    return size_t(level) < _logLevel.size() && _logLevel[size_t(level)];
}

void AppLogCollector::EnableRemoteReport(bool enable) {
    // The old listener goes first, even when enabling. Otherwise a second call would leave two of
    // them, and each error would be handled twice. The exchange also resets the number to 0, so it
    // isn't stopped again later.
    Log::StopListening(std::exchange(_listener, 0));
    if (!enable) return;
    _listener = Log::Listen(
        WhileThere(*this, [this](const Log::Line& line) { OnApplicationLog(line.text, line.callStack, line.level); }));
}

static constexpr Setting MONITOR_ON{"monitor_on", false};  // true: errors are also sent to the game server

// Players' builds tell the monitor of each error once. Developers' builds tell the chat once, and the monitor each
// time.
void AppLogCollector::OnApplicationLog(const std::string& content, const std::string& stackTrace, ELog level) {
    if (level == ELog::WARNING || level == ELog::LOG) return;
    // The text alone identifies an error: the same message from two places counts as one. The
    // stack trace stands in only when there is no text.
    const int hash = QorRemoteReporter::HashOf(content.empty() ? stackTrace : content);
    const std::string kind(Log::LevelName(level)), masked = Secrets::Mask(content);
    const bool isService = QorBuildSettings::IsService();
    if (!isService && IsIgnored(content)) return;
    // The error is recorded even if the chat has no address, since RecordReport runs before
    // SendToSlack looks for one.
    if (!isService && RecordReport(hash)) SendToSlack(kind, masked, stackTrace);

    // The order of the tests matters. In players' builds an error without a user id is not
    // recorded, so it can still be reported when it recurs after login. In developers' builds
    // RecordReport must not be asked again, because the call above has already stored the hash and
    // the answer would be false.
    if (ServerModel::Instance().user_id().empty() || (isService && !RecordReport(hash))) return;
    const Json logData = Json::Object().Set("content", masked).Set("stack_trace", stackTrace);
    SendToMonitor(logData.Write(), Json::Object().Set("type", kind));
    if (MONITOR_ON()) ServerLog::SendLog(EServerMethod::LOGS_STATS, kind, logData, true);
}

bool AppLogCollector::IsIgnored(std::string_view content) {
    return std::ranges::any_of(IGNORED_CONTENT, [&](std::string_view noise) { return Text::Contains(content, noise); });
}

// The insertion succeeds only for a hash that is not yet in the set, so asking a second time gives
// false.
bool AppLogCollector::RecordReport(int reportId) { return _reportedHashes.insert(reportId).second; }

void AppLogCollector::SendToSlack(const std::string& logType, const std::string& content,
                                  const std::string& stackTrace) {
    const std::string address = QorBuildSettings::SLACK_CHANNEL_URL();
    if (address.empty()) return;
    Json attachments = QorRemoteReporter::ErrorAttachments(logType, content, stackTrace);
    attachments.Add(QorRemoteReporter::InfoAttachment("Additional Info", PlayerAndDevice()));
    const std::string headline = Text::Format("`{0}` `{1}` `{2}` `{3}`", QORCommon::osKey, SNS::platform(),
                                              QorBuildSettings::DEPLOY_LEVEL(), QorBuildSettings::CLIENT_VERSION());
    HttpRequest request(address, "POST");
    // The whole message travels as JSON text inside one form field.
    request.AddField("payload", Json::Object().Set("text", headline).Set("attachments", attachments).Write());
    request.SetTimeLimit(QorRemoteReporter::TIME_LIMIT_SECONDS);
    Http::Send(std::move(request));
}

void AppLogCollector::SendToMonitor(const std::string& message, const Json& subData) {
    const std::string address = MonitorAddress();
    if (address.empty()) return;
    HttpRequest request(address, "POST");
    request.AddField("game_id", QorBuildSettings::XPROMO_APP_ID);
    request.AddField("user_id", ServerRequestManager::Instance().userId());
    request.AddField("version", QorBuildSettings::CLIENT_VERSION());
    request.AddField("message", message);
    // Without extra data the field is sent empty rather than as the text of an empty Json.
    request.AddField("report_data", subData.Count() > 0 ? subData.Write() : "");
    request.AddField("device_id", Device::UniqueId());
    request.AddField("device_name", Device::Model());
    request.AddField("country", SNS::me() ? SNS::me()->countryISO : "");
    request.AddField("lang", Device::Language());
    request.AddField("osver", ExtensionMethod::ParseOSVersion(Device::OperatingSystem()));
    request.AddField("os", QORCommon::osKey);
    request.AddField("market", QORCommon::currentMarketId());
    request.SetTimeLimit(QorRemoteReporter::TIME_LIMIT_SECONDS);
    // The request is moved away and must not be used afterwards. No callback is given, so a failed
    // report goes unnoticed here.
    Http::Send(std::move(request));
}
