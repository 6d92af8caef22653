#pragma once

#include "core/QORBehaviour.h"

class Image;
class Label;
class Sprite;
struct ItemIdsData;
struct SeasonalItemIdCnt;

// One of the things that a step of the season's offer brings. Up to four stand side by side, and the time in which a
// season's points are multiplied below them.
class PopupSeasonOfferCellItem : public QORBehaviour {
public:
    void SetData(const ItemIdsData& item, int index, int rewardsCount);
    void SetData(const SeasonalItemIdCnt& points, Ref<Sprite> picture, int index, int rewardsCount);
    void SetInfinitySeasonalItemData(const ItemIdsData& item, Ref<Sprite> picture, int rewardsAbove);

    void Describe(Fields& field) override;

private:
    void SetPosition(int index, int rewardsCount);
    void SetPicture(Ref<Sprite> picture);

    Ref<Image> _itemImage;
    Ref<Label> _txtCount;
};
