#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Ciphers, digests and their text forms. Bytes and texts are both std::string.
namespace Crypto {

// AES with PKCS #7 padding. The key's length chooses the cipher: 16 bytes for AES-128, 32 for AES-256; any other
// length gives none. Decrypting gives none for a wrong key or damaged bytes, as far as the padding shows it.
std::optional<std::string> EncryptAesEcb(std::string_view bytes, std::string_view key);
std::optional<std::string> DecryptAesEcb(std::string_view bytes, std::string_view key);

std::string Md5(std::string_view bytes);                            // 16 bytes
std::string Md5Hex(std::string_view bytes);                         // 32 lower-case digits
std::string Sha256(std::string_view bytes);                         // 32 bytes
std::string Sha256Hex(std::string_view bytes);                      // 64 lower-case digits
std::string SignHex(std::string_view bytes, std::string_view key);  // HMAC with SHA-256
std::uint32_t Crc32(std::string_view bytes, std::uint32_t ofWhatCameBefore = 0);

std::string ToHex(std::string_view bytes);
std::string ToBase64(std::string_view bytes);
// Blanks and line breaks don't count; anything else that is no Base64 gives none.
std::optional<std::string> FromBase64(std::string_view text);

// Whether two secrets are equal, in a time that doesn't tell where they differ.
bool SameSecret(std::string_view a, std::string_view b);
std::string RandomBytes(std::size_t count);  // that nobody can guess; not for the rules of the game

}  // namespace Crypto
