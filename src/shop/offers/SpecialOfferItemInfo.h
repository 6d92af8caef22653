#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class Image;
class Label;
class Sprite;
struct ItemIdsData;

// One of the one to three items of an offer, on its table.
class SpecialOfferItemInfo : public QORBehaviour {
public:
    static constexpr const char* SPECIAL_OFFER_ITEM_PATH = "Prefabs/UI/Popup/WorldMap/SpecialOffer/SpecialOfferItem";

    void Init(int index, int count, const ItemIdsData& item);

    void Describe(Fields& field) override;

private:
    Ref<Image> _imgReward, _imgTable;
    Ref<Label> _txtCount;
    std::vector<Ref<Sprite>> _tableImages;  // left, middle, right
};
