#include "events/coffee_cave/CoffeeCaveTableView.h"

#include "engine/interface/TouchArea.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(CoffeeCaveTableView);

void CoffeeCaveTableView::Describe(Fields& field) {
    RaceTableView::Describe(field);
    FIELDS(field, _scroll_collider);
}

void CoffeeCaveTableView::FixScroll() {
    RaceTableView::FixScroll();
    _scroll_collider->SetEnabled(true);
}

void CoffeeCaveTableView::UnfixScroll() {
    RaceTableView::UnfixScroll();
    _scroll_collider->SetEnabled(false);
}
