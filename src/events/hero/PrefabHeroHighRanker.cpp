#include "events/hero/PrefabHeroHighRanker.h"

#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"

COMPONENT(PrefabHeroHighRanker);

void PrefabHeroHighRanker::Reset(int rank, const ServerDatas::GroupMember* member, bool isMine) {
    RaceLeader::Reset(rank, member, isMine);
    IMG_base->sprite = Picture("list_rank_top_" + Text::From(rank));
    IMG_profile_frame->sprite = Picture(isMine ? "frame_thum_toplist_me" : "frame_thum_toplist");
}
