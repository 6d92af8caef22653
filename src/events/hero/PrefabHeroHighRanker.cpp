#include "events/hero/PrefabHeroHighRanker.h"

#include "assets/WorldMapAssetBundleManager.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/hero/Hero.h"
#include "events/hero/HeroFace.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PrefabHeroHighRanker);

static Ref<Sprite> Picture(const std::string& name) {
    return WorldMapAssetBundleManager::GetObject<Sprite>(EventHelper::Hero::It().AssetBundlePath(), name);
}

void PrefabHeroHighRanker::Describe(Fields& field) {
    FIELDS(field, IMG_bgMine, IMG_bgOther, IMG_bgLight, IMG_crown, IMG_profile, IMG_profile_frame, TXT_userName, TXT_lv,
           TXT_clearCount, m_nameColor, m_levelColor);
}

void PrefabHeroHighRanker::Init(const ServerDatas::GroupHeroInfo* member, int rank, bool isMine) {
    this->isMine = isMine;
    IMG_bgMine->SetEnabled(isMine);
    IMG_bgOther->SetEnabled(!isMine);
    IMG_bgOther->sprite = Picture("list_rank_top_" + Text::From(rank));
    IMG_profile_frame->sprite = Picture(isMine ? "frame_thum_toplist_me" : "frame_thum_toplist");
    IMG_crown->sprite = Picture("crown_" + Text::From(rank));
    TXT_userName->color = m_nameColor.at(isMine ? 0 : size_t(rank));
    for (const auto& text : {TXT_lv, TXT_clearCount}) text->color = m_levelColor.at(isMine ? 0 : 1);
    TXT_lv->SetText(ProjectExtensions::Locale("POPUP_HERO_LV"));
    HeroFace::Show(member, isMine, IMG_profile, TXT_userName, TXT_clearCount);
    TurnOnLight(false);
}

void PrefabHeroHighRanker::SetPrevData(int prevClearCount, int prevRank) {
    TXT_clearCount->SetText(Text::From(prevClearCount));
    IMG_crown->sprite = Picture("crown_" + Text::From(prevRank));
}

Routine PrefabHeroHighRanker::Co_ChangePoint(int prevPoint, int targetPoint) {
    return HeroFace::Co_ChangePoint(TXT_clearCount, prevPoint, targetPoint);
}

void PrefabHeroHighRanker::TurnOnLight(bool isOn) { IMG_bgLight->gameObject->SetActive(isOn); }

void PrefabHeroHighRanker::ChangeMyName() { EventHelper::Hero::It().SetupMyProfile(IMG_profile, TXT_userName); }
