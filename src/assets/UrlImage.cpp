#include "assets/UrlImage.h"

#include "assets/UrlImageLoader.h"
#include "engine/interface/Image.h"

namespace {

// What an image waits for. A list shows another friend in the same image before the first one's picture is there.
class AwaitedPicture : public Component {
public:
    std::string address;
};

}  // namespace

void ExtensionMethod::SetUrlImage(Ref<Image> image, const std::string& address, bool showsDefault, int downloadLimit,
                                  bool isMasked) {
    const auto awaited = image->gameObject->GetOrAddComponent<AwaitedPicture>();
    awaited->address = address;
    const auto show = [image, awaited, address](const std::string& loaded, Ref<Texture> picture) {
        if (!picture || !image || awaited->address != address) return UrlImageLoader::Instance().ReturnToPool(loaded);
        if (loaded != address) return;
        const Rect all(0, 0, float(picture->Width()), float(picture->Height()));
        image->sprite = Sprite::Create(picture, all, {0, 0});
    };
    UrlImageLoader::Instance().GetImage(address, image->gameObject, show, showsDefault, downloadLimit, isMasked);
}

void ExtensionMethod::ForgetUrlImage(Ref<Image> image) {
    if (const auto awaited = image->gameObject->GetComponent<AwaitedPicture>()) awaited->address.clear();
}
