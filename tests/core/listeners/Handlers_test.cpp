/*
 * Raises an event whose listeners are removed or destroyed between and during the calls, and
 * records who was heard in one string.
 */
#include "core/listeners/Handlers.h"

#include <gtest/gtest.h>

#include <memory>

namespace {

struct Ear : Object {
    void Hear(std::string* heard) { *heard += name; }
    void HearAndSilence(std::string* heard) {
        *heard += "!";
        event->Remove(*this, &Ear::Hear);
    }
    std::string name;
    Handlers<std::string*>* event = nullptr;
};

TEST(HandlersTest, TheRemovedAndTheEndedAreSkipped) {
    Handlers<std::string*> event;
    Ear a;
    auto b = std::make_unique<Ear>();
    a.name = "a";
    a.event = &event;
    b->name = "b";
    event.Add(a, &Ear::Hear);
    event.Add(a, &Ear::HearAndSilence);
    event.Add(a, &Ear::Hear);
    event.Add(*b, &Ear::Hear);

    // The three calls add "a!b", "a!" and "!". Each Remove takes one registration of Hear, the
    // last one first, and it counts at once: the second "a" is already missing from the first
    // call. The destroyed b is passed over.
    std::string heard;
    event.Raise(&heard);
    b.reset();
    event.Raise(&heard);
    event.Raise(&heard);
    EXPECT_EQ(heard, "a!ba!!");
}

}  // namespace
