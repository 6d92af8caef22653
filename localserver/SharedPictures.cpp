#include "localserver/SharedPictures.h"

#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/platform/Pictures.h"
#include "engine/values/DateTime.h"
#include "engine/values/Json.h"

namespace Local {

static constexpr int BAD_REQUEST = 400, NOT_FOUND = 404, INSUFFICIENT_STORAGE = 507;

HttpListener::Response SharedPictures::Keep(const std::string& post) const {
    if (_folder.empty()) return {NOT_FOUND};
    const auto gif = Crypto::FromBase64(Json::Parse(post)["gif"].View());
    if (!gif || !gif->starts_with("GIF89a")) return {BAD_REQUEST};
    const std::string path = FreePath();
    if (!Files::Write(path, *gif, Files::EWrite::FOR_GOOD)) return {INSUFFICIENT_STORAGE};
    return {200,
            Json::Object().Set("shareUrl", Pictures::AddressOf(path)).WriteCompact(),
            {{"Content-Type", "application/json; charset=utf-8"}}};
}

std::string SharedPictures::FreePath() const {
    const std::string moment = _folder + "/" + DateTime::Now().ToText("yyyy-MM-dd HH.mm.ss");
    std::string path = moment + ".gif";
    for (int number = 2; Files::Exists(path); ++number) path = moment + " (" + std::to_string(number) + ").gif";
    return path;
}

}  // namespace Local
