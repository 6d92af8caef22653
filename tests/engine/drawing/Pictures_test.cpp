#include <functional>

#include "Headless.h"
#include "engine/drawing/PictureFile.h"
#include "engine/drawing/Texture.h"
#include "engine/files/Crypto.h"

namespace {

// Both hold a comment and a date, and the same pixels: plain, and interlaced.
constexpr std::string_view PNGS[] = {
    "iVBORw0KGgoAAAANSUhEUgAAAAUAAAAGCAYAAAAL+1RLAAAADnRFWHRDb21tZW50AGEgcGVhcmxtnDUAAAAHdElNRQfpAQIDBAV8to4DAAAAaElE"
    "QVR42g3IoQGEQAwEwDUYDObMG3TMGzQdvEkRKeIqib5ytieSPBk5APC/gDIgHQgCDyCdspXJni5HUEandupepiNdz6BK5+ycR9k80+c3OO/O1blG"
    "2ZL0dQeXdrKTnzJe6fwFac8LEyM4Bf26FzsAAAAASUVORK5CYII=",
    "iVBORw0KGgoAAAANSUhEUgAAAAUAAAAGCAYAAAF8/GTdAAAADnRFWHRDb21tZW50AGEgcGVhcmxtnDUAAAAHdElNRQfpAQIDBAV8to4DAAAAbklE"
    "QVR42g3MoRXDMAwA0SMlISEhJcEiIcbZoERDaAhPIuxxtJNtuWb3PjiARUCHxoqmHYOJNZmgLNNrhkqnQDoMih7peu9oV3p7BwiryCdNjulyjpBr"
    "/+rGeqbVe3p9RtR3Y2yMb1qU6fEbEdb/BTA4BT8PiW4AAAAASUVORK5CYII="};

uint32_t PixelAt(uint32_t column, uint32_t row) {
    return column * 50 | row * 40 << 8 | column * row * 5 << 16 | (255 - column) << 24;
}

}  // namespace

class Pictures : public Headless {
protected:
    static constexpr int WIDTH = 5, HEIGHT = 6;
};

TEST_F(Pictures, APngIsReadWholeOrNotAtAll) {
    for (const std::string_view text : PNGS) {
        const std::string png = *Crypto::FromBase64(text);
        const auto picture = Texture::Decode(png);
        ASSERT_TRUE(picture);
        ASSERT_EQ(picture->Pixels().size(), size_t(WIDTH * HEIGHT));
        for (uint32_t row = 0; row < HEIGHT; ++row)
            for (uint32_t column = 0; column < WIDTH; ++column)
                EXPECT_EQ(picture->Pixels()[(HEIGHT - 1 - row) * WIDTH + column], PixelAt(column, row));

        const size_t end = png.find("IDAT");
        for (size_t length = 0; length < end + 8; ++length)
            EXPECT_FALSE(Texture::Decode(png.substr(0, length))) << length;
    }
}

// The decoder takes no length after some markers. Who does would read the size of one frame, and unpack another.
TEST_F(Pictures, AJpegHasTheSizeThatItsDecoderFinds) {
    using namespace std::string_literals;
    const auto sizeAfter = [](char marker) {
        const std::string frame = "\xff\xc0\0\x0b\x08\0\x08\0\x08\x01\x01\x11\0"s;
        return PictureFile::SizeOf("\xff\xd8\xff"s + marker + "\0\x04\1\1"s + frame);
    };
    for (const int marker : {0xe0, 0xfe, 0xdb, 0xc4}) EXPECT_TRUE(sizeAfter(char(marker))) << marker;
    for (const int marker : {0x00, 0x01, 0xd0, 0xd7, 0xd8, 0xc8}) EXPECT_FALSE(sizeAfter(char(marker))) << marker;
}

// Of a sound file's scans, each only some bytes long, four megabytes would hold the game for minutes.
TEST_F(Pictures, AJpegHasNoEndlessScans) {
    using namespace std::string_literals;
    // 8 x 8, grey and progressive: the first scan has the mean, each further one all the rest, which is nothing.
    const std::string begin = "\xff\xd8\xff\xdb\0\x43\0"s + std::string(64, '\1') +
                              "\xff\xc2\0\x0b\x08\0\x08\0\x08\1\1\x11\0"s + "\xff\xc4\0\x14\0\1"s +
                              std::string(15, '\0') + "\0"s + "\xff\xc4\0\x14\x10\1"s + std::string(15, '\0') + "\0"s +
                              "\xff\xda\0\x08\1\1\0\0\0\0\x7f"s;
    const auto withScans = [&](int count) {
        std::string bytes = begin;
        for (int i = 1; i < count; ++i) bytes += "\xff\xda\0\x08\1\1\0\1\x3f\0\x7f"s;
        return bytes + "\xff\xd9";
    };
    EXPECT_TRUE(Texture::Decode(withScans(10)));
    EXPECT_FALSE(Texture::Decode(withScans(1000)));
}
