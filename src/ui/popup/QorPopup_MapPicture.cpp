#include <cmath>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Scene.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/PopupMessages.h"
#include "ui/popup/QorPopup.h"

namespace {

// Owns the still picture of the map on the popup that shows it, which can be taken away without closing.
class MapPicture : public Component {
public:
    Ref<Sprite> sprite;

    void Drop() const {
        if (!sprite) return;
        Resources::Unload(sprite->GetTexture());
        Resources::Unload(sprite);
    }

    // Right after an arrival sheets are still being read, and the picture would hold up a frame for them.
    Routine Co_Take(std::function<void()> take) {
        co_await Until(Texture::Image::AreAllOnDevice);
        take();
    }

protected:
    void OnDestroy() override { Drop(); }
};

}  // namespace

// The bars and bubbles over the map aren't in its picture, and go behind it.
static Tween FadeBars(Image& picture, float alpha) {
    constexpr double SECONDS = 0.15;
    Tween::Kill(picture);
    return Tween::Fade(picture, alpha, SECONDS);
}

void QorPopup::SetMainCameraEnable(bool enable) {
    if (!_usingScreenShot || Scene::Active().Name() != "WorldMap") return;
    if (!_mainCamera) _mainCamera = MessageFindBackdrop::Ask().camera;
    if (!_mainCamera) return;
    const auto picture = gameObject->GetOrAddComponent<MapPicture>();
    picture->StopAllRoutines();
    if (enable) {
        _mainCamera->SetEnabled(true);
        if (_screenShot) FadeBars(*GetComponent<Image>(), 0).OnComplete([this] { DropScreenShot(); });
    } else if (popupManager && popupManager->displayedPopupCount() == 1) {
        picture->StartRoutine(picture->Co_Take([this] {
            if (!_mainCamera) return;
            if (!_screenShot) gameObject->GetOrAddComponent<Image>()->color.a = 0;
            ShowScreenShot(*_mainCamera);
            FadeBars(*GetComponent<Image>(), 1).OnComplete([this] {
                if (_mainCamera) _mainCamera->SetEnabled(false);
            });
        }));
    }
}

// Half as fine as the screen, and as bright as the weather leaves the map.
void QorPopup::ShowScreenShot(Camera& camera) {
    const int width = int(std::ceil(float(Screen::Width()) / 2)), height = int(std::ceil(float(Screen::Height()) / 2));
    const auto texture = camera.Render(width, height);
    if (!texture) return;
    texture->name = "ScreenShot";
    const auto picture = gameObject->GetOrAddComponent<MapPicture>();
    picture->Drop();
    _screenShot = picture->sprite = Sprite::Create(texture, {0, 0, float(width), float(height)});
    const auto image = gameObject->GetOrAddComponent<Image>();
    image->sprite = _screenShot;
    image->SetEnabled(true);
    LightPicture();
}

void QorPopup::LightPicture() {
    if (!_screenShot) return;
    Color& shown = GetComponent<Image>()->color;
    shown = MessageFindBackdrop::Ask().light.WithAlpha(shown.a);
}

void QorPopup::DropScreenShot() {
    if (!_screenShot) return;
    const auto image = GetComponent<Image>();
    image->sprite = nullptr;
    image->SetEnabled(false);
    GetComponent<MapPicture>()->Drop();
}
