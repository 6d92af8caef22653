/*
 * Replaces the values of known secret keys with ***, by searching the text rather than parsing it,
 * so broken or nested JSON works too. Mask finds each key, and MaskValueBehind works out where its
 * value starts and ends.
 */
#include "core/logging/Secrets.h"

#include <algorithm>

namespace {

// Longer keys that end in one of these, such as "game_access_token", are found too.
constexpr std::string_view SECRET_KEYS[] = {"access_token",  "accessToken", "client_secret",
                                            "purchaseToken", "signedData",  "signature",
                                            "AuthCode",      "push_token",  "orderId"};

// Of a value in quotes, each with so many backslashes before it. Quotes inside the value have more.
size_t ClosingQuote(const std::string& text, size_t from, size_t backslashes) {
    // In \"signature\":\"ab\" the value opens with one backslash, so it ends at the next quote
    // with exactly one; a quote with three belongs to the value. The result lies before the
    // backslashes, which stay.
    for (size_t quote = text.find('"', from); quote != std::string::npos; quote = text.find('"', quote + 1))
        if (quote - text.find_last_not_of('\\', quote - 1) - 1 == backslashes) return quote - backslashes;
    // The text was cut off inside the value, so all the rest counts as secret.
    return text.size();
}

void MaskValueBehind(std::string& text, size_t keyEnd) {
    const size_t sign = text.find_first_not_of("\\\" ", keyEnd);
    // Without a colon or equals sign the key is just a word in the text.
    if (sign == std::string::npos || (text[sign] != ':' && text[sign] != '=')) return;
    const size_t value = text.find_first_not_of(" \t\r\n", sign + 1);
    const size_t quote = text.find_first_not_of('\\', value);
    if (quote == std::string::npos) return;

    const bool isQuoted = text[quote] == '"';
    const size_t start = isQuoted ? quote + 1 : value;
    // An unquoted value ends at a separator: "access_token=abc&x=1" becomes
    // "access_token=***&x=1".
    const size_t end = isQuoted ? ClosingQuote(text, start, quote - value)
                                : std::min(text.find_first_of("&,}\" \r\n", start), text.size());
    if (end > start) text.replace(start, end - start, "***");
}

}  // namespace

std::string Secrets::Mask(std::string_view text) {
    std::string masked(text);
    for (const std::string_view key : SECRET_KEYS)
        for (size_t at = masked.find(key); at != std::string::npos; at = masked.find(key, at + key.size()))
            MaskValueBehind(masked, at + key.size());
    return masked;
}
