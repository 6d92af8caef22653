/*
 * Enters the table of upload places for shared pictures and lists the columns of its rows.
 */
#include "data/statics/downloads/NativeShareData.h"

#include "data/statics/TableReader.h"

static const bool readsNativeShareData = TableReader::Add("native_share_data", &StaticTables::native_share_data);

namespace ServerStatics {

void NativeShareData::Describe(Fields& field) { FIELDS(field, index, deploy, domain, cdn_id); }

}  // namespace ServerStatics
