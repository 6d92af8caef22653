#include "data/statics/texts/SettingCreator.h"

#include "data/statics/TableReader.h"

static const bool readsSettingCreator = TableReader::Add("setting_creator", &StaticTables::setting_creator);

namespace ServerStatics {

void SettingCreator::Describe(Fields& field) {
    field("id", id);
    field("job1", job1);
    field("name1", name1);
    field("job2", job2);
    field("name2", name2);
    field("job3", job3);
    field("name3", name3);
}

}  // namespace ServerStatics
