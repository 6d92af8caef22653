#include "engine/files/Compression.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

struct Packing {
    const char* name;
    std::function<std::string(std::string_view)> pack;
    std::function<std::optional<std::string>(std::string_view, std::size_t)> unpack;
};

const Packing PACKINGS[] = {
    {"gzip", Compression::ToGzip, Compression::FromGzip},
    {"zlib", Compression::ToZlib, Compression::FromZlib},
    {"bzip2", [](std::string_view bytes) { return Compression::ToBZip2(bytes); }, Compression::FromBZip2}};

std::string Noise(std::size_t length) {
    std::string noise;
    for (std::uint32_t seed = 1; noise.size() < length; seed = seed * 1664525 + 1013904223)
        noise += static_cast<char>(seed >> 24);
    return noise;
}

}  // namespace

TEST(Compression, GivesBackWhatWentIn) {
    for (const Packing& packing : PACKINGS)
        for (const std::string& bytes :
             {std::string(), std::string("a"), std::string(3'000'000, 'a'), Noise(300'000)}) {
            const std::string packed = packing.pack(bytes);
            EXPECT_TRUE(packing.unpack(packed, Compression::LIMIT) == bytes) << packing.name << " " << bytes.size();
            EXPECT_TRUE(packing.unpack(packed, bytes.size()) == bytes) << packing.name << " at the limit";
        }
}

TEST(Compression, RefusesWhatIsDamagedOrTooLong) {
    for (const Packing& packing : PACKINGS) {
        const std::string packed = packing.pack(std::string(100'000, 'a') + Noise(1000));
        std::string damaged = packed;
        damaged[damaged.size() / 2] ^= 0x55;
        EXPECT_FALSE(packing.unpack(damaged, Compression::LIMIT)) << packing.name;
        EXPECT_FALSE(packing.unpack(packed.substr(0, packed.size() - 6), Compression::LIMIT)) << packing.name;
        EXPECT_FALSE(packing.unpack("", Compression::LIMIT)) << packing.name;
        EXPECT_FALSE(packing.unpack("no packed bytes", Compression::LIMIT)) << packing.name;
        EXPECT_FALSE(packing.unpack(packed, 100'999)) << packing.name;
    }
}

TEST(Compression, BZip2BlockSize) {
    const std::pair<int, char> cases[] = {{0, '1'}, {4, '4'}, {9, '9'}, {1000, '9'}};
    for (const auto& [size, digit] : cases) EXPECT_EQ(Compression::ToBZip2("text", size)[3], digit);
}
