#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Asset.h"
#include "engine/Math.h"

// A picture in memory. Rows count from the lowest one up.
class Texture : public Asset {
public:
    static Ref<Texture> Create(int width, int height);            // clear
    static Ref<Texture> Decode(std::string_view bytes);           // PNG or JPEG; none when it is no picture
    ~Texture() override;

    int Width() const;
    int Height() const;
    const std::vector<uint32_t>& Pixels() const;                  // RGBA, row by row; kept until Upload only drops them
    void SetPixels(int x, int y, int width, int height, const std::vector<uint32_t>& pixels);
    std::string EncodePng() const;

    struct Image;                        // what the drawing device and the memory hold
    const std::shared_ptr<Image>& GetImage() const { return _image; }

private:
    std::shared_ptr<Image> _image;       // shared with those who show it
};
