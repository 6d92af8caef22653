/*
 * Ties the server's status and its set of resources to the model, and lists their fields.
 * FailReason only lists its field and gets no key here.
 */
#include "data/model/records/service/GameStatus.h"

#include "data/model/ReplyKey.h"

static const ReplyKey GAME_STATUS("game_status", &QorServerModel::game_status);
static const ReplyKey GAME_RSC_SET("game_rsc_set", &QorServerModel::game_rsc_set);

namespace ServerDatas {

void GameStatus::Describe(Fields& field) { FIELDS(field, ok, play); }

void GameRsc::Describe(Fields& field) { FIELDS(field, id, url, crc); }

void FailReason::Describe(Fields& field) { FIELDS(field, msg); }

}  // namespace ServerDatas
