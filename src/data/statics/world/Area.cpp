/*
 * Names the columns of an Area, but adds no table for it.
 */
#include "data/statics/world/Area.h"

#include "engine/values/Fields.h"

namespace ServerStatics {

void Area::Describe(Fields& field) { FIELDS(field, id, script_path, area_intro); }

}  // namespace ServerStatics
