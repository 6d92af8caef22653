#pragma once

#include <optional>
#include <string>
#include <string_view>

// Encryption under a pass phrase, as stored files, downloads and the game server have it. Texts travel as Base64.
namespace AES {

// Names and addresses that the game server keeps encrypted, under the key that it shares with the game.
std::string Encrypt(std::string_view text);
std::string Decrypt(std::string_view text);  // the text itself when it isn't such a one

// A text that isn't Base64 comes back as it is. None for a wrong pass phrase, as far as it shows.
std::optional<std::string> Decrypt(std::string_view text, std::string_view passPhrase);

std::optional<std::string> EncryptFromStream(std::string_view bytes, std::string_view passPhrase);
std::optional<std::string> DecryptFromStream(std::string_view bytes, std::string_view passPhrase);

}  // namespace AES
