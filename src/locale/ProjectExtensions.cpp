#include "locale/ProjectExtensions.h"

#include <stdexcept>

#include "core/ExtensionMethod.h"
#include "data/statics/LocaleUrl.h"
#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "storage/AES.h"

namespace {

struct Particle {
    const char* mark;
    const char* afterVowel;  // text keys
    const char* afterConsonant;
};
constexpr Particle PARTICLES[] = {
    {"[ro_euro]", "KR_RO", "KR_EURO"},   {"[i_ga]", "KR_GA", "KR_I"},     {"[eun_neun]", "KR_NEUN", "KR_EUN"},
    {"[eul_reul]", "KR_REUL", "KR_EUL"}, {"[wa_gwa]", "KR_WA", "KR_GWA"},
};

// Of the Hangul syllables every 28th has no consonant at its end. The digits are those whose names end in a vowel,
// and ">" closes a <color> around a word.
bool EndsInVowel(char16_t unit) {
    if (unit >= 0xAC00 && unit <= 0xD7A3) return (unit - 0xAC00) % 28 == 0;
    return unit == '2' || unit == '4' || unit == '5' || unit == '9' || unit == '>';
}

// False when the text has no such mark. What stands before the last one decides for all.
bool FillIn(const Particle& particle, std::string& text) {
    const int last = Text::LastIndexOf(text, particle.mark);
    if (last < 0) return false;
    const bool isVowel = EndsInVowel(Text::UnitAt(text, last - 1));
    const char* key = isVowel ? particle.afterVowel : particle.afterConsonant;
    text = Text::Replace(text, particle.mark, ProjectExtensions::Locale(key));
    return true;
}

}  // namespace

std::string ProjectExtensions::Locale(std::string_view key) { return ServerStatics::LocaleUrl::GetText(key); }
bool ProjectExtensions::HasLocale(std::string_view key) { return ServerStatics::LocaleUrl::HasKey(key); }

std::string ProjectExtensions::LocaleWithValues(std::string_view key, std::span<const Text::Value> values) {
    const std::string text = Locale(key);
    try {
        return Text::FormatValues(text, values);
    } catch (const std::runtime_error& error) {  // texts are downloaded: a slip in one must not end a screen
        Log::Error("The text of " + std::string(key) + " can't be filled in: " + error.what());
        return text;
    }
}

std::string ProjectExtensions::ConvertPost(std::string_view text) {
    if (ExtensionMethod::IsNullOrEmpty(text)) return "";
    std::string converted(text);
    for (const Particle& particle : PARTICLES) FillIn(particle, converted);
    return converted;
}

std::string ProjectExtensions::ConvertPostPosition(std::string_view text) {
    std::string converted(text);
    for (const Particle& particle : PARTICLES)
        if (FillIn(particle, converted)) break;
    return converted;
}

std::string ProjectExtensions::Encrypt(std::string_view text) {
    const std::string_view trimmed = Text::Trim(text);
    return ExtensionMethod::IsNullOrEmpty(text) || trimmed.empty() ? std::string(text) : AES::Encrypt(trimmed);
}

std::string ProjectExtensions::Decrypt(std::string_view text) {
    if (ExtensionMethod::IsNullOrEmpty(text) || Text::Contains(text, "http:")) return std::string(text);
    const std::string sent = Text::Replace(text, " ", "+");  // which became blanks on their way
    const std::string plain = AES::Decrypt(sent);
    return plain == sent ? std::string(text) : plain;
}

std::string ProjectExtensions::EncryptSHA256(std::string_view text) {
    const std::string_view trimmed = Text::Trim(text);
    if (ExtensionMethod::IsNullOrEmpty(text) || trimmed.empty()) return std::string(text);
    return Crypto::ToBase64(Crypto::Sha256Hex(trimmed));
}
