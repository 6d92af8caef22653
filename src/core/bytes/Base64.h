#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/files/Crypto.h"
#include "engine/values/Text.h"

// Standard Base64, padded and on one line. Decoding gives none for what isn't.
namespace Base64 {

inline std::string Encode(std::string_view bytes) { return Crypto::ToBase64(bytes); }
inline std::optional<std::string> Decode(std::string_view encoded) { return Crypto::FromBase64(encoded); }

inline std::string EncodeString(std::string_view text) { return Encode(text); }
inline std::optional<std::string> DecodeString(std::string_view encoded) {
    const auto bytes = Decode(encoded);
    return bytes ? std::optional(Text::Repair(*bytes)) : std::nullopt;
}

}  // namespace Base64
