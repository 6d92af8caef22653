#include "events/royale/PrefabDiradAdizuzRanker.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/royale/DiradAdizuz.h"
#include "events/royale/RoyaleFace.h"

COMPONENT(PrefabDiradAdizuzRanker);

void PrefabDiradAdizuzRanker::Describe(Fields& field) {
    FIELDS(field, IMG_base, IMG_base_mine, IMG_profile, TXT_userName, TXT_score, TXT_rank);
}

void PrefabDiradAdizuzRanker::Init(const ServerDatas::RoyaleRaceInfo* data, int rank, bool isMine) {
    this->isMine = isMine;
    IMG_base->SetEnabled(!isMine);
    IMG_base_mine->SetEnabled(isMine);
    TXT_rank->SetText(Text::From(rank));
    RoyaleFace::Show(data, isMine, IMG_profile, TXT_userName, TXT_score);
}

Routine PrefabDiradAdizuzRanker::Co_ChangePoint(int prevPoint, int targetPoint) {
    return RoyaleFace::Co_ChangePoint(TXT_score, prevPoint, targetPoint);
}

void PrefabDiradAdizuzRanker::ChangeMyName() {
    EventHelper::DiradAdizuz::It().SetupMyProfile(IMG_profile, TXT_userName);
}

Vector3 PrefabDiradAdizuzRanker::GetEffectPosition() const { return TXT_score->transform->Position(); }
