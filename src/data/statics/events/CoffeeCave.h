#pragma once

#include <optional>
#include <string>

#include "engine/values/EnumNames.h"

class Fields;

namespace ServerStatics {

// A price, a final prize or a coffee of the coffee cave.
struct CoffeeCave {
    enum class EType { buy_bean, buy_wash, per_low, per_high, per_hot, rank, tuto };

    int id = 0;
    std::string type;      // the name of an EType
    int condition = 0;     // buy_bean: its order; buy_wash: for fewer minutes of washing left; rank: the place
    std::string reward;    // a price in cash, or the items for a place
    int game = 0;          // the points of a coffee
    std::string resource;  // the icon of a price; or "1~4", the numbers of a coffee's pictures

    std::optional<EType> MyType() const;  // none for a name that is no kind; letter case counts
    const char* Nonsense() const { return MyType() ? nullptr : "type"; }

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

EnumNames NamesOf(CoffeeCave::EType);

}  // namespace ServerStatics
