/*
 * Downloads texts and fonts, and judges them by their content as well as by the request's success.
 * Both kinds go through Co_Download, which returns on an end or on a stall, so its callers have to
 * look at the request afterwards. Fonts are also kept on the device, and the network is asked only
 * when the stored file is lacking or can't be opened.
 */
#include "locale/LanguagePack.h"

#include <utility>

#include "assets/download/ContentNetwork.h"
#include "core/platform/QORCommon.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/files/Bundle.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/network/HttpRequest.h"
#include "engine/values/Text.h"

namespace {

constexpr const char* ERROR_KEY = "<Error>";  // in a page that a content network sends in the place of a file
constexpr double LONGEST_STALL = 15;          // seconds without a byte, all pauses of a download together

// Ends also when the download has stalled; it is not done then.
Routine Co_Download(HttpRequest* request) {
    request->Send();
    double stalled = 0;
    for (std::uint64_t moved = 0; !request->IsDone(); co_await NextFrame()) {
        // The exchange stores the new count and gives the old one; when they are equal, no byte
        // came since the last look. The sum isn't set back when bytes flow again: pauses of 6 and
        // 9 seconds end the download.
        if (std::exchange(moved, request->MovedBytes()) == request->MovedBytes()) stalled += Time::delta;
        if (stalled >= LONGEST_STALL) co_return;
    }
}

}  // namespace

Routine LanguagePack::Co_FetchTexts(std::string address, Texts* texts) {
    Log::Info("[LOCALE] Downloading " + address);
    HttpRequest request(ContentNetwork::AddressOf(address));
    co_await Co_Download(&request);
    // Asked first, because a stalled request has neither succeeded nor failed yet.
    if (!request.IsDone()) {
        *texts = {EAnswer::STALLED, ""};
    } else if (!request.IsSuccess()) {
        *texts = {EAnswer::FAILED, request.Error()};
    } else {
        const std::string file = request.Text();
        // A page with the error mark is not parsed; the empty Json in its place leads to NO_PACK.
        const Json pack = Text::Contains(file, ERROR_KEY) ? Json() : Json::Parse(file);
        *texts = {pack.IsObject() || pack.IsArray() ? EAnswer::ARRIVED : EAnswer::NO_PACK, file};
    }
}

Routine LanguagePack::Co_RenewTexts() {
    const auto& languages = Statics::Instance().locale;
    const std::string address = languages ? languages->GetUrl() : "";
    if (address.empty()) co_return;
    Texts texts;
    co_await Co_FetchTexts(address, &texts);
    // SetLocale runs only for texts that arrived, and its own failure ends in the same warning.
    if (texts.answer != EAnswer::ARRIVED || !ServerStatics::LocaleUrl::SetLocale(address, texts.file))
        Log::Warning("[LOCALE] The download failed; the texts stay as they are");
}

Routine LanguagePack::Co_FetchFonts(std::string bundlePath, Owned<Bundle>* fonts, bool* isReached) {
    // The hash makes one flat file name of a path with slashes. Another path gives another file,
    // so fonts stored for an old path aren't taken for the new one.
    const std::string file = Text::Format("{0}/{1}.dat", Files::SaveFolder(), Crypto::Md5Hex(bundlePath));
    *isReached = true;
    *fonts = Files::Exists(file) ? Bundle::Open(file) : nullptr;
    // A stored file that doesn't open is downloaded again and written over.
    if (*fonts) co_return;

    HttpRequest request(QORCommon::cdnAssetbundlePath() + "/" + bundlePath);
    request.SetLargestBody(HttpRequest::LARGEST_FILE);
    co_await Co_Download(&request);
    *isReached = request.IsSuccess() && !request.Body().empty() && !Text::Contains(request.Body(), ERROR_KEY);
    // Past this point isReached stays true even if the bytes don't open, which lets the caller
    // tell unreadable fonts from a lost connection.
    if (!*isReached) co_return;
    *fonts = Bundle::FromBytes(request.Body());
    // Only bytes that opened as a bundle are stored. If storing fails, the fonts in hand still
    // serve and the next call downloads them again.
    if (*fonts && !Files::Write(file, request.Body())) Log::Warning("[LOCALE] The fonts can't be stored");
}
