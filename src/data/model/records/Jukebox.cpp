/*
 * Ties the "jukebox" member of replies to the model and lists its fields.
 */
#include "data/model/records/Jukebox.h"

#include "data/model/ReplyKey.h"

static const ReplyKey JUKEBOX("jukebox", &QorServerModel::jukebox);

void ServerDatas::Jukebox::Describe(Fields& field) { FIELDS(field, season, last_recv_date, end_date, seqs); }
