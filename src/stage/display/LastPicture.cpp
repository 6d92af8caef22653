#include "stage/display/LastPicture.h"

#include "app/LoadingManager.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(LastPicture);

void LastPicture::Show() {
    const auto picture = Screen::KeepPicture();
    if (!picture) return;
    Hide();
    _texture = picture;
    _sprite = Sprite::Create(_texture, {0, 0, float(_texture->Width()), float(_texture->Height())});
    GetComponent<Image>()->sprite = _sprite;
    gameObject->SetActive(true);
}

// The next scene needs the memory.
void LastPicture::Update() {
    if (LoadingManager::Instance().IsCovering()) Hide();
}

void LastPicture::Hide() {
    gameObject->SetActive(false);
    if (_sprite) Resources::Unload(_sprite);
    if (_texture) Resources::Unload(_texture);
}
