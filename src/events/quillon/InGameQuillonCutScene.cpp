#include "events/quillon/InGameQuillonCutScene.h"

#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"

COMPONENT(InGameQuillonCutScene);

void InGameQuillonCutScene::Describe(Fields& field) { FIELDS(field, IMG_dimmed, RT_top, RT_left, RT_right, spineObj); }

void InGameQuillonCutScene::MovePanels(bool areShown, double seconds) {
    struct Way {
        RectTransform& panel;
        Vector2 away, shown;
    };
    for (const Way& way :
         {Way{*RT_top, {0, 360}, {}}, Way{*RT_left, {-450, -560}, {0, -129}}, Way{*RT_right, {450, -560}, {0, -129}}}) {
        const Vector2 goal = areShown ? way.shown : way.away;
        if (seconds > 0) Tween::MoveAnchored(way.panel, goal, seconds);
        else way.panel.SetAnchoredPosition(goal);
    }
}

Routine InGameQuillonCutScene::Co_Show(std::function<void()> inCallback) {
    MovePanels(false, 0);
    IMG_dimmed->SetAlpha(0);
    for (const auto& figure : spineObj->GetComponentsInChildren<Skeleton>()) figure->Play("start1");
    SoundManager::Instance().PlaySFX("Quillon_Ingame_Cutscene");
    Tween::Fade(*IMG_dimmed, 0.7f, TWEEN_TIME);
    MovePanels(true, SLIDE_TIME);
    co_await Seconds(READING_TIME);
    Tween::Fade(*IMG_dimmed, 0, TWEEN_TIME);
    MovePanels(false, SLIDE_TIME);
    co_await Seconds(SLIDE_TIME);
    if (inCallback) inCallback();
}
