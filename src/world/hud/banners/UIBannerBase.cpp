/*
 * Creates a banner from the template for its id and ties it to its row in worldmap_banner. The row
 * settles side and order, and Refresh drives the kind's own update.
 */
#include "world/hud/banners/UIBannerBase.h"

#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

Ref<UIBannerBase> UIBannerBase::GetUIBanner(ServerStatics::EWorldBannerId id) {
    const auto banner = Create(Text::Format("Prefabs/WorldMap/Banner/WorldMapBanner_{0}", int(id)));
    return banner ? banner->GetComponent<UIBannerBase>() : nullptr;
}

void UIBannerBase::Describe(Fields& field) { FIELDS(field, BannerId); }

void UIBannerBase::Awake() {
    staticData = Statics::Instance().worldmap_banner.Get(int(BannerId));
    if (!staticData) Log::Error(Text::Format("worldmap_banner 데이터가 없습니다. id : {0}", int(BannerId)));
}

UIBannerBase::EWorldMapBannerPos UIBannerBase::GetPosition() const {
    // Only side 1 means right; a banner without a row stands on the left.
    return staticData && staticData->side == 1 ? EWorldMapBannerPos::right : EWorldMapBannerPos::left;
}

bool UIBannerBase::MayOpenPopup() { return PopupManager::Instance().hasNoPopup() && !TouchUtil::IsTouching(); }

bool UIBannerBase::Refresh() {
    // Updated first, so the question below is answered from fresh values.
    UpdateBannerInfo();
    return !IsBannerDisable();
}
