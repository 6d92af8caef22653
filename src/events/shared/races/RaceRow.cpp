#include "events/shared/races/RaceRow.h"

#include "data/model/records/races/GroupMember.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/EventBase.h"
#include "ui/widgets/UiHelper.h"

void RaceRow::Describe(Fields& field) {
    FIELDS(field, OBJ_base, IMG_base, IMG_base_mine, IMG_frame_normal, IMG_frame_mine, IMG_profile, TXT_rank,
           TXT_userName, TXT_score, TXT_unit, m_Color, medals, IMG_glow, OBJ_Particle);
}

void RaceRow::Reset(int rank, const ServerDatas::GroupMember* member, bool isMine) {
    IsMine = isMine;
    SetPrevData(rank, member ? member->Points() : 0);
    if (isMine) ChangeMyName();
    else if (member) Race().SetupOtherProfile(*member, IMG_profile, TXT_userName);
    else Race().SetupOtherProfile(0, IMG_profile, {}, TXT_userName, {});

    if (!m_Color.empty())
        for (const auto& text : {TXT_userName, TXT_score, TXT_unit})
            if (text) text->color = m_Color.at(isMine ? 0 : 1);
    if (IMG_frame_normal) IMG_frame_normal->SetEnabled(!isMine);
    if (IMG_frame_mine) IMG_frame_mine->SetEnabled(isMine);
    if (!IMG_base_mine) return;
    IMG_base_mine->gameObject->SetActive(isMine);
    if (IMG_base) IMG_base->SetEnabled(!isMine);
}

void RaceRow::ChangeMyName() { Race().SetupMyProfile(IMG_profile, TXT_userName); }

void RaceRow::DisableAll(bool show) { OBJ_base->SetActive(show); }

Vector3 RaceRow::GetEffectPosition() const { return TXT_score->transform->Position(); }

void RaceRow::ChangeRank(int rank) {
    for (size_t i = 0; i < medals.size(); ++i) medals[i]->SetActive(int(i) + 1 == rank);
    TXT_rank->gameObject->SetActive(rank > int(medals.size()));
    TXT_rank->SetText(Text::From(rank));
}

// From the last look to now

void RaceRow::SetPrevData(int prevRank, int prevPoint) {
    ChangeRank(prevRank);
    TXT_score->SetText(Text::Format(PointText(), prevPoint));
}

Routine RaceRow::Co_ChangePoint(int prevPoint, int targetPoint) {
    const Count count = PointCount(targetPoint - prevPoint);
    if (prevPoint < targetPoint)
        co_await UiHelper::Co_ChangePoint(TXT_score, prevPoint, targetPoint, count.height, count.jumps, count.seconds,
                                          "UI_IcyScore_Up", PointText());
    TXT_score->SetText(Text::Format(PointText(), targetPoint));
}

void RaceRow::OnClimb(RankClimb::EMoment moment, int rank) {
    if (moment == RankClimb::EMoment::LIFTS) Glow(1, 0.6);
    if (moment == RankClimb::EMoment::ARRIVES && !CountsPlaceDown()) ChangeRank(rank);
    if (moment != RankClimb::EMoment::LANDS) return;
    if (OBJ_Particle) OBJ_Particle->SetActive(true);
    Glow(0, 0.5);
}

void RaceRow::Glow(float alpha, double seconds) {
    if (IMG_glow) Tween::Fade(*IMG_glow, alpha, seconds).Ease(EEase::LINEAR);
}

Routine RaceRow::Co_ChangeRank(int prevRank, int rank) {
    static constexpr double SECONDS_OF_SHAKING = 0.6;
    if (medals.empty()) co_return co_await RankClimb::Co_ChangeRank(TXT_rank, prevRank, rank);
    co_await Seconds(SECONDS_OF_SHAKING);
}
