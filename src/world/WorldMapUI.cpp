#include "world/WorldMapUI.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "world/camera/CameraUtil.h"
#include "world/hud/MessageWorldMapUI.h"

[[maybe_unused]] static const bool isWorldMapUIKnown = ComponentClasses::Add<WorldMapUI>("WorldMapUI");

void WorldMapUI::Describe(Fields& field) { field("bubbleUI", _bubbleUI); }

// Not built: the choice of skins, which this message closes
void WorldMapUI::Awake() {
    MessageBroker::Subscribe<MessageWorldMapUI::MessageCancelSkinSelection>(*this, [](const auto& message) {
        if (message.Callback) message.Callback(false);
    });
}

Vector2 WorldMapUI::ConvertWorldToCanvasPosition(Vector3 position) const {
    const Vector2 pixel = CameraUtil::Camera()->WorldToScreen(position);
    const Rect area = GetComponent<RectTransform>()->GetRect();
    return {area.x + area.width * pixel.x / float(Screen::Width()),
            area.y + area.height * pixel.y / float(Screen::Height())};
}
