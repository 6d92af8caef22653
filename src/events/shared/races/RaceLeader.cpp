#include "events/shared/races/RaceLeader.h"

#include "assets/loaders/BundleAsset.h"
#include "engine/interface/Image.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/EventBase.h"

void RaceLeader::Describe(Fields& field) {
    RaceRow::Describe(field);
    FIELDS(field, IMG_profile_frame, IMG_crown);
}

Ref<Sprite> RaceLeader::Picture(const std::string& name) const {
    return BundleAsset<Sprite>(Race().ASSETBUNDLE_KEY(), name);
}

void RaceLeader::ChangeRank(int rank) { IMG_crown->sprite = Picture("crown_" + Text::From(rank)); }
