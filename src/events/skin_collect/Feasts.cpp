#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/Valentine.h"
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/PopupSkinCollect.h"
#include "events/skin_collect/PopupSkinCollectDetail.h"
#include "events/skin_collect/PopupValentine.h"
#include "events/skin_collect/Spring.h"
#include "events/skin_collect/Valentine.h"
#include "events/skin_collect/Wedding.h"
#include "puzzle/blocks/EBlockType.h"
#include "world/hud/WorldMapUI.h"

// What tells one feast from another

namespace EventHelper {

const SkinCollect::Feast& Spring::GetFeast() const {
    static const Feast FEAST{.mainPopupType = typeid(PopupSpring),
                             .detailPopupType = &typeid(PopupSpringDetail),
                             .specialBlockType = EBlockType::SPECIAL_POINT_ATTACKER,
                             .SeperatelyWorldLua = true};
    return FEAST;
}

const SkinCollect::Feast& Christmas::GetFeast() const {
    static const Feast FEAST{.mainPopupType = typeid(PopupChristmas),
                             .detailPopupType = &typeid(PopupChristmasDetail),
                             .specialBlockType = EBlockType::SPECIAL_POINT_ATTACKER,
                             .SeperatelyWorldLua = true};
    return FEAST;
}

const SkinCollect::Feast& Halloween::GetFeast() const {
    static const Feast FEAST{.mainPopupType = typeid(PopupHalloween),
                             .detailPopupType = &typeid(PopupHalloweenDetail),
                             .specialBlockType = EBlockType::SPECIAL_DOUBLE_BOMB_LV_2,
                             .SeperatelyWorldLua = true,
                             .clearPicture = "pumpkin_reward"};
    return FEAST;
}

const SkinCollect::Feast& Valentine::GetFeast() const {
    static const Feast FEAST{.mainPopupType = typeid(PopupValentine), .detailPopupType = nullptr};
    return FEAST;
}

const SkinCollect::Feast& Wedding::GetFeast() const {
    static const Feast FEAST{
        .mainPopupType = typeid(PopupWedding), .detailPopupType = nullptr, .LetterText = "WEDDING_LETTER"};
    return FEAST;
}

// The last looks

// The looks that the whole collection of spring brings
static constexpr Setting SPRING_EVENT_FINAL_REWARD{"spring_event_final_reward", ""};

std::string Spring::FinalRewardSkinInfo() const { return SPRING_EVENT_FINAL_REWARD(); }

std::string Christmas::FinalRewardSkinInfo() const {
    return "EVENT01_AREA01_HELLOWEEN_BIGTREE,EVENT_AREA01_BIGTREE_03|"
           "AEA04_TAMSINHOUSE_TREE_01,AEA04_TAMSINHOUSE_TREE_01_03";
}

// The buttons of the map. A feast without a look for them leaves them to others.

using MissionSkin = WorldMapMissionButton::EMISSION_SKIN;
using StartSkin = ::WorldMapUI::E_START_BT_SKIN;

static void Dress(Ref<::WorldMapUI> bars, MissionSkin missions, StartSkin start) {
    if (!bars) return;
    bars->SetMissionIconSkin(missions);
    bars->ChangeGameStartSkin(start);
}

void Christmas::DressButtons() const { Dress(WorldMapUI(), MissionSkin::christmas, StartSkin::CHRISTMAS); }
void Halloween::DressButtons() const { Dress(WorldMapUI(), MissionSkin::halloween, StartSkin::HALLOWEEN); }

// Valentine's rewards

std::vector<SkinCollect::Step> Valentine::RowsOf(const ServerStatics::PermanentEvent& e) const {
    std::vector<Step> steps;
    for (const auto& [id, row] : Statics::Instance().valentine)
        if (row->race_id == e.subevent_id)
            steps.push_back({row->id, row->index, row->price, row->item_ids, row->cam_pos});
    return steps;
}

}  // namespace EventHelper
