#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "core/QORBehaviour.h"

class Image;
class Sprite;
class SpriteRenderer;
class Texture;

// Shows a picture from the network or from the built-in content, cut to the shape of a mask, on the Image or else the
// SpriteRenderer of its object. Without a picture it shows what the template gave it.
class UrlImage : public QORBehaviour {
public:
    // The callback is only for addresses of the network; it tells whether there is a picture.
    void SetImage(const std::string& url, std::function<void(bool hasPicture)> onFinished = {});
    void ClearTexture();  // lets go of the picture
    void Reset() { LinkSprite(_defaultSprite); }

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void OnDestroy() override { ClearTexture(); }

private:
    void UpdateUrlImage(const std::string& url, Ref<Texture> picture);
    Ref<Sprite> GetMaskedSprite(Ref<Texture> picture, bool isDefault);  // null when the mask has another size
    void LinkSprite(Ref<Sprite> sprite);
    void FreeLinked();

    Ref<Image> _image;
    Ref<SpriteRenderer> _spriteRenderer;
    Ref<Sprite> _mask, _defaultSprite;
    std::function<void(bool)> _finishedCallback;
    std::string _awaitedUrl, _heldUrl;
    Ref<Texture> _linkedTexture;  // made for the picture on show, as is the sprite
    Ref<Sprite> _linkedSprite;
};

namespace ExtensionMethod {

// Shows a picture from the network as soon as it is there; of several asked for, the last one.
void SetUrlImage(Ref<Image> image, const std::string& address, bool showsDefault = true, int downloadLimit = 0,
                 bool isMasked = true);

// For that of another player, who may have written any address: it comes by https, or from the game's own server. What
// else runs on this machine isn't theirs to call.
bool MayShowAnothers(std::string_view address);

// A plain picture, such as a notice's: the image is switched off until it is there. Then the callback runs.
void SetUrlPicture(Ref<Image> image, const std::string& address, std::function<void()> onShown = {});

// For an image that shows something else now: the picture that it still waits for is not shown.
void ForgetUrlImage(Ref<Image> image);

}  // namespace ExtensionMethod
