#include "world/characters/bubbles/BaseBubbleUI.h"

#include <utility>

#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/script/MissionScriptEventManager.h"

void BaseBubbleUI::Describe(Fields& field) { FIELDS(field, _animator); }

void BaseBubbleUI::Show(std::function<void()> onClosed, float duration) {
    _callback = std::move(onClosed);
    _duration = duration;
    const auto camera = WorldCameraController::Instance();
    camera->OnLateUpdate.Add(*this, &BaseBubbleUI::Updater);
    const bool isSeen = PopupManager::Instance().hasNoPopup() || MissionScriptEventManager::Instance().playingEvent();
    if (isSeen) SoundManager::Instance().PlaySFX("Char_Talk_Balloon");
    _animator->Play("Open");
    Updater(camera->CameraPosition());
}

bool BaseBubbleUI::OnAnimationCall(std::string_view operation, const std::string&) {
    if (operation == "OnAfterClosed") OnAfterClosed();
    else if (operation != "OnAfterOpened") return false;
    else if (_duration > 0) StartRoutine(Co_CloseInTime());
    return true;
}

std::vector<std::string> BaseBubbleUI::RequiredCalls(std::string_view state) const {
    return {state == "Close" ? "OnAfterClosed" : "OnAfterOpened"};
}

Routine BaseBubbleUI::Co_CloseInTime() {
    co_await Seconds(_duration);
    Close();
}

void BaseBubbleUI::Close() { _animator->Play("Close"); }

void BaseBubbleUI::ForceClose() {
    StopAllRoutines();
    _animator->Stop();
    OnAfterClosed();
}

void BaseBubbleUI::OnAfterClosed() {
    if (const auto camera = WorldCameraController::Instance())
        camera->OnLateUpdate.Remove(*this, &BaseBubbleUI::Updater);
    if (const auto onClosed = std::exchange(_callback, nullptr)) onClosed();
}

void BaseBubbleUI::SetPosition(Vector3 worldPosition) {
    const Vector2 place = WorldMapManager::Instance()->ConvertWorldToCanvasPosition(worldPosition);
    GetComponent<RectTransform>()->SetAnchoredPosition(place);
}

void BaseBubbleUI::SetPicture(Image& image, const std::string& name) {
    image.sprite = Resources::Load<Sprite>("map_bubbles/bubble_" + name);
    image.SetEnabled(bool(image.sprite));
    if (image.sprite) image.SetNativeSize();
}
