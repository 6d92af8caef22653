#include "events/punch/PrefabPunchHighRanker.h"

#include "assets/WorldMapAssetBundleManager.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/punch/Punch.h"
#include "events/punch/PunchFace.h"

COMPONENT(PrefabPunchHighRanker);

static Ref<Sprite> Picture(const std::string& bundle, const std::string& name) {
    return WorldMapAssetBundleManager::GetObject<Sprite>(bundle, name);
}

void PrefabPunchHighRanker::Describe(Fields& field) {
    FIELDS(field, IMG_base, IMG_crown, IMG_profile, IMG_profile_frame, TXT_userName, TXT_score, m_nameColor,
           m_scoreColor);
}

void PrefabPunchHighRanker::Init(const ServerDatas::GroupPunchInfo* data, int rank, const std::string& bundle,
                                 bool isMine) {
    this->isMine = isMine;
    IMG_base->sprite = Picture(bundle, isMine ? "rankingbox_mine_top" : "rankingbox_" + Text::From(rank));
    IMG_profile_frame->sprite = Picture(bundle, isMine ? "thumbox_mine" : "thumbox");
    IMG_crown->sprite = Picture(bundle, "crown_" + Text::From(rank));
    TXT_userName->color = m_nameColor.at(isMine ? 0 : size_t(rank));
    TXT_score->color = m_scoreColor.at(isMine ? 0 : 1);
    PunchFace::Show(data, isMine, IMG_profile, TXT_userName, TXT_score);
}

void PrefabPunchHighRanker::SetPrevData(const std::string& bundle, int prevRank, int prevScore) {
    TXT_score->SetText(Text::From(prevScore));
    IMG_crown->sprite = Picture(bundle, "crown_" + Text::From(prevRank));
}

Routine PrefabPunchHighRanker::Co_ChangePoint(int prevPoint, int targetPoint) {
    return PunchFace::Co_ChangePoint(TXT_score, prevPoint, targetPoint);
}

void PrefabPunchHighRanker::ChangeMyName() { EventHelper::Punch::It().SetupMyProfile(IMG_profile, TXT_userName); }
