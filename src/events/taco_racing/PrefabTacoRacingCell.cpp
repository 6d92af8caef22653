#include "events/taco_racing/PrefabTacoRacingCell.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/model/records/races/GroupRaceInfo.h"
#include "engine/Time.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/taco_racing/TacoRacing.h"
#include "locale/ProjectExtensions.h"
#include "ui/widgets/UiHelper.h"

using EventHelper::TacoRacing;

COMPONENT(PrefabTacoRacingCell);

void PrefabTacoRacingCell::Describe(Fields& field) {
    FIELDS(field, OBJ_base, OBJ_rank1, OBJ_rank2, OBJ_rank3, OBJ_Particle, IMG_profile, IMG_myBar, IMG_myFrame,
           IMG_glow, TXT_userName, TXT_rank, TXT_tacoCnt, C_FONT, C_OTHERS);
}

void PrefabTacoRacingCell::Reset(int index, const ServerDatas::GroupRaceInfo* member, bool isMine) {
    using ProjectExtensions::Decrypt;
    for (const auto& image : {IMG_myBar, IMG_myFrame}) image->gameObject->SetActive(isMine);
    for (const auto& text : {TXT_userName, TXT_rank, TXT_tacoCnt}) text->color = isMine ? C_FONT : C_OTHERS;
    SetPrevData(index + 1, member ? ExtensionMethod::IntValue(member->taco_cnt()) : 0);
    if (isMine) ChangeMyName();
    else if (!member) TacoRacing::It().SetupOtherProfile(0, IMG_profile, {}, TXT_userName, {});
    else
        TacoRacing::It().SetupOtherProfile(ExtensionMethod::IntValue(member->user_id), IMG_profile,
                                           Decrypt(member->img_url), TXT_userName, Decrypt(member->nickname));
}

void PrefabTacoRacingCell::SetPrevData(int rank, int tacoCnt) {
    ChangeRank(rank);
    TXT_tacoCnt->SetText(Text::From(tacoCnt));
}

void PrefabTacoRacingCell::ChangeRank(int rank) {
    const Ref<GameObject> medals[] = {OBJ_rank1, OBJ_rank2, OBJ_rank3};
    for (int place = 1; place <= 3; ++place) medals[place - 1]->SetActive(place == rank);
    TXT_rank->gameObject->SetActive(rank > 3);
    TXT_rank->SetText(Text::From(rank));
}

void PrefabTacoRacingCell::ChangeMyName() { TacoRacing::It().SetupMyProfile(IMG_profile, TXT_userName); }

void PrefabTacoRacingCell::DisableAll(bool bShow) { OBJ_base->SetActive(bShow); }

Routine PrefabTacoRacingCell::Co_ChangePoint(int prevPoint, int targetPoint) {
    if (prevPoint < targetPoint)
        co_await UiHelper::Co_ChangePoint(TXT_tacoCnt, prevPoint, targetPoint, 12, 3, 0.9f, "UI_IcyScore_Up", {});
    TXT_tacoCnt->SetText(Text::From(targetPoint));
}

void PrefabTacoRacingCell::OnClimb(RankClimb::EMoment moment, int rank) {
    using enum RankClimb::EMoment;
    if (moment == LIFTS) StartRoutine(Co_GlowFx(1, 0.6f));
    if (moment == ARRIVES) ChangeRank(rank);
    if (moment != LANDS) return;
    OBJ_Particle->SetActive(true);
    StartRoutine(Co_GlowFx(0, 0.5f));
}

Routine PrefabTacoRacingCell::Co_GlowFx(float alpha, float time) {
    const float before = IMG_glow->color.a;
    for (float part = 0; part < 1;) {
        part = std::min(1.0f, part + float(Time::delta) / time);
        IMG_glow->SetAlpha(before + (alpha - before) * part);
        co_await NextFrame();
    }
}
