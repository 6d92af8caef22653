/*
 * Wraps OpenSSL and zlib for ciphers, digests, signatures, checksums and random bytes, and writes
 * and reads the text forms itself. Both AES calls run through RunAes and both digests through
 * Digest, whose raw bytes ToHex turns into text. Bad input to a cipher or to the Base64 reader
 * gives an empty optional, while a library that fails at a digest, a signature or random bytes
 * raises an exception. No state is kept between calls.
 */
#include "engine/files/Crypto.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <zlib.h>

#include <memory>
#include <stdexcept>

namespace {

const unsigned char* Unsigned(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
unsigned char* Unsigned(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

// The order matters: the values 0 and 1 are passed on as OpenSSL's flag for decrypting or
// encrypting.
enum class EAesDirection { DECRYPT, ENCRYPT };

std::optional<std::string> RunAes(EAesDirection direction, std::string_view bytes, std::string_view key) {
    static constexpr std::size_t BLOCK = 16;
    // Lengths are int in this interface, and the result may be one block longer than the input.
    static constexpr std::size_t LONGEST = 0x7fffffff - BLOCK;
    const EVP_CIPHER* cipher = key.size() == 16 ? EVP_aes_128_ecb() : key.size() == 32 ? EVP_aes_256_ecb() : nullptr;
    if (!cipher || bytes.size() > LONGEST) return std::nullopt;

    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> run(EVP_CIPHER_CTX_new(),
                                                                              EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes: 20 bytes become 32, and 16 also become 32, with a whole block of
    // padding. The spare block leaves room for that, and the resize below trims the rest.
    std::string result(bytes.size() + BLOCK, '\0');
    int length = 0, rest = 0;
    // The final call writes behind what the update wrote. When encrypting it adds the padded last
    // block; when decrypting it checks and removes the padding, so a wrong key mostly shows there.
    if (EVP_CipherInit_ex(run.get(), cipher, nullptr, Unsigned(key), nullptr, static_cast<int>(direction)) != 1 ||
        EVP_CipherUpdate(run.get(), Unsigned(result), &length, Unsigned(bytes), static_cast<int>(bytes.size())) != 1 ||
        EVP_CipherFinal_ex(run.get(), Unsigned(result) + length, &rest) != 1)
        return std::nullopt;
    result.resize(static_cast<std::size_t>(length + rest));
    return result;
}

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    std::string digest(static_cast<std::size_t>(EVP_MD_get_size(kind)), '\0');
    if (EVP_Digest(bytes.data(), bytes.size(), Unsigned(digest), nullptr, kind, nullptr) != 1)
        throw std::runtime_error("The crypto library has no digest");
    return digest;
}

constexpr std::string_view BASE64_DIGITS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// The reverse of BASE64_DIGITS, with -1 for a character outside it; '=' is left to the caller.
int Base64Value(char digit) {
    if (digit >= 'A' && digit <= 'Z') return digit - 'A';
    if (digit >= 'a' && digit <= 'z') return digit - 'a' + 26;
    if (digit >= '0' && digit <= '9') return digit - '0' + 52;
    return digit == '+' ? 62 : digit == '/' ? 63 : -1;
}

}  // namespace

std::optional<std::string> Crypto::EncryptAesEcb(std::string_view bytes, std::string_view key) {
    return RunAes(EAesDirection::ENCRYPT, bytes, key);
}

std::optional<std::string> Crypto::DecryptAesEcb(std::string_view bytes, std::string_view key) {
    return RunAes(EAesDirection::DECRYPT, bytes, key);
}

std::string Crypto::Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }
std::string Crypto::Md5Hex(std::string_view bytes) { return ToHex(Md5(bytes)); }
std::string Crypto::Sha256(std::string_view bytes) { return Digest(EVP_sha256(), bytes); }
std::string Crypto::Sha256Hex(std::string_view bytes) { return ToHex(Sha256(bytes)); }

std::string Crypto::SignHex(std::string_view bytes, std::string_view key) {
    unsigned char code[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    // The copied key lives until the call returns, and its pointer isn't null even when the key is
    // an empty view.
    if (!HMAC(EVP_sha256(), std::string(key).c_str(), int(key.size()),
              reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), code, &length))
        throw std::runtime_error("a signature could not be made");
    return ToHex({reinterpret_cast<const char*>(code), length});
}

std::uint32_t Crypto::Crc32(std::string_view bytes, std::uint32_t ofWhatCameBefore) {
    // zlib answers a null buffer with its starting value, which would lose the sum so far. Sums
    // can be chained: Crc32("cd", Crc32("ab")) equals Crc32("abcd").
    if (bytes.empty()) return ofWhatCameBefore;
    return static_cast<std::uint32_t>(crc32_z(ofWhatCameBefore, Unsigned(bytes), bytes.size()));
}

std::string Crypto::ToHex(std::string_view bytes) {
    static constexpr char DIGITS[] = "0123456789abcdef";
    std::string hex;
    hex.reserve(bytes.size() * 2);
    for (const char c : bytes) {
        // char may be signed, so without the cast a byte such as 0x9f could give a negative index.
        // Here it gives '9' and then 'f'.
        hex += DIGITS[static_cast<unsigned char>(c) >> 4];
        hex += DIGITS[static_cast<unsigned char>(c) & 15];
    }
    return hex;
}

std::string Crypto::ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        std::uint32_t group = 0;
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (i + k < bytes.size() ? static_cast<unsigned char>(bytes[i + k]) : 0);
        // A group of n bytes gives n + 1 digits and '=' for the rest. "M" is the group 0x4D0000:
        // its first two digits are 'T' and 'Q', then i + k exceeds the size, which makes "TQ==".
        for (std::size_t k = 0; k < 4; ++k)
            text += i + k <= bytes.size() ? BASE64_DIGITS[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::optional<std::string> Crypto::FromBase64(std::string_view text) {
    // Four characters yield at most three bytes and blanks yield none, so the writes below stay
    // within this size.
    std::string bytes(text.size() / 4 * 3, '\0');
    char* end = bytes.data();
    std::uint32_t group = 0;
    int digits = 0, padding = 0;
    for (const char c : text) {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
        const int value = c == '=' ? 0 : Base64Value(c);
        // '=' counts as a digit of value 0, to fill its group. Once one has been seen, only more
        // of them or blanks may follow.
        if (c == '=') ++padding;
        else if (value < 0 || padding > 0) return std::nullopt;
        group = group << 6 | static_cast<std::uint32_t>(value);
        if (++digits % 4 != 0) continue;
        if (padding > 2) return std::nullopt;
        // Each '=' takes one byte off the group: "TQ==" gives 0x4D0000 with a padding of 2, and
        // only 0x4D is written.
        for (int k = 0; k < 3 - padding; ++k) *end++ = static_cast<char>(group >> (16 - 8 * k) & 255);
        group = 0;
    }
    // A last group that isn't full, as in "TWE", is refused, not completed.
    if (digits % 4 != 0 || padding > 2) return std::nullopt;
    bytes.resize(static_cast<std::size_t>(end - bytes.data()));
    return bytes;
}

bool Crypto::SameSecret(std::string_view a, std::string_view b) {
    // CRYPTO_memcmp reads the same number of bytes from both, so the sizes have to be compared
    // first.
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::string Crypto::RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    // On failure the string would still hold zeros, so it throws instead of returning them.
    if (RAND_bytes(Unsigned(bytes), static_cast<int>(count)) != 1)
        throw std::runtime_error("The system gives no random bytes");
    return bytes;
}
