#include "shop/RewardPlaces.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"

void RewardPlaces::Put(Component& reward, Image& icon, Label& count, int index) const {
    const auto place = [](RectTransform& rect, float x, float size) {
        rect.SetAnchoredPosition({x, 0});
        rect.SetSize({size, size});
    };
    reward.GetComponent<RectTransform>()->SetAnchoredPosition(places[index]);
    place(icon.GetRect(), iconX, iconSize);
    place(count.GetRect(), countX, countSize);
    count.fontSize = fontSize;
}
