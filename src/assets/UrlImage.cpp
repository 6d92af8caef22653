/*
 * Puts pictures on interface images and sprite renderers, by two paths that borrow textures from
 * UrlImageLoader and hand them back with ReturnToPool. UrlImage cuts them to its own mask; the
 * functions in ExtensionMethod attach a ShownPicture to a plain Image. Both remember the address
 * asked for last, so a late answer to a former request is returned instead of shown. Sprites and
 * masked copies made here are also freed here.
 */
#include "assets/UrlImage.h"

#include <utility>

#include "assets/UrlImageLoader.h"
#include "assets/pictures/AlphaMask.h"
#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(UrlImage);

void UrlImage::Describe(Fields& field) { FIELDS(field, _mask, _defaultSprite); }

void UrlImage::Awake() {
    _image = GetComponent<Image>();
    _spriteRenderer = GetComponent<SpriteRenderer>();
    if (!_defaultSprite && _spriteRenderer) _defaultSprite = _spriteRenderer->sprite;
    if (!_defaultSprite && _image) _defaultSprite = _image->sprite;
    if (!_defaultSprite) return;
    // Made as a default, the masked sprite isn't recorded as linked, so FreeLinked leaves it alone
    // when pictures change.
    if (_mask) _defaultSprite = GetMaskedSprite(AlphaMask::TextureOf(*_defaultSprite), true);
    Reset();
}

// The old picture goes first, so the default shows while the new one loads, and stays for an empty
// address. An address that doesn't start with "http" is loaded from the built-in content at once.
void UrlImage::SetImage(const std::string& url, std::function<void(bool)> onFinished) {
    ClearTexture();
    if (url.empty()) return;
    if (!url.starts_with("http")) return LinkSprite(GetMaskedSprite(Resources::Load<Texture>(url), false));
    _finishedCallback = std::move(onFinished);
    _awaitedUrl = url;
    const auto update = [this](const std::string& loaded, Ref<Texture> picture) { UpdateUrlImage(loaded, picture); };
    // The loader isn't to mask the picture, as that is done here on a copy. The bare this in the
    // callback relies on gameObject being the target: the loader drops listeners whose target is
    // gone.
    UrlImageLoader::Instance().GetImage(url, gameObject, update, false, 0, false);
}

void UrlImage::UpdateUrlImage(const std::string& url, Ref<Texture> picture) {
    if (url != _awaitedUrl) {  // another one has been asked for since
        // The loader has counted a reference for this answer, so it must be given back even though
        // the picture isn't used.
        if (picture) UrlImageLoader::Instance().ReturnToPool(url);
        return;
    }
    if (picture) UrlImageLoader::Instance().ReturnToPool(std::exchange(_heldUrl, url));
    LinkSprite(GetMaskedSprite(picture, false));
    // Runs as a copy, because the callback may call SetImage, which replaces the member.
    if (const auto callback = _finishedCallback) callback(bool(picture));
}

Ref<Sprite> UrlImage::GetMaskedSprite(Ref<Texture> picture, bool isDefault) {
    FreeLinked();
    if (!picture) return _defaultSprite;
    const Rect all(0, 0, float(picture->Width()), float(picture->Height()));
    if (_mask) {
        if (_mask->pixels.Size() != all.Size()) {
            Log::Warning("[UrlImage]텍스쳐 사이즈와 마스크 사이즈가 같지 않습니다!");
            return nullptr;
        }
        // The loader shares its texture with others who show the same address. Masking it directly
        // would cut their picture too.
        const auto copy = Texture::Create(picture->Width(), picture->Height());
        copy->SetPixels(0, 0, copy->Width(), copy->Height(), picture->Pixels());
        AlphaMask::Apply(AlphaMask::PixelsOf(*_mask), *copy);
        picture = copy;
        if (!isDefault) _linkedTexture = copy;
    }
    const auto sprite = Sprite::Create(picture, all);
    if (!isDefault) _linkedSprite = sprite;
    return sprite;
}

