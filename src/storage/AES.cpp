/*
 * Turns pass phrases into keys of fixed length and wraps the AES calls of Crypto in Base64 for
 * texts. The calls without a pass phrase use the server's key. The stream calls work on raw bytes
 * and report failure as an empty optional.
 */
#include "storage/AES.h"

#include "core/ExtensionMethod.h"
#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "storage/KeySettings.h"

namespace {

constexpr size_t KEY_LENGTH = 32;

// A short pass phrase is repeated until it is long enough.
std::string KeyOf(std::string_view passPhrase) {
    // The modulo below would divide by zero.
    if (passPhrase.empty()) {
        Log::Warning(
            "AES::SetSecretKey32()->키 값의 길이가 0 이 되면 zero divide 익셉션이 발생합니다. 키 값을 확인해주세요. ");
        passPhrase = "0";
    }
    // A longer phrase is cut to 32 bytes. "abc" starts with size 3, 3 % 3 = 0 adds "a", and so on
    // up to ten times "abc" plus "ab".
    std::string key(passPhrase.substr(0, KEY_LENGTH));
    while (key.size() < KEY_LENGTH) key += passPhrase[key.size() % passPhrase.size()];
    return key;
}

// The server fills its key up with dots instead.
std::string ServerKey() {
    std::string key = KeySettings::Get("SERVER_TEXTS");
    // Cuts a longer key too. At exactly 32 bytes, KeyOf() passes it on unchanged.
    key.resize(KEY_LENGTH, '.');
    return key;
}

}  // namespace

std::string AES::Encrypt(std::string_view text) {
    return Crypto::ToBase64(EncryptFromStream(text, ServerKey()).value());
}

std::string AES::Decrypt(std::string_view text) {
    return ExtensionMethod::IsNullOrEmpty(text) ? "" : Decrypt(text, ServerKey()).value_or(std::string(text));
}

std::optional<std::string> AES::Decrypt(std::string_view text, std::string_view passPhrase) {
    const auto bytes = Crypto::FromBase64(text);
    return bytes ? DecryptFromStream(*bytes, passPhrase) : std::string(text);
}

std::optional<std::string> AES::EncryptFromStream(std::string_view bytes, std::string_view passPhrase) {
    return Crypto::EncryptAesEcb(bytes, KeyOf(passPhrase));
}

std::optional<std::string> AES::DecryptFromStream(std::string_view bytes, std::string_view passPhrase) {
    return Crypto::DecryptAesEcb(bytes, KeyOf(passPhrase));
}
