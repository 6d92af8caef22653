#include "data/statics/world/Area.h"

#include "engine/values/Fields.h"

namespace ServerStatics {

void Area::Describe(Fields& field) {
    field("id", id);
    field("script_path", script_path);
    field("area_intro", area_intro);
}

}  // namespace ServerStatics