void UrlImage::LinkSprite(Ref<Sprite> sprite) {
    if (_image) _image->sprite = sprite;
    else if (_spriteRenderer) _spriteRenderer->sprite = sprite;
}

void UrlImage::FreeLinked() {
    if (_linkedSprite) Resources::Unload(_linkedSprite);
    if (_linkedTexture) Resources::Unload(_linkedTexture);
}

void UrlImage::ClearTexture() {
    // Instance() would create a loader if there were none, so OnDestroy must not reach it unasked.
    if (UrlImageLoader::hasInstance()) UrlImageLoader::Instance().ReturnToPool(_heldUrl);
    _heldUrl.clear();
    // With no address awaited, an answer still under way is turned down by UpdateUrlImage.
    _awaitedUrl.clear();
    FreeLinked();
    Reset();
}

namespace {

// Stays with an image and owns what was made for its picture. A list shows another friend in the same image, even
// before the first one's picture is there.
class ShownPicture : public Component {
public:
    // A missing picture leaves the image as it is. Otherwise the old sprite and reference are
    // released before the new ones are taken.
    void Receive(Image& image, const std::string& address, Ref<Texture> picture) {
        if (!picture) return;
        UrlImageLoader& loader = UrlImageLoader::Instance();
        if (address != awaited) return loader.ReturnToPool(address);
        Release();
        // The default picture isn't counted in the loader's pool, so there is nothing to return
        // for it later.
        if (picture != loader.defaultTex) _held = address;
        const Rect all(0, 0, float(picture->Width()), float(picture->Height()));
        image.sprite = _sprite = Sprite::Create(picture, all, {0, 0});
        if (const auto call = onShown) call();
    }

    void Release() {
        if (_sprite) Resources::Unload(_sprite);
        // The exchange empties _held, so a second Release, as in OnDestroy after ForgetUrlImage,
        // doesn't return the reference twice.
        if (UrlImageLoader::hasInstance()) UrlImageLoader::Instance().ReturnToPool(std::exchange(_held, {}));
    }

    std::string awaited;
    std::function<void()> onShown;

protected:
    void OnDestroy() override { Release(); }

private:
    std::string _held;  // the address whose picture the loader keeps for this image
    Ref<Sprite> _sprite;
};

}  // namespace

void ExtensionMethod::SetUrlImage(Ref<Image> image, const std::string& address, bool showsDefault, int downloadLimit,
                                  bool isMasked) {
    const auto shown = image->gameObject->GetOrAddComponent<ShownPicture>();
    // Set before the loader is asked, since a picture in memory is delivered within that call and
    // Receive compares the addresses.
    shown->awaited = address;
    const auto show = [image, shown](const std::string& loaded, Ref<Texture> picture) {
        if (image && shown) shown->Receive(*image, loaded, picture);
    };
    UrlImageLoader::Instance().GetImage(address, image->gameObject, show, showsDefault, downloadLimit, isMasked);
}

bool ExtensionMethod::MayShowAnothers(std::string_view address) {
    return address.starts_with("https://") || !Text::Contains(address, "://");
}

void ExtensionMethod::SetUrlPicture(Ref<Image> image, const std::string& address, std::function<void()> onShown) {
    image->SetEnabled(false);
    image->gameObject->GetOrAddComponent<ShownPicture>()->onShown = [image, onShown = std::move(onShown)] {
        image->SetEnabled(true);
        if (onShown) onShown();
    };
    // No default is asked for, since it would count as shown and switch the image on too early. If
    // no picture comes, the image stays off.
    SetUrlImage(image, address, false, 0, false);
}

void ExtensionMethod::ForgetUrlImage(Ref<Image> image) {
    const auto shown = image->gameObject->GetComponent<ShownPicture>();
    if (!shown) return;
    // Cleared so that a picture still under way goes back to the loader when it arrives.
    shown->awaited.clear();
    shown->Release();
}
