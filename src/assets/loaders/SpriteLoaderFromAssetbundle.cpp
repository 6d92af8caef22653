#include "assets/loaders/SpriteLoaderFromAssetbundle.h"

#include "assets/loaders/BundleAsset.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

[[maybe_unused]] static const bool areSpriteLoadersKnown =
    ComponentClasses::Add<SpriteLoaderFromAssetbundle>("SpriteLoaderFromAssetbundle") &&
    ComponentClasses::Add<SpriteLoaderFromAssetbundleWithType>("SpriteLoaderFromAssetbundleWithType");

void SpriteLoaderFromAssetbundle::Describe(Fields& field) {
    field("assetBundleKey", _assetBundleKey);
    field("spriteName", _spriteName);
}

bool SpriteLoaderFromAssetbundle::ShowSprite(const std::string& addedToError) {
    const auto sprite = BundleAsset<Sprite>(_assetBundleKey, _spriteName);
    if (!sprite) {
        Log::Error(Text::Format("[{0}] 에셋 번들에 [{1}] 스프라이트가 없습니다.{2}", _assetBundleKey, _spriteName,
                                addedToError));
        return false;
    }
    if (const auto renderer = GetComponent<SpriteRenderer>()) renderer->sprite = sprite;
    else if (const auto image = GetComponent<Image>()) image->sprite = sprite;
    else gameObject->SetActive(false);
    return true;
}

void SpriteLoaderFromAssetbundleWithType::Describe(Fields& field) {
    SpriteLoaderFromAssetbundle::Describe(field);
    field("imageType", _imageType);
}

void SpriteLoaderFromAssetbundleWithType::Start() {
    if (!ShowSprite(" " + gameObject->name)) return;
    if (const auto renderer = GetComponent<SpriteRenderer>())  // these have no filled mode
        renderer->mode = SpriteRenderer::EMode(_imageType == Image::EMode::FILLED ? Image::EMode::SIMPLE : _imageType);
    else if (const auto image = GetComponent<Image>()) image->mode = _imageType;
}
