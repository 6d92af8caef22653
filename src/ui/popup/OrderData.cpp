#include "ui/popup/OrderData.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Canvas.h"
#include "ui/popup/QorPopup.h"

void OrderData::Apply(const QorPopup& popup) const {
    if (!TargetObject) return;
    const int order = popup.sortingOrder() + sortingOrder;
    for (const auto& particles : TargetObject->GetComponentsInChildren<ParticleSystem>(true)) {
        particles->SetSortingLayer(popup.sortingLayerName());
        particles->sortingOrder = order;
    }
    for (const auto& canvas : TargetObject->GetComponentsInChildren<Canvas>(true)) {
        canvas->overridesSorting = true;
        canvas->SetSortingLayer(popup.sortingLayerName());
        canvas->sortingOrder = order;
    }
}
