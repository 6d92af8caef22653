/*
 * Dresses a leader in the Punch pictures after RaceLeader has filled it in.
 */
#include "events/punch/PrefabPunchHighRanker.h"

#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"

COMPONENT(PrefabPunchHighRanker);

void PrefabPunchHighRanker::Reset(int rank, const ServerDatas::GroupMember* member, bool isMine) {
    RaceLeader::Reset(rank, member, isMine);
    // The player's own box is the same at each rank; for others the rank picks it, so rank 2 takes
    // "rankingbox_2".
    IMG_base->sprite = Picture(isMine ? "rankingbox_mine_top" : "rankingbox_" + Text::From(rank));
    IMG_profile_frame->sprite = Picture(isMine ? "thumbox_mine" : "thumbox");
}
