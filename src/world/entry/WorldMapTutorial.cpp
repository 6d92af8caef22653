#include "world/entry/WorldMapTutorial.h"

#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "ui/BalancedLines.h"

COMPONENT(WorldMapTutorial);

namespace {

struct MapLesson {
    const char *closeKey, *textKey;
    float panelShift;
    CanvasDepthChanger::E_CANVAS_ID canvas;
};

constexpr MapLesson MAP_LESSONS[] = {
    {"mission_click", "POPUP_MISSION_TUTORIAL_1", 125, CanvasDepthChanger::E_CANVAS_ID::Mission},
    {"season2_click", "POPUP_MISSION_TUTORIAL_2", 0, CanvasDepthChanger::E_CANVAS_ID::SeasonMove},
    {"event_summer", "EVENT_SUMMER_MINIMAP_TUTORIAL", 0, CanvasDepthChanger::E_CANVAS_ID::SeasonMove},
    {"team", "TEAM_FIRST_TUTORIAL", 244, CanvasDepthChanger::E_CANVAS_ID::Team},
};

}  // namespace

void WorldMapTutorial::Describe(Fields& field) { FIELDS(field, root, TXT_content, spr_mask, IMG_mask); }

void WorldMapTutorial::Awake() {
    MessageBroker::Subscribe<MessageTrigger>(*this, [this](const MessageTrigger& message) { OnClose(message); });
}

void WorldMapTutorial::Init(E_TUTORIAL_TYPE type) {
    const MapLesson& lesson = MAP_LESSONS[int(type)];
    _keyForClose = lesson.closeKey;
    _canvasId = lesson.canvas;
    IMG_mask->sprite = spr_mask.at(size_t(type));
    IMG_mask->SetNativeSize();
    SetBalancedText(*TXT_content, ProjectExtensions::Locale(lesson.textKey));
    GetComponent<Animator>()->Play("Show");
    const float shift = lesson.panelShift + (QORCommon::IsNotchScreen() ? GameConfig::NOTCH_SCREEN_X_DELTA : 0);
    root->SetAnchoredPosition(root->AnchoredPosition() + Vector2(shift, 0));
}

// The button may still be sliding in.
void WorldMapTutorial::LateUpdate() {
    MessageBroker::Publish(CanvasDepthChanger::MessagePosition{
        _canvasId, [this](Vector3 button) { IMG_mask->transform->SetPosition(button); }});
}

void WorldMapTutorial::OnClose(const MessageTrigger& message) {
    if (message.TriggerKey != _keyForClose || _isClosing) return;
    _isClosing = true;
    GetComponent<CanvasGroup>()->blocksTouches = false;
    Animator& animator = *GetComponent<Animator>();
    animator.Play("Hide");
    animator.onFinished = [this](const std::string&) { GameObject::Destroy(gameObject); };
    if (CompleteCallback) CompleteCallback();
}
