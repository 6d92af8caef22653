/*
 * Keeps the list of all living Feature objects, which enter it when constructed and leave it when
 * destroyed.
 */
#include "localserver/Feature.h"

#include "localserver/Call.h"

namespace Local {

// Made on first use, so features in different source files can register in whatever order their
// constructors run.
static std::vector<const Feature*>& DeclaredFeatures() {
    static std::vector<const Feature*> features;
    return features;
}

Feature::Feature(std::vector<Row> calls, const char* tables) : Feature(std::move(calls), tables, {}) {}

Feature::Feature(std::vector<Row> calls, const char* tables, Hooks hooks)
    : calls(std::move(calls)), tables(tables), hooks(std::move(hooks)) {
    DeclaredFeatures().push_back(this);
}

Feature::~Feature() { std::erase(DeclaredFeatures(), this); }

const std::vector<const Feature*>& Feature::All() { return DeclaredFeatures(); }

std::function<void(Call&)> Read(std::string collection) {
    return [collection](Call& call) { call.AnswerWith(collection); };
}

}  // namespace Local
