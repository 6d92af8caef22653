#pragma once

#include <memory>
#include <string_view>

#include "data/statics/world/WorldmapBanner.h"
#include "world/hud/SlotColumn.h"

class Skeleton;

// The round sign of an event, an offer or a shop at the edge of the world map. Each kind derives from it and has a
// template "Prefabs/WorldMap/Banner/WorldMapBanner_ID", which begins like Prefabs/WorldMap/Banner/Banner. The table
// worldmap_banner says where it stands.
class UIBannerBase : public SlotEntry {
public:
    enum class EWorldMapBannerPos { left, right };

    static Ref<UIBannerBase> GetUIBanner(ServerStatics::EWorldBannerId id);  // a new one; null without a template

    virtual void StartBanner() {}  // once, as it joins the column
    virtual void SetSpine(Skeleton& /*skeleton*/, std::string_view /*skinName*/) {}
    virtual void UpdateBannerInfo() {}                // once a second
    virtual bool IsBannerDisable() { return false; }  // asked after that; true ends the banner
    virtual void OnClickButton() = 0;                 // also called without a finger, for a reserved banner

    int GetOrder() const override { return staticData ? staticData->order : ORDER_WITHOUT_ROW; }
    EWorldMapBannerPos GetPosition() const;

    ServerStatics::EWorldBannerId BannerId{};
    std::shared_ptr<ServerStatics::WorldmapBanner> staticData;  // null when the table has no row for it

    void OnButtonEvent(Button&) override { OnClickButton(); }
    void Describe(Fields& field) override;

protected:
    static bool MayOpenPopup();  // nothing else is open, and no finger is down

    void Awake() override;

private:
    bool IsOnTheRight() const override { return GetPosition() == EWorldMapBannerPos::right; }
    bool Refresh() override;
};
