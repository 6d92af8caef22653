#pragma once

#include <memory>
#include <vector>

#include "ui/QORHorizontalTableView.h"
#include "ui/QORHorizontalTableViewCell.h"

class Button;
class Image;
class Label;
namespace EventHelper {
class SkinCollect;
}
namespace ServerStatics {
struct WorldStructureSkinV2;
}

// The looks that a feast sells in one of the towns: what can be had comes first, what the player owns last.
class SkinCollectTableView : public QORHorizontalTableView {
public:
    using Skin = std::shared_ptr<ServerStatics::WorldStructureSkinV2>;

    bool Init(const EventHelper::SkinCollect& event, int season);  // false without any
    int GetBuyedSkinCount() const { return _buySkinCnt; }

private:
    void ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) override;

    std::vector<Skin> skinList;
    int _buySkinCnt = 0;
};

// A tap leads to the tree, where the player tries the look on.
class PrefabSkinCollectCell : public QORHorizontalTableViewCell {
public:
    void SetInfo(SkinCollectTableView::Skin inSkinData);
    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

private:
    Routine Co_ShowOnMap();

    Ref<Image> IMG_icon, IMG_upperShadow, IMG_lock, IMG_clear;
    Ref<Button> BTN_buy;
    Ref<Label> TXT_price, TXT_skin_name;
    SkinCollectTableView::Skin skinData;
    bool isBuyable = false;
};
