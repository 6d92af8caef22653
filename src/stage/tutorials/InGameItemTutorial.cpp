#include "stage/tutorials/InGameItemTutorial.h"

#include "core/SortingLayerName.h"
#include "core/routines/WaitForSignal.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "stage/items/slots/InGamePassiveItemHandler.h"
#include "stage/tutorials/InGameTutoFinger.h"
#include "ui/BalancedLines.h"
#include "ui/Fading.h"

COMPONENT(InGameItemTutoBubble);
COMPONENT(InGameItemTutorial);

void InGameItemTutoBubble::Describe(Fields& field) { FIELDS(field, _text); }
void InGameItemTutoBubble::SetText(const std::string& text) { SetBalancedText(*_text, text); }

void InGameItemTutorial::Describe(Fields& field) { FIELDS(field, _bubble, _arrow, _front, _dimmedImage); }

void InGameItemTutorial::Init(Transform& parent, Ref<InGamePassiveItemHandler> itemHandler) {
    transform->SetParent(&parent, Transform::EKeep::LOCAL);
    _itemHandler = itemHandler;
    Lift(*_front, 3);
}

Routine InGameItemTutorial::Co_RunTutorial(int itemId) {
    _itemHandler->SetTutorialMode(itemId);
    SetTutoDimmedImage(STEP_TIME);
    co_await Seconds(STEP_TIME);

    WaitForSignal unlocked;
    _itemHandler->UnlockItem(itemId, unlocked);
    co_await unlocked.Wait();

    ShowTutorialBubble(itemId);
    co_await Seconds(STEP_TIME);
    ShowArrow(_itemHandler->GetItemPosition(itemId), {50, -90});
    _itemHandler->SetTouchable(itemId, true);
}

// It also covers the bar of coins, which stands one above the popup and would lead to a shop.
void InGameItemTutorial::SetTutoDimmedImage(float seconds) {
    const auto cover = _dimmedImage->AddComponent<Canvas>();
    cover->overridesSorting = true;
    _dimmedImage->gameObject->SetActive(true);
    cover->SetSortingLayer(cover->Root().GetSortingLayer());
    cover->sortingOrder = cover->Root().sortingOrder + 2;
    _dimmedImage->SetAlpha(0);
    Tween::Fade(*_dimmedImage, DIMMED_ALPHA, seconds);
}

void InGameItemTutorial::ShowTutorialBubble(int itemId) {
    Fading::Show(*_bubble->gameObject);
    _bubble->SetText(ProjectExtensions::Locale(Text::Format("INGAME_ITEM_TUTO_{0}_{1}", itemId, _bubbleId)));
    Tween::Scale(*_bubble->transform, {1, 1, 1}, 0.25).From({0.6f, 0.6f, 1}).Ease(EEase::OUT_BACK);
}

void InGameItemTutorial::HideBubble() { Fading::Hide(*_bubble->gameObject); }

void InGameItemTutorial::ShowArrow(Vector3 position, Vector2 offset) {
    const Vector3 place = transform->LocalPoint(position) + Vector3{offset.x, offset.y, 0};
    _arrow->Show(transform->WorldPoint(place), "click1");
}

void InGameItemTutorial::ChangeButtonSortingOrder(Button& button) { Lift(*button.gameObject, 0); }

void InGameItemTutorial::Lift(GameObject& control, int order) {
    const auto canvas = control.GetOrAddComponent<Canvas>();
    canvas->overridesSorting = true;
    canvas->SetSortingLayer(SortingLayerName::UPPER_POPUP);
    canvas->sortingOrder = order;
}
