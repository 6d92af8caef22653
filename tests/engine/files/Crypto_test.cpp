#include "engine/files/Crypto.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

static std::string FromHex(std::string_view hex) {
    std::string bytes;
    for (std::size_t i = 0; i < hex.size(); i += 2)
        bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

// The examples of the standards.
TEST(Crypto, Digests) {
    EXPECT_EQ(Crypto::Md5Hex("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Crypto::Md5Hex(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Crypto::Sha256Hex("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(Crypto::Sha256("abc").size(), 32u);
    EXPECT_EQ(Crypto::Crc32("123456789"), 0xCBF43926u);
    EXPECT_EQ(Crypto::Crc32(""), 0u);
}

TEST(Crypto, AesAgreesWithTheStandard) {
    const std::string block = FromHex("00112233445566778899aabbccddeeff");
    const std::string key128 = FromHex("000102030405060708090a0b0c0d0e0f");
    const std::string key256 = key128 + FromHex("101112131415161718191a1b1c1d1e1f");
    EXPECT_EQ(Crypto::ToHex(*Crypto::EncryptAesEcb(block, key128)).substr(0, 32), "69c4e0d86a7b0430d8cdb78070b4c55a");
    EXPECT_EQ(Crypto::ToHex(*Crypto::EncryptAesEcb(block, key256)).substr(0, 32), "8ea2b7ca516745bfeafc49904b496089");
}

TEST(Crypto, AesGivesBackWhatWentIn) {
    const std::string key(32, 'k'), otherKey(32, 'o');
    for (const std::size_t length : {0, 1, 15, 16, 17, 1000}) {
        const std::string plain(length, 'p');
        EXPECT_EQ(Crypto::DecryptAesEcb(*Crypto::EncryptAesEcb(plain, key), key), plain);
        EXPECT_NE(Crypto::DecryptAesEcb(*Crypto::EncryptAesEcb(plain, key), otherKey), plain);
    }
    EXPECT_EQ(Crypto::DecryptAesEcb("no whole block", key), std::nullopt);
    EXPECT_EQ(Crypto::DecryptAesEcb("", key), std::nullopt);
    EXPECT_EQ(Crypto::EncryptAesEcb("text", "a key of another length"), std::nullopt);
}

TEST(Crypto, Base64) {
    const std::pair<std::string, std::string> pairs[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xff\xfe\0"s, "//4A"}};
    for (const auto& [bytes, text] : pairs) {
        EXPECT_EQ(Crypto::ToBase64(bytes), text);
        EXPECT_EQ(Crypto::FromBase64(text), bytes);
    }
    EXPECT_EQ(Crypto::FromBase64(" Zm\r\n9v\n"), "foo");
    for (const char* wrong : {"Zm9", "Zg=", "Z===", "====", "Zg==Zm9v", "Zm9v!", "{\"a\":1}", "한글"})
        EXPECT_EQ(Crypto::FromBase64(wrong), std::nullopt) << wrong;
}

TEST(Crypto, Secrets) {
    EXPECT_TRUE(Crypto::SameSecret("abc", "abc"));
    EXPECT_FALSE(Crypto::SameSecret("abc", "abd"));
    EXPECT_FALSE(Crypto::SameSecret("abc", "ab"));
    EXPECT_EQ(Crypto::RandomBytes(16).size(), 16u);
    EXPECT_NE(Crypto::RandomBytes(16), Crypto::RandomBytes(16));
}
