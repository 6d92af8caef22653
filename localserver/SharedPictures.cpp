/*
 * Decodes the GIF in a JSON post, writes it under a free name in a folder and answers with its
 * address, or with a bare status code when a step fails. Keep has TakeFreePath reserve the name
 * with an empty file first, and then writes the picture over that file.
 */
#include "localserver/SharedPictures.h"

#include <cerrno>
#include <cstdio>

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
    const std::string path = TakeFreePath();
    if (!Files::Write(path, *gif, Files::EWrite::FOR_GOOD)) {
        // The name was reserved with an empty file, which would stay behind after a failed write.
        Files::Remove(path);
        return {INSUFFICIENT_STORAGE};
    }
    return {200,
            Json::Object().Set("shareUrl", Pictures::AddressOf(path)).WriteCompact(),
            {{"Content-Type", "application/json; charset=utf-8"}}};
}

// False when the file was there before, perhaps since an instant ago. Any other trouble comes up again in writing.
static bool MakeEmptyFile(const std::string& path) {
    // The "x" makes fopen fail if the file exists, so looking and creating are one step.
    std::FILE* const file = std::fopen(path.c_str(), "wx");
    if (file) std::fclose(file);
    return file || errno != EEXIST;
}

std::string SharedPictures::TakeFreePath() const {
    Files::MakeFolder(_folder);
    const std::string moment = _folder + "/" + DateTime::Now().ToText("yyyy-MM-dd HH.mm.ss");
    std::string path = moment + ".gif";
    // A second picture in the same second ends in " (2).gif", a third in " (3).gif".
    for (int number = 2; !MakeEmptyFile(path); ++number) path = moment + " (" + std::to_string(number) + ").gif";
    return path;
}

}  // namespace Local
