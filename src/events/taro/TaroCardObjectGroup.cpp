#include "events/taro/TaroCardObjectGroup.h"

#include <algorithm>
#include <tuple>

#include "engine/interface/Canvas.h"
#include "engine/objects/ComponentClasses.h"
#include "events/taro/TaroCardObject.h"

COMPONENT(TaroCardObjectGroup);

void TaroCardObjectGroup::Awake() { taroCards = gameObject->GetComponentsInChildren<TaroCardObject>(true); }

// They lie between their popup and whatever opens above it.
void TaroCardObjectGroup::LateUpdate() {
    std::ranges::sort(taroCards, std::ranges::greater(), [](const Ref<TaroCardObject>& card) {
        const Vector3 place = card->transform->Position();
        return std::tuple(place.z, place.x);
    });
    const Canvas& popup = gameObject->GetComponentInParent<Canvas>()->Root();
    for (size_t i = 0; i < taroCards.size(); ++i) {
        taroCards[i]->GetComponent<Canvas>()->SetSortingLayer(popup.GetSortingLayer());
        taroCards[i]->SetSortOrder(popup.sortingOrder + int(i) + 1);
    }
}
