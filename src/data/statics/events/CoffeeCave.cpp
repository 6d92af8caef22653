#include "data/statics/events/CoffeeCave.h"

#include "data/statics/TableReader.h"

static const bool readsCoffeeCave = TableReader::Add("coffee_cave", &StaticTables::coffee_cave);

namespace ServerStatics {

void CoffeeCave::Describe(Fields& field) { FIELDS(field, id, type, condition, reward, game, resource); }

std::optional<CoffeeCave::EType> CoffeeCave::MyType() const { return FindEnum<EType>(type); }

EnumNames NamesOf(CoffeeCave::EType) {
    using enum CoffeeCave::EType;
    static constexpr EnumName NAMES[] = {{"buy_bean", buy_bean}, {"buy_wash", buy_wash}, {"per_low", per_low},
                                         {"per_high", per_high}, {"per_hot", per_hot},   {"rank", rank},
                                         {"tuto", tuto}};
    return NAMES;
}

}  // namespace ServerStatics
