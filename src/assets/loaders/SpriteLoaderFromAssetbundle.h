#pragma once

#include <string>

#include "engine/interface/Image.h"

// Gives the sprite renderer or the image on its object a sprite from a bundle, in the object's first frame:
//
//   SpriteLoaderFromAssetbundle  assetBundleKey=pizza  spriteName=poster
class SpriteLoaderFromAssetbundle : public Component {
public:
    void Describe(Fields& field) override;

protected:
    void Start() override { ShowSprite(""); }
    bool ShowSprite(const std::string& addedToError);

private:
    std::string _assetBundleKey;  // the bundle's id
    std::string _spriteName;
};

// Also sets how the sprite is drawn: imageType=sliced.
class SpriteLoaderFromAssetbundleWithType : public SpriteLoaderFromAssetbundle {
public:
    void Describe(Fields& field) override;

protected:
    void Start() override;

private:
    Image::EMode _imageType = Image::EMode::SIMPLE;
};
