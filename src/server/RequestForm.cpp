#include "server/RequestForm.h"

#include <algorithm>
#include <stdexcept>

#include "core/platform/QORCommon.h"
#include "data/statics/Setting.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/files/Resources.h"
#include "engine/network/Http.h"
#include "engine/values/Json.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"

// The device's clock, but always later than the last time: it may stand still, or be set back.
static std::int64_t RisingTicks() {
    static std::int64_t last = 0;
    return last = std::max(last + 1, DateTime::UtcNow().Ticks());
}

static std::string GetParamString(const RequestForm::ParameterList& parameters) {
    std::string text = "dummy=" + Text::From(RisingTicks()) + "&device_id=" + QORCommon::DeviceUniqueIdentifier();
    for (const auto& [name, value] : parameters) text += "&" + WireName(name) + "=" + Http::Escape(value);
    return text;
}

// Not from the game's own source: a seed gives the same boards, however many calls are made.
static int ChooseKey() {
    static RandomSource source(std::uint64_t(DateTime::UtcNow().Ticks()));
    return source.Int(0, int(RequestForm::KeyTable().size()));
}

RequestForm::Scrambled RequestForm::Scramble(std::string_view plain) {
    const int key = ChooseKey();
    return {Crypto::ToBase64(Xor(KeyTable()[size_t(key)], plain)), "v1_" + Text::From(key),
            Crypto::ToHex(Crypto::Md5(plain).substr(0, 4))};
}

std::string RequestForm::Encode(const ParameterList& parameters) {
    const auto [data, key, check] = Scramble(GetParamString(parameters));
    return "_data=" + Http::Escape(data) + "&_t=" + key + "&_c=" + check + "&_ca=" + QORCommon::marketKey();
}

static constexpr Setting USE_UPLOAD_BZIP2_COMPRESS{"use_upload_bzip2_compress", 0};  // 1: uploads are compressed

RequestForm::Parameter RequestForm::UploadData(const Json& records) {
    const std::string text = records ? records.Write() : "";
    if (USE_UPLOAD_BZIP2_COMPRESS() != 1) return {EServerRequestParameter::DATA, text};
    return {EServerRequestParameter::C_DATA, records ? Crypto::ToBase64(Compression::ToBZip2(text)) : ""};
}

const std::vector<std::string>& RequestForm::KeyTable() {
    static const std::vector<std::string> keys = [] {
        std::vector<std::string> read;
        for (Json key : Json::Parse(Resources::Text("settings/RequestKeys")).Items()) read.push_back(key.AsText());
        if (read.empty() || std::ranges::count(read, "")) throw std::runtime_error("settings/RequestKeys lacks keys");
        return read;
    }();
    return keys;
}

std::string RequestForm::Xor(std::string_view key, std::string_view input) {
    std::u16string units = Text::ToUnits(input);
    for (size_t i = 0; i < units.size(); ++i) units[i] ^= char16_t(key[i % key.size()]);
    return Text::FromUnits(units);
}
