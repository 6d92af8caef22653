#include "data/statics/Systems.h"

#include "core/ExtensionMethod.h"
#include "data/statics/TableReader.h"

static const bool readsSystems = TableReader::Add("systems", &StaticTables::systems);

namespace ServerStatics {

int Systems::intValue() const { return ExtensionMethod::IntValue(value); }
std::int64_t Systems::longValue() const { return ExtensionMethod::LongValue(value); }
float Systems::floatValue() const { return ExtensionMethod::FloatValue(value); }
double Systems::doubleValue() const { return ExtensionMethod::DoubleValue(value); }
bool Systems::boolValue() const { return ExtensionMethod::BoolValue(value); }

}  // namespace ServerStatics

std::string ExtensionMethod::Get(const SystemsTable& systems, std::string_view key, std::string_view otherwise) {
    const auto row = systems.Get(key);
    return row ? row->value : std::string(otherwise);
}

int ExtensionMethod::Get(const SystemsTable& systems, std::string_view key, int otherwise) {
    const auto row = systems.Get(key);
    return row ? IntValue(row->value) : otherwise;
}

float ExtensionMethod::Get(const SystemsTable& systems, std::string_view key, float otherwise) {
    const auto row = systems.Get(key);
    return row ? FloatValue(row->value) : otherwise;
}
