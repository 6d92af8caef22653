#include "shop/offers/SpecialOfferItemInfo.h"

#include <algorithm>

#include "data/ItemIdsData.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(SpecialOfferItemInfo);

void SpecialOfferItemInfo::Describe(Fields& field) { FIELDS(field, _imgReward, _imgTable, _txtCount, _tableImages); }

namespace {

struct Place {
    float x;
    int table;
};

Place PlaceOf(int index, int count) {
    static constexpr Place OF_TWO[] = {{-70, 0}, {60, 2}}, OF_THREE[] = {{-90, 0}, {0, 1}, {90, 2}};
    if (count == 2) return OF_TWO[index];
    return count == 3 ? OF_THREE[index] : Place{0, 1};
}

float GetRewardScale(int count) { return count == 1 ? 1.25f : count == 2 ? 1.1f : 0.85f; }

}  // namespace

void SpecialOfferItemInfo::Init(int index, int count, const ItemIdsData& item) {
    constexpr float HEIGHT = -90;
    const Place place = PlaceOf(index, count);
    transform->SetLocalPosition({place.x, HEIGHT, 0});
    _imgTable->sprite = _tableImages[place.table];
    _imgReward->sprite = item.GetSpriteImage(true);
    const float scale = GetRewardScale(count);
    _imgReward->transform->SetLocalScale({scale, scale, scale});
    _txtCount->SetText(item.GetCountName());
}
