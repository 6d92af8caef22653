#include "events/quillon/QuillonTutorial.h"

#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/quillon/UIBookmarkQuillon.h"
#include "ui/Fading.h"
#include "ui/popup/QorPopup.h"

COMPONENT(QuillonTutorial);

void QuillonTutorial::Describe(Fields& field) {
    FIELDS(field, BTN_quillonTutoDimmed, BTN_quillonTutoConfirm, RT_quillonTuto1, RT_quillonTuto2,
           RT_quillonMaskingImage);
}

Routine QuillonTutorial::Co_Show(Ref<UIBookmarkQuillon> bookmark) {
    constexpr int ABOVE_BOOKMARKS = 10;
    const auto popup = gameObject->GetComponentInParent<QorPopup>();
    const auto canvas = GetComponent<Canvas>();
    canvas->SetSortingLayer(popup->sortingLayerName());
    canvas->sortingOrder = popup->sortingOrder() + ABOVE_BOOKMARKS;
    Fading::Show(*gameObject);
    for (double shown = 0; shown < 0.4 && bookmark; shown += Time::delta) {  // the bookmark is still sliding in
        PointAt(*bookmark);
        co_await NextFrame();
    }
    co_await Co_SetQuillonTuto(bookmark, 1);
    co_await Co_SetQuillonTuto(bookmark, 2);
    Fading::Hide(*RT_quillonTuto2->gameObject);  // the light stays on the bookmark until its new errand is there
}

void QuillonTutorial::PointAt(const UIBookmarkQuillon& bookmark) {
    const auto follow = [](Transform& mark, const Transform& target) {
        mark.SetPosition({target.Position().x, target.Position().y, mark.Position().z});
    };
    follow(*RT_quillonMaskingImage->transform, *bookmark.maskPosition1);
    follow(*BTN_quillonTutoConfirm->transform, *bookmark.maskPosition2);
}

Routine QuillonTutorial::Co_SetQuillonTuto(Ref<UIBookmarkQuillon> bookmark, int step) {
    quillonTutorialStep = step;
    Fading::Set(*RT_quillonTuto1->gameObject, step == 1);
    Fading::Set(*RT_quillonTuto2->gameObject, step == 2);
    while (bookmark && quillonTutorialStep <= step) {
        PointAt(*bookmark);
        co_await Seconds(0.1);
    }
}

void QuillonTutorial::OnButtonEvent(Button& button) {
    if (BTN_quillonTutoDimmed == &button) quillonTutorialStep = 2;
    else if (BTN_quillonTutoConfirm == &button) quillonTutorialStep = 3;
}
