/*
 * Registers the coffee_cave table with TableReader during static initialisation, and matches a
 * row's type text against the names of EType to get its kind.
 */
#include "data/statics/events/CoffeeCave.h"

#include "data/statics/TableReader.h"

static const bool readsCoffeeCave = TableReader::Add("coffee_cave", &StaticTables::coffee_cave);

namespace ServerStatics {

void CoffeeCave::Describe(Fields& field) { FIELDS(field, id, type, condition, reward, game, resource); }

std::optional<CoffeeCave::EType> CoffeeCave::MyType() const { return FindEnum<EType>(type); }

EnumNames NamesOf(CoffeeCave::EType) { return MembersOf<CoffeeCave::EType>(); }

}  // namespace ServerStatics
