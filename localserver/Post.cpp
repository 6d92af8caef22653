/*
 * Decodes a form post into its path, device and arguments. The outer fields carry a scrambled
 * text, the number of its key and a check value. Unscramble restores the plain text, and once the
 * check fits, ReadFields takes that text apart like the outer form. Whatever doesn't fit ends in
 * BadRequest.
 */
#include "localserver/Post.h"

#include <charconv>
#include <stdexcept>

#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "localserver/Refusal.h"

namespace Local {

// "a+b%2Bc" becomes "a b+c". The escapes are bytes, so a character of several bytes comes as
// several of them.
static std::string Unescape(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            plain += text[i] == '+' ? ' ' : text[i];
            continue;
        }
        const std::string_view digits = text.substr(i + 1, 2);
        unsigned char byte = 0;
        // At the end of the text `digits` is shorter than 2. For "%4g" the parser stops after the
        // 4, short of the end, so both cases are refused.
        if (digits.size() != 2 || std::from_chars(digits.begin(), digits.end(), byte, 16).ptr != digits.end())
            throw BadRequest{BadRequest::UNREADABLE};
        plain += static_cast<char>(byte);
        // Passes over the two digits; the loop's own step passes over the "%".
        i += 2;
    }
    return plain;
}

// Of two fields with one name the first counts: a login names its device twice.
static Arguments ReadFields(std::string_view text) {
    Arguments fields;
    for (const std::string& field : Text::Split(text, '&')) {
        const std::size_t equals = field.find('=');
        if (equals == std::string::npos) throw BadRequest{BadRequest::UNREADABLE};
        // The first "=" parts name and value, so a value may hold more of them, like the padding
        // of Base64. Names aren't unescaped.
        fields.Add(field.substr(0, equals), Unescape(std::string_view(field).substr(equals + 1)));
    }
    return fields;
}

static std::string Unscramble(const Arguments& form, const std::vector<std::string>& keys) {
    constexpr std::string_view KEY_PREFIX = "v1_";
    const std::string keyName = form.Get("_t");
    // "v1_2" names the third key. Any other form becomes -1, which is refused below together with
    // numbers past the end of the list.
    const int index =
        keyName.starts_with(KEY_PREFIX) ? Text::ParseInt(keyName.substr(KEY_PREFIX.size())).value_or(-1) : -1;
    const auto scrambled = Crypto::FromBase64(form.Get("_data"));
    if (!scrambled || index < 0 || index >= std::ssize(keys)) throw BadRequest{BadRequest::UNREADABLE};

    const std::string& key = keys[static_cast<std::size_t>(index)];
    std::u16string units = Text::ToUnits(*scrambled);
    // Works on UTF-16 units, not on bytes, and the key repeats: with a key of 5 characters, unit 7
    // meets key[2]. An empty key would divide by zero here, which is why LoadKeys refuses one.
    for (std::size_t i = 0; i < units.size(); ++i) units[i] ^= static_cast<char16_t>(key[i % key.size()]);
    return Text::FromUnits(units);
}

Post Post::Read(std::string_view address, std::string_view form, const std::vector<std::string>& keys) {
    constexpr std::size_t CHECK_DIGITS = 8;
    const Arguments fields = ReadFields(form);
    Post post;
    post.path = PathOf(address);
    post.parameters = Unscramble(fields, keys);
    // The check covers the plain text before its fields are split and unescaped, so it must be
    // taken from `parameters` as it stands.
    if (Crypto::Md5Hex(post.parameters).substr(0, CHECK_DIGITS) != fields.Get("_c"))
        throw BadRequest{BadRequest::UNREADABLE};
    post.arguments = ReadFields(post.parameters);
    post.device = post.arguments.Get("device_id");
    if (post.device.empty()) throw BadRequest{BadRequest::UNREADABLE};
    return post;
}

std::string Post::PathOf(std::string_view address) {
    if (address.starts_with('/')) address.remove_prefix(1);
    // Cuts a last "/v" only when a number follows: "shop/v2" gives "shop", but "shop/view" stays
    // whole.
    const std::size_t version = address.rfind("/v");
    if (version != std::string_view::npos && Text::ParseInt(address.substr(version + 2)))
        address = address.substr(0, version);
    return std::string(address);
}

std::vector<std::string> Post::LoadKeys() {
    const std::string path = "settings/RequestKeys.json";
    std::vector<std::string> keys;
    // The order of the file counts, since requests name a key by its index.
    for (const Json key : Json::Parse(Files::ReadContent(path).value_or("")).Items()) keys.push_back(key.AsText());
    if (keys.empty() || std::ranges::count(keys, "") > 0) throw std::runtime_error(path + " can't be read");
    return keys;
}

}  // namespace Local
