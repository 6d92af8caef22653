/*
 * Passes the items on in order, while names steps over each closing zero.
 */
#include "engine/values/Fields.h"

#include <cstring>

void Fields::Each(const char* names, std::initializer_list<Item> items) {
    for (const Item& item : items) {
        Field(names, item.value, item.type, EVERYWHERE);
        names += std::strlen(names) + 1;
    }
}
