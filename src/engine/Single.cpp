#include "engine/Single.h"

#include <vector>

namespace {

struct LivingSingle {
    void* instance;
    void (*end)(void*);
};

// Never destroyed: what the instances use may be gone by the time the program's statics are.
std::vector<LivingSingle>& LivingSingles() {
    static auto* const living = std::make_unique<std::vector<LivingSingle>>().release();
    return *living;
}

}  // namespace

void Singles::Add(void* instance, void (*end)(void*)) { LivingSingles().push_back({instance, end}); }

// A destructor may ask for another instance, which is then made and ended in its turn.
void Singles::Reset() {
    while (!LivingSingles().empty()) {
        const LivingSingle youngest = LivingSingles().back();
        LivingSingles().pop_back();
        youngest.end(youngest.instance);
    }
}
