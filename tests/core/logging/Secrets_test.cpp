/*
 * Masks the values of token and secret keys in log texts while the text around them stays
 * unchanged.
 */
#include "core/logging/Secrets.h"

#include <gtest/gtest.h>

TEST(SecretsTest, ValuesAreMaskedInEveryForm) {
    // A comma or an escaped quote does not end a value, a number is masked without quotes, and a
    // text that was cut off is masked to its end. Empty values and plain prose stay as they are.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"game_access_token":"a,\"b","n":1})", R"({"game_access_token":"***","n":1})"},
        {R"({"accessToken" : "a", "client_secret": 12})", R"({"accessToken" : "***", "client_secret": ***})"},
        {R"({"msg":"{\"access_token\":\"a\"}"})", R"({"msg":"{\"access_token\":\"***\"}"})"},
        {R"({"access_token":"cut of)", R"({"access_token":"***)"},
        {"/me?access_token=abc&x=1", "/me?access_token=***&x=1"},
        {R"({"access_token":"","n":"1"})", R"({"access_token":"","n":"1"})"},
        {"no access_token here, nor access_token:", "no access_token here, nor access_token:"},
    };
    for (const auto& [text, masked] : cases) EXPECT_EQ(Secrets::Mask(text), masked);
}
