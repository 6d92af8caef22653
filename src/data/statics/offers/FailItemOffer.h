#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// An item that is offered after a failed stage.
struct FailItemOffer {
    int id = 0;
    std::string title;  // text key
    std::string contents;
    int item_package_id = 0;  // its first item is the one on offer
    int rate = 0;             // its chance among the others
    int bonus_ferrow = 0;     // above 0: Ferrow comes along for nothing

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
