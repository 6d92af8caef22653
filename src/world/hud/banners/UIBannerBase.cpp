#include "world/hud/banners/UIBannerBase.h"

#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/FontChanger.h"

Ref<UIBannerBase> UIBannerBase::GetUIBanner(ServerStatics::EWorldBannerId id) {
    const auto plan = Template::Load("Prefabs/WorldMap/Banner/WorldMapBanner_" + Text::From(int(id)));
    if (!plan) return nullptr;
    const auto object = plan->Instantiate();
    object->GetOrAddComponent<FontChanger>();
    return object->GetComponent<UIBannerBase>();
}

void UIBannerBase::Describe(Fields& field) { FIELDS(field, BannerId); }

void UIBannerBase::Awake() {
    staticData = Statics::Instance().worldmap_banner.Get(int(BannerId));
    if (!staticData) Log::Error(Text::Format("worldmap_banner 데이터가 없습니다. id : {0}", int(BannerId)));
}

UIBannerBase::EWorldMapBannerPos UIBannerBase::GetPosition() const {
    return staticData && staticData->side == 1 ? EWorldMapBannerPos::right : EWorldMapBannerPos::left;
}

bool UIBannerBase::Refresh() {
    UpdateBannerInfo();
    return !IsBannerDisable();
}
