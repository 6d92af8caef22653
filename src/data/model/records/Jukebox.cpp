#include "data/model/records/Jukebox.h"

#include "data/model/ReplyKey.h"

static const ReplyKey JUKEBOX("jukebox", &QorServerModel::jukebox);

void ServerDatas::Jukebox::Describe(Fields& field) {
    field("season", season);
    field("last_recv_date", last_recv_date);
    field("end_date", end_date);
    field("seqs", seqs);
}
