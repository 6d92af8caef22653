#include "events/hero/PrefabHeroCell.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/hero/HeroFace.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PrefabHeroCell);

void PrefabHeroCell::Describe(Fields& field) {
    FIELDS(field, IMG_base, IMG_base_mine, IMG_bgLight, IMG_profile, IMG_frame_normal, IMG_frame_mine, TXT_rank,
           TXT_userName, TXT_lv, TXT_clearCount, m_Color);
}

void PrefabHeroCell::Reset(int rank, const ServerDatas::GroupHeroInfo* member, bool isMine) {
    for (const auto& text : {TXT_userName, TXT_lv, TXT_clearCount}) text->color = m_Color.at(isMine ? mine : user);
    TXT_rank->SetText(Text::From(rank));
    TXT_lv->SetText(ProjectExtensions::Locale("POPUP_HERO_LV"));
    HeroFace::Show(member, isMine, IMG_profile, TXT_userName, TXT_clearCount);
    for (const auto& image : {IMG_base, IMG_frame_normal}) image->SetEnabled(!isMine);
    for (const auto& image : {IMG_base_mine, IMG_frame_mine}) image->SetEnabled(isMine);
    TurnOnLight(false);
}

void PrefabHeroCell::SetPrevData(int prevRank, int prevClearCount) {
    TXT_rank->SetText(Text::From(prevRank));
    TXT_clearCount->SetText(Text::From(prevClearCount));
}

Routine PrefabHeroCell::Co_ChangePoint(int prevClearCount, int targetClearCount) {
    return HeroFace::Co_ChangePoint(TXT_clearCount, prevClearCount, targetClearCount);
}

void PrefabHeroCell::TurnOnLight(bool isOn) { IMG_bgLight->gameObject->SetActive(isOn); }

void PrefabHeroCell::DisableAll(bool bShow) { IMG_base->gameObject->SetActive(bShow); }
