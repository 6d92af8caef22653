#include "events/royale/PrefabDiradAdizuzCell.h"

#include <algorithm>

#include "engine/Time.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/royale/RoyaleFace.h"

COMPONENT(PrefabDiradAdizuzCell);

void PrefabDiradAdizuzCell::Describe(Fields& field) {
    FIELDS(field, OBJ_base, OBJ_Particle, IMG_base, IMG_base_mine, IMG_profile, IMG_glow, TXT_userName, TXT_score,
           TXT_rank);
}

void PrefabDiradAdizuzCell::Reset(int rank, const ServerDatas::RoyaleRaceInfo* data, bool isMine) {
    IsMine = isMine;
    IMG_glow->SetEnabled(false);
    IMG_base->SetEnabled(!isMine);
    IMG_base_mine->SetEnabled(isMine);
    TXT_rank->SetText(data ? Text::From(rank) : "-");
    RoyaleFace::Show(data, isMine && data, IMG_profile, TXT_userName, TXT_score);
}

void PrefabDiradAdizuzCell::SetPrevData(int prevRank, int prevPoint) {
    TXT_rank->SetText(Text::From(prevRank));
    TXT_score->SetText(RoyaleFace::ScoreText(prevPoint));
}

void PrefabDiradAdizuzCell::DisableAll(bool show) { OBJ_base->SetActive(show); }

Vector3 PrefabDiradAdizuzCell::GetEffectPosition() const { return TXT_score->transform->Position(); }

Routine PrefabDiradAdizuzCell::Co_ChangePoint(int prevPoint, int targetPoint) {
    return RoyaleFace::Co_ChangePoint(TXT_score, prevPoint, targetPoint);
}

void PrefabDiradAdizuzCell::OnClimb(RankClimb::EMoment moment) {
    if (moment == RankClimb::EMoment::LIFTS) StartRoutine(Co_GlowFx(1, 0.6f));
    if (moment != RankClimb::EMoment::LANDS) return;
    OBJ_Particle->SetActive(true);
    StartRoutine(Co_GlowFx(0, 0.5f));
}

Routine PrefabDiradAdizuzCell::Co_GlowFx(float alpha, float time) {
    IMG_glow->SetEnabled(true);
    const float before = IMG_glow->color.a;
    for (float part = 0; part < 1;) {
        part = std::min(1.0f, part + float(Time::delta) / time);
        IMG_glow->SetAlpha(before + (alpha - before) * part);
        co_await NextFrame();
    }
    IMG_glow->SetEnabled(alpha > 0);
}
