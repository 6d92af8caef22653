/*
 * Shows all levels of the drone side by side with a mark on the player's own. PrevOpen clones the
 * template cell once for each entry of Pizza::Loads and moves the cursor into the matching copy.
 */
#include "events/pizza/PopupPizzaDron.h"

#include "core/SortingLayerName.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "events/pizza/Pizza.h"
#include "events/pizza/PrefabPizzaDronCell.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupPizzaDron, "Event/PizzaDron", PopupAttribute::NO_BARS);

void PopupPizzaDron::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_cursor, BTN_close, RT_dron_layout, cell);
}

void PopupPizzaDron::PrevOpen() {
    QorPopup::PrevOpen();
    SetSortingLayerName(SortingLayerName::UPPER_POPUP);

    const auto loads = EventHelper::Pizza::Loads();
    const int level = EventHelper::Pizza::It().GetLevel();
    for (int i = 0; i < int(loads.size()); ++i) {
        const auto copy =
            GameObject::Clone(*cell->gameObject, RT_dron_layout->transform)->GetComponent<PrefabPizzaDronCell>();
        // The copy is switched on whatever the state of the template, which is itself never
        // filled.
        copy->gameObject->SetActive(true);
        copy->Init(i, loads[size_t(i)].pizzas, loads[size_t(i)].propellers, i == level);
        if (i != level) continue;
        // The parent comes first, because scale and position are then relative to the cursor's
        // place in the copy. At level 1 the second copy gets the mark.
        IMG_cursor->transform->SetParent(copy->RT_cursorPos->transform, Transform::EKeep::LOCAL);
        IMG_cursor->transform->SetLocalScale(1);
        IMG_cursor->transform->SetLocalPosition({});
    }
}

void PopupPizzaDron::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Exit();
}
