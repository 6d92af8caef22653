#include "engine/drawing/ColorReduction.h"
#include "engine/drawing/GifReader.h"
#include "engine/drawing/GifWriter.h"
#include "engine/drawing/Photograph.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

constexpr uint32_t CHERRY = 0xff0000ff, LIME = 0xff00ff00, PEACH = 0xfff4d29b, SNOW = 0xffffffff;

TEST(Gif, BringsBackItsFramesAndTheirTimesAndBeginsAnew) {
    GifWriter writer(2, 3, 10);
    const std::vector<uint32_t> first = {CHERRY, LIME, PEACH, PEACH, SNOW, SNOW},
                                second = {SNOW, CHERRY, CHERRY, PEACH, PEACH, PEACH};
    writer.Add(first);
    writer.Add(second);
    const std::string bytes = writer.Finish();
    EXPECT_EQ(bytes.substr(0, 6), "GIF89a");

    GifReader reader(bytes);
    ASSERT_EQ(reader.Width(), 2);
    ASSERT_EQ(reader.Height(), 3);
    for (const auto& frame : {first, second, first}) {
        ASSERT_TRUE(reader.Next());
        EXPECT_EQ(reader.Pixels(), frame);
        EXPECT_DOUBLE_EQ(reader.Seconds(), 0.1);
    }
}

TEST(Gif, DamagedBytesEndInAnAnswer) {
    GifWriter writer(40, 30, 5);
    std::vector<uint32_t> noise;
    for (uint32_t i = 0; i < 1200; ++i) noise.push_back(0xff000000 | i * 2654435761u >> 8);
    writer.Add(noise);
    const std::string whole = writer.Finish();
    for (size_t length = 0; length < whole.size(); length += 97) {
        GifReader reader(whole.substr(0, length));
        int frames = 0;
        while (reader.Next()) ++frames;
        EXPECT_LE(frames, 1) << length;
    }
    EXPECT_EQ(GifReader("<html>").Width(), 0);
}

TEST(Gif, ManyColoursBecomeTheirNearest) {
    std::vector<uint32_t> rainbow;
    for (uint32_t i = 0; i < 64 * 64; ++i) rainbow.push_back(0xff000000 | i % 64 * 4 | i / 64 * 4 << 8 | 0x400000);
    const ColorReduction reduced(rainbow);
    int farthest = 0;
    for (size_t i = 0; i < rainbow.size(); ++i)
        for (const int shift : {0, 8, 16}) {
            const uint32_t shown = reduced.colors[reduced.pixels[i]];
            farthest = std::max(farthest, std::abs(int(rainbow[i] >> shift & 255) - int(shown >> shift & 255)));
        }
    EXPECT_LE(farthest, 16) << "of 256";
}

TEST(Gif, AStillPictureHasNoAlpha) {
    const std::string png = Photograph::ToPng({CHERRY & 0x00ffffff, LIME, PEACH, SNOW}, 2, 2);
    constexpr size_t COLOR_KIND = 25;
    EXPECT_EQ(png.at(COLOR_KIND), 2) << "colours without alpha";
    EXPECT_THAT(Texture::Decode(png)->Pixels(), ElementsAre(CHERRY, LIME, PEACH, SNOW));
}
