#include "data/model/records/service/GameStatus.h"

#include "data/model/ReplyKey.h"

static const ReplyKey GAME_STATUS("game_status", &QorServerModel::game_status);
static const ReplyKey GAME_RSC_SET("game_rsc_set", &QorServerModel::game_rsc_set);

namespace ServerDatas {

void GameStatus::Describe(Fields& field) {
    field("ok", ok);
    field("play", play);
}

void GameRsc::Describe(Fields& field) {
    field("id", id);
    field("url", url);
    field("crc", crc);
}

void FailReason::Describe(Fields& field) { field("msg", msg); }

}  // namespace ServerDatas
