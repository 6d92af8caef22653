#include "world/WorldMapUI.h"

#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"
#include "world/camera/CameraUtil.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/skins/SkinSelection.h"

[[maybe_unused]] static const bool isWorldMapUIKnown = ComponentClasses::Add<WorldMapUI>("WorldMapUI");

void WorldMapUI::Describe(Fields& field) {
    field("bubbleUI", _bubbleUI);
    field("skinSelection", _skinSelection);
    field("btnFastForward", _btnFastForward);
    field("noiseFilter", _noiseFilter);
}

void WorldMapUI::Awake() {
    using namespace MessageWorldMapUI;
    MessageBroker::Subscribe<MessagePlaySkinSelection>(*this, [this](const auto& message) {
        _skinSelection->Open(message.GroupId, message.order, message.Callback, message.IsMissionMode,
                             message.TargetPosition);
    });
    MessageBroker::Subscribe<MessageCancelSkinSelection>(*this, [this](const auto& message) {
        const bool wasOpen = _skinSelection->Cancel();
        if (message.Callback) message.Callback(wasOpen);
    });
}

bool WorldMapUI::IsSkinSelectionActive() const { return _skinSelection->gameObject->IsActiveSelf(); }

void WorldMapUI::Start() {
    using namespace MessageWorldMapUI;
    MessageBroker::Subscribe<MessageSetNoiseFilter>(*this, [this](const auto& message) {
        _noiseFilter->SetActive(message.Enabled);
        SoundManager::Instance().SetPitchMagnification(message.Enabled ? FAST_FORWARD_PITCH : 1);
    });
    if (ExtensionMethod::Get(Statics::Instance().systems, ESystem::MISSION_FAST_FORWARD_RATIO, 0.f) > 1)
        MessageBroker::Subscribe<MessageBtnFastForwardEnable>(
            *this, [this](const auto& message) { SetBtnFastForwardEnabled(message.Enable); });
}

void WorldMapUI::SetBtnFastForwardEnabled(bool b) {
    _btnFastForward->SetActive(b);
    if (!b) MissionScriptEventManager::Instance().SetFastFoward(false);
}

Vector2 WorldMapUI::ConvertWorldToCanvasPosition(Vector3 position) const {
    const Vector2 pixel = CameraUtil::Camera()->WorldToScreen(position);
    const Rect area = GetComponent<RectTransform>()->GetRect();
    return {area.x + area.width * pixel.x / float(Screen::Width()),
            area.y + area.height * pixel.y / float(Screen::Height())};
}
