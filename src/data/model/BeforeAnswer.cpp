/*
 * Keeps the living BeforeAnswer objects in one list and runs their functions in the order of
 * construction.
 */
#include "data/model/BeforeAnswer.h"

#include <vector>

#include "engine/Single.h"

struct AllBeforeAnswer {
    std::vector<BeforeAnswer*> list;  // the oldest first
};

BeforeAnswer::BeforeAnswer(std::function<void()> look) : _look(std::move(look)) {
    Single<AllBeforeAnswer>().list.push_back(this);
}

BeforeAnswer::~BeforeAnswer() { std::erase(Single<AllBeforeAnswer>().list, this); }

void BeforeAnswer::Look() {
    // Goes through a copy, so that a function may construct another one meanwhile.
    for (const BeforeAnswer* one : std::vector(Single<AllBeforeAnswer>().list)) one->_look();
}
