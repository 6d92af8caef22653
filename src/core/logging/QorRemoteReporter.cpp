/*
 * Builds a chat message from an exception, its call stack and the additional data, and posts it as
 * JSON. Report may run on any thread: one lock guards the seen stacks and the additional data, and
 * the sending itself is handed to the main thread.
 */
#include "core/logging/QorRemoteReporter.h"

#include "core/logging/Secrets.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "engine/MainThread.h"
#include "engine/network/Http.h"
#include "engine/network/HttpRequest.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

namespace QorLog {

// Error and info parts are both made here, so the text of each goes through the mask.
static Json Attachment(const char* color, std::string_view title, std::string_view text) {
    return Json::Object().Set("color", color).Set("title", title).Set("text", Secrets::Mask(text));
}

void QorRemoteReporter::Report(std::string_view condition, const std::string& callStack) {
    const std::lock_guard guard(_lock);
    // The insert both tests and remembers the stack. A second exception with the same stack is
    // dropped even if its condition differs. With no address nothing is remembered.
    if (RemoteUrl.empty() || !reportHashValue.insert(HashOf(callStack)).second) return;

    const std::string headline = Text::Format("Exception Occured : {0} v{1} {2} ( {3}, {4} )", QORCommon::osKey,
                                              QorBuildSettings::CLIENT_VERSION(), QorBuildSettings::DEPLOY_LEVEL(),
                                              QorBuildSettings::BUILD_TIME(), QorBuildSettings::BUILD_MACHINE());
    Json attachments = ErrorAttachments("Exception type", condition, callStack);
    for (const auto& [title, contents] : additionalDataList) attachments.Add(InfoAttachment(title, contents));
    const Json message = Json::Object().Set("text", headline).Set("attachments", attachments);

    // The task owns copies of the address and the finished body, so it needs neither this reporter
    // nor its lock when it runs later.
    MainThread::Post([address = RemoteUrl, body = message.Write()] {
        HttpRequest request(address, "POST");
        request.SetHeader("Method", "POST");
        request.SetBody(body, "application/json");
        request.SetTimeLimit(TIME_LIMIT_SECONDS);
        Http::Send(std::move(request));
    });
}

void QorRemoteReporter::SetupAddtionalData(std::string title, std::string contents) {
    const std::lock_guard guard(_lock);
    additionalDataList.emplace_back(std::move(title), std::move(contents));
}

Json QorRemoteReporter::ErrorAttachments(std::string_view title, std::string_view error, std::string_view callStack) {
    return Json::Array().Add(Attachment("ff5040", title, error)).Add(Attachment("50ff40", "Callstack", callStack));
}

Json QorRemoteReporter::InfoAttachment(std::string_view title, std::string_view text) {
    return Attachment("5040ff", title, text);
}

// Serves to compare stacks within one run; std::hash needn't give the same value in another.
int QorRemoteReporter::HashOf(std::string_view text) { return int(std::hash<std::string_view>()(text)); }

}  // namespace QorLog
