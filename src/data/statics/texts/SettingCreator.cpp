/*
 * Adds the table "setting_creator" and names the columns of a credits page, each role followed by
 * its names.
 */
#include "data/statics/texts/SettingCreator.h"

#include "data/statics/TableReader.h"

static const bool readsSettingCreator = TableReader::Add("setting_creator", &StaticTables::setting_creator);

namespace ServerStatics {

void SettingCreator::Describe(Fields& field) { FIELDS(field, id, job1, name1, job2, name2, job3, name3); }

}  // namespace ServerStatics
