#pragma once

#include "core/QORBehaviour.h"
#include "data/ItemIdsData.h"

class Image;
class Label;

// One of the things that the premium pack gives besides coins, with its count or its time. There is room for four.
class CashShopPremiumItem : public QORBehaviour {
public:
    static constexpr const char* TEMPLATE = "Prefabs/UI/Popup/WorldMap/Shop/CashShopPremiumItem";

    void SetData(const ItemIdsData& inData, int inIndex, int inRewardsCount);

    void Describe(Fields& field) override;

private:
    void SetPosition(int inIndex, int inRewardsCount);

    Ref<Image> _imgItem;
    Ref<Label> _txtCount;
};
