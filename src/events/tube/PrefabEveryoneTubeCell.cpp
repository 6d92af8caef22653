#include "events/tube/PrefabEveryoneTubeCell.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/tube/TubeReward.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "ui/IndicatorUI.h"
#include "ui/widgets/UiHelper.h"

using EventHelper::EveryoneTube;

COMPONENT(PrefabEveryoneTubeCell);

static constexpr const char* BUNDLE = "tube_common";

void PrefabEveryoneTubeCell::Describe(Fields& field) {
    RaceRow::Describe(field);
    FIELDS(field, IMG_present, IMG_tier_arrow_up, IMG_tier_arrow_down, BTN_tier_icon);
}

void PrefabEveryoneTubeCell::Reset(int rank, const ServerDatas::GroupMember* member, bool isMine) {
    RaceRow::Reset(rank, member, isMine);
    const auto& entry = ServerModel::Instance().tube_info;  // the whole group is in the player's tier
    const int tier = entry ? ExtensionMethod::IntValue(entry->tier) : 0;
    IMG_base_mine->sprite = BundleAsset<Sprite>(BUNDLE, "list_me");
    IMG_base->sprite = rank > 1 ? BundleAsset<Sprite>(BUNDLE, "list_none")
                                : BundleAsset<Sprite>(Text::Format("tube_t{0}", tier), Text::Format("list_{0}", tier));
    IMG_frame_normal->sprite = BundleAsset<Sprite>(BUNDLE, Text::Format("thumnail_{0}", tier));
    IMG_frame_normal->SetEnabled(true);  // below the player's own one, too
    IMG_present->gameObject->SetActive(std::ranges::any_of(Statics::Instance().tube_final_reward, [&](const auto& row) {
        return row.value->tier == tier && row.value->rank == rank;
    }));
    ShowTierMark(rank, tier);
}

void PrefabEveryoneTubeCell::ShowTierMark(int rank, int tier) {
    const int next = EveryoneTube::GetNextTier(rank);
    const bool hasMark = next > 0 && next != tier;
    _tier_pos = !hasMark ? E_TIER_POS::none : next < tier ? E_TIER_POS::up : E_TIER_POS::down;
    BTN_tier_icon->gameObject->SetActive(hasMark);
    IMG_tier_arrow_up->gameObject->SetActive(_tier_pos == E_TIER_POS::up);
    IMG_tier_arrow_down->gameObject->SetActive(_tier_pos == E_TIER_POS::down);
    if (hasMark)
        BTN_tier_icon->GetComponent<Image>()->sprite = BundleAsset<Sprite>(BUNDLE, Text::Format("t_{0}", next));
}

// The number hops down to the new one, and gives way to the medal of the first place.
Routine PrefabEveryoneTubeCell::Co_ChangeRank(int prevRank, int rank) {
    static constexpr float SECONDS = 0.225f;
    co_await UiHelper::Co_ChangePoint(TXT_rank, prevRank, rank, 3, 2, SECONDS, "UI_IcyScore_Up", {});
    ChangeRank(rank);
    co_await RaceRow::Co_ChangeRank(prevRank, rank);
}

void PrefabEveryoneTubeCell::OnButtonEvent(Button& button) {
    RaceRow::OnButtonEvent(button);
    if (BTN_tier_icon != &button) return;
    if (_tier_pos == E_TIER_POS::up) IndicatorUI::Show(IndicatorText::INDICATOR_TUBE_TIER_UP);
    if (_tier_pos == E_TIER_POS::down) IndicatorUI::Show(IndicatorText::INDICATOR_TUBE_TIER_DOWN);
}
