#include "events/tube/PrefabEveryoneTubeCell.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/tube/TubeReward.h"
#include "engine/Time.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/tube/EveryoneTube.h"
#include "locale/ProjectExtensions.h"
#include "ui/IndicatorUI.h"
#include "ui/widgets/UiHelper.h"

using EventHelper::EveryoneTube;
using ExtensionMethod::IntValue;

COMPONENT(PrefabEveryoneTubeCell);

static constexpr const char* BUNDLE = "tube_common";

void PrefabEveryoneTubeCell::Describe(Fields& field) {
    FIELDS(field, OBJ_Particle, IMG_cell_base, IMG_profile, IMG_profile_frame, IMG_crown, IMG_present,
           IMG_tier_arrow_up, IMG_tier_arrow_down, IMG_my_frame, IMG_glow, BTN_tier_icon, TXT_rank, TXT_userName,
           TXT_score, m_color);
}

void PrefabEveryoneTubeCell::Reset(int index, const ServerDatas::TubeInfo& inData, bool isMine) {
    using ProjectExtensions::Decrypt;
    const int rank = index + 1;
    const auto& entry = ServerModel::Instance().tube_info;
    const int tier = IntValue(entry ? entry->tier : inData.tier);  // the whole group is in the player's
    IsMine = isMine;
    TXT_score->SetText(inData.cnt);
    IMG_my_frame->gameObject->SetActive(isMine);
    IMG_glow->gameObject->SetActive(false);
    for (const auto& text : {TXT_rank, TXT_userName}) text->color = m_color.at(isMine ? 0 : 1);
    ShowPlace(rank);

    IMG_present->gameObject->SetActive(std::ranges::any_of(Statics::Instance().tube_final_reward, [&](const auto& row) {
        return row.value->tier == tier && row.value->rank == rank;
    }));
    IMG_profile_frame->sprite = BundleAsset<Sprite>(BUNDLE, Text::Format("thumnail_{0}", tier));
    if (isMine) IMG_cell_base->sprite = BundleAsset<Sprite>(BUNDLE, "list_me");
    else if (rank > 1) IMG_cell_base->sprite = BundleAsset<Sprite>(BUNDLE, "list_none");
    else IMG_cell_base->sprite = BundleAsset<Sprite>(Text::Format("tube_t{0}", tier), Text::Format("list_{0}", tier));
    ShowTierMark(rank, tier);

    const auto& event = EveryoneTube::It();
    if (isMine) event.SetupMyProfile(IMG_profile, TXT_userName);
    else
        event.SetupOtherProfile(IntValue(inData.user_id), IMG_profile, Decrypt(inData.img_url), TXT_userName,
                                Decrypt(inData.nickname));
}

void PrefabEveryoneTubeCell::ShowPlace(int rank) {
    TXT_rank->SetText(Text::From(rank));
    TXT_rank->gameObject->SetActive(rank != 1);
    IMG_crown->gameObject->SetActive(rank == 1);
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

void PrefabEveryoneTubeCell::OnButtonEvent(Button& button) {
    QORVerticalTableViewCell::OnButtonEvent(button);
    if (BTN_tier_icon != &button) return;
    if (_tier_pos == E_TIER_POS::up) IndicatorUI::Show(IndicatorText::INDICATOR_TUBE_TIER_UP);
    if (_tier_pos == E_TIER_POS::down) IndicatorUI::Show(IndicatorText::INDICATOR_TUBE_TIER_DOWN);
}

void PrefabEveryoneTubeCell::DisableAll(bool bShow) { IMG_cell_base->gameObject->SetActive(bShow); }

// The climb

void PrefabEveryoneTubeCell::SetPrevData(int prevRank, int prevPoint) {
    _prevRank = prevRank;
    _prevPoint = prevPoint;
    ShowPlace(prevRank);
    TXT_score->SetText(Text::From(prevPoint));
}

Routine PrefabEveryoneTubeCell::Co_ChangePoint() {
    const auto& entry = ServerModel::Instance().tube_info;
    const int likes = entry ? IntValue(entry->cnt) : _prevPoint;
    const float duration = likes - _prevPoint < 10 ? 0.75f : 1;
    return UiHelper::Co_ChangePoint(TXT_score, _prevPoint, likes, 8, 4, duration, "UI_IcyScore_Up", {});
}

void PrefabEveryoneTubeCell::OnClimb(RankClimb::EMoment moment, int rank) {
    using enum RankClimb::EMoment;
    if (moment == LIFTS) StartRoutine(Co_GlowFx(1, 0.6f));
    if (moment == ARRIVES) StartRoutine(Co_ChangeRank(rank, 0.2f));
    if (moment != LANDS) return;
    OBJ_Particle->SetActive(true);
    StartRoutine(Co_GlowFx(0, 0.5f));
}

Routine PrefabEveryoneTubeCell::Co_ChangeRank(int rank, float duration) {
    co_await UiHelper::Co_ChangePoint(TXT_rank, _prevRank, rank, 3, 2, duration, "UI_IcyScore_Up", {});
    ShowPlace(rank);
}

// From the invisible to alpha; with 0 the glow is gone at once.
Routine PrefabEveryoneTubeCell::Co_GlowFx(float alpha, float time) {
    IMG_glow->gameObject->SetActive(true);
    for (float part = 0; part < 1;) {
        part = std::min(1.0f, part + float(Time::delta) / time);
        IMG_glow->SetAlpha(alpha * part);
        co_await NextFrame();
    }
}
