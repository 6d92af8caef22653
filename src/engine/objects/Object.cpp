#include "engine/objects/Object.h"

#include "engine/objects/Graveyard.h"

namespace {

// Numbers of all slots, and the slots that are free. Both live as long as the program, since static objects
// end after everything else.
struct Slots {
    std::vector<uint32_t> generations;
    std::vector<uint32_t> free;
};

Slots& AllSlots() {
    static auto* slots = new Slots;
    return *slots;
}

}  // namespace

Object::Object() {
    Slots& slots = AllSlots();
    if (slots.free.empty()) {
        slots.free.push_back(uint32_t(slots.generations.size()));
        slots.generations.push_back(1);
        _generations = slots.generations.data();
    }
    _slot = slots.free.back();
    slots.free.pop_back();
    _generation = _generations[_slot];
}

Object::~Object() {
    Retire();
    AllSlots().free.push_back(_slot);
}

void Object::Retire() {
    if (IsAlive()) ++_generations[_slot];
}

void ReleaseLater::operator()(Object* object) const { Graveyard::Bury(std::unique_ptr<Object>(object)); }
