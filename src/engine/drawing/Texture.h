#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/Asset.h"

// A picture in memory. Rows count from the lowest one up.
class Texture : public Asset {
public:
    static Ref<Texture> Create(int width, int height);  // transparent
    // For Camera::target. What is drawn into it stays on the drawing device: its Pixels read as clear.
    static Ref<Texture> CreateTarget(int width, int height);
    static Ref<Texture> Decode(std::string_view bytes);  // PNG or JPEG; null when it is no picture

    int Width() const;
    int Height() const;
    // RGBA, row by row: red is the lowest byte. Read them anew after anything was drawn or written.
    const std::vector<uint32_t>& Pixels() const;
    void SetPixels(int x, int y, int width, int height, const std::vector<uint32_t>& pixels);
    std::string EncodePng() const;

    struct Image;  // the pixels, shared with those who show them
    explicit Texture(std::shared_ptr<Image> image);
    const std::shared_ptr<Image>& GetImage() const { return _image; }

private:
    std::shared_ptr<Image> _image;
};
