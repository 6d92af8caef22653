/*
 * Finds a sprite in a bundle and shows it on the object's SpriteRenderer or, if there is none, on
 * its Image. The variant with a type does this in Start and then sets the drawing mode on the same
 * component.
 */
#include "assets/loaders/SpriteLoaderFromAssetbundle.h"

#include "assets/loaders/BundleAsset.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(SpriteLoaderFromAssetbundle);
COMPONENT(SpriteLoaderFromAssetbundleWithType);

void SpriteLoaderFromAssetbundle::Describe(Fields& field) { FIELDS(field, _assetBundleKey, _spriteName); }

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
    // True tells that the sprite was found, even if the object had nothing to show it on and was
    // switched off.
    return true;
}

void SpriteLoaderFromAssetbundleWithType::Describe(Fields& field) {
    // Without this call, the bundle key and sprite name would be missing from the fields.
    SpriteLoaderFromAssetbundle::Describe(field);
    FIELDS(field, _imageType);
}

void SpriteLoaderFromAssetbundleWithType::Start() {
    if (!ShowSprite(" " + gameObject->name)) return;
    // FILLED becomes SIMPLE, and other modes are cast by number, so both enums must number them
    // alike.
    if (const auto renderer = GetComponent<SpriteRenderer>())  // these have no filled mode
        renderer->mode = SpriteRenderer::EMode(_imageType == Image::EMode::FILLED ? Image::EMode::SIMPLE : _imageType);
    else if (const auto image = GetComponent<Image>()) image->mode = _imageType;
}
