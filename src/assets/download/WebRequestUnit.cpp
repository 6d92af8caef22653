/*
 * Fetches one bundle or data file and judges the answer by its body as well as its status. The
 * constructors fix the address, Send starts a fresh request for it, and the const queries read
 * that request's state. The verdict on the body is worked out on the first question after the
 * transfer has ended and then kept until the next Send.
 */
#include "assets/download/WebRequestUnit.h"

#include "account/QorVXP.h"
#include "assets/DataUrlExtension.h"
#include "core/platform/QORCommon.h"
#include "engine/files/Archive.h"
#include "engine/network/Http.h"
#include "engine/values/Text.h"

WebRequestUnit::WebRequestUnit(std::string path, bool headOrGet, bool isBuiltIn)
    : URL(std::move(path)), FullURL(AddressOfBundle(URL, isBuiltIn)), _headOrGet(headOrGet), _isBuiltIn(isBuiltIn) {}

WebRequestUnit::WebRequestUnit(std::string address, bool headOrGet, std::shared_ptr<ServerStatics::DataUrl> row,
                               bool isBuiltIn)
    : FullURL(std::move(address)), DataUrlInfo(std::move(row)), _headOrGet(headOrGet), _isBuiltIn(isBuiltIn) {}

std::string WebRequestUnit::AddressOfBundle(std::string_view path, bool isBuiltIn) {
    return (isBuiltIn ? QORCommon::streamingAssetBundlePath() : QORCommon::cdnAssetbundlePath()) + "/" +
           std::string(path);
}

bool WebRequestUnit::IsBundle(const std::string& bytes) { return Archive::IsIntact(bytes); }

void WebRequestUnit::Send(std::uint64_t startByte) {
    // The old verdict was on the previous body and would otherwise be given for the new one.
    _isBodySound.reset();
    // Scripts are run, so nobody on the way may be able to change them: not even in a development build.
    _isRefused = DataUrlInfo && DataUrlExtension::IsScript(*DataUrlInfo) && !_isBuiltIn && !Http::IsSecure(FullURL);
    // Nothing is sent, but IsDone is true through _isRefused, so a caller that waits for the end
    // isn't stuck.
    if (_isRefused) return;
    _request = HttpRequest(FullURL, _headOrGet ? "HEAD" : "GET");
    _request.ResumeFrom(startByte);
    SendForFile(_request);
}

void WebRequestUnit::SendForFile(HttpRequest& request) {
    constexpr double LONGEST_SILENCE = 15;  // seconds
    request.SetLongestSilence(LONGEST_SILENCE);
    request.SetLargestBody(HttpRequest::LARGEST_FILE);
    request.Send();
}

bool WebRequestUnit::CheckDownloadError() const {
    // Without a stored verdict, since one on half a body would stay until the next Send.
    if (!_request.IsDone()) return false;
    // A data file must have some content and no ERROR_KEY anywhere in it; a bundle must pass the
    // archive check.
    if (!_isBodySound)
        _isBodySound = DataUrlInfo ? !Data().empty() && !Text::Contains(Data(), ERROR_KEY) : IsBundle(Data());
    return *_isBodySound;
}

std::string WebRequestUnit::ErrorText() const {
    if (_isRefused) return "Scripts are only fetched from a secure address";
    if (!_request.Error().empty()) return _request.Error();
    if (Text::Contains(Data(), ERROR_KEY)) return Text();
    return IsDone() && !IsSucceed() ? "The answer is not the file that was asked for" : "";
}

std::string WebRequestUnit::AddressForLog() const {
    const std::string network = QorVXP::CDN_URL();
    return FullURL.starts_with(network) ? FullURL.substr(network.size()) : FullURL;
}
