/*
 * Enters the table of settings and converts a setting's text anew at each call, so nothing is
 * stored beside the text.
 */
#include "data/statics/Systems.h"

#include "core/ExtensionMethod.h"
#include "data/statics/TableReader.h"

static const bool readsSystems = TableReader::Add("systems", &StaticTables::systems);

namespace ServerStatics {

int Systems::intValue() const { return ExtensionMethod::IntValue(value); }
// For whole numbers above 2,147,483,647, which an int can't hold.
std::int64_t Systems::longValue() const { return ExtensionMethod::LongValue(value); }
float Systems::floatValue() const { return ExtensionMethod::FloatValue(value); }
double Systems::doubleValue() const { return ExtensionMethod::DoubleValue(value); }
bool Systems::boolValue() const { return ExtensionMethod::BoolValue(value); }

}  // namespace ServerStatics
