#include "events/punch/PrefabPunchCell.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/punch/PunchFace.h"

COMPONENT(PrefabPunchCell);

void PrefabPunchCell::Describe(Fields& field) {
    FIELDS(field, IMG_base, IMG_base_mine, IMG_profile, IMG_frame_normal, IMG_frame_mine, TXT_rank, TXT_userName,
           TXT_score, m_Color);
}

void PrefabPunchCell::Reset(int rank, const ServerDatas::GroupPunchInfo* data, bool isMine) {
    for (const auto& text : {TXT_score, TXT_userName}) text->color = m_Color.at(isMine ? 0 : 1);
    TXT_rank->SetText(Text::From(rank));
    PunchFace::Show(data, isMine, IMG_profile, TXT_userName, TXT_score);
    for (const auto& image : {IMG_base, IMG_frame_normal}) image->SetEnabled(!isMine);
    for (const auto& image : {IMG_base_mine, IMG_frame_mine}) image->SetEnabled(isMine);
}

void PrefabPunchCell::SetPrevData(int prevRank, int prevPoint) {
    TXT_rank->SetText(Text::From(prevRank));
    TXT_score->SetText(Text::From(prevPoint));
}

Routine PrefabPunchCell::Co_ChangePoint(int prevPoint, int targetPoint) {
    return PunchFace::Co_ChangePoint(TXT_score, prevPoint, targetPoint);
}

void PrefabPunchCell::DisableAll(bool show) { IMG_base->gameObject->SetActive(show); }
