#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/Fields.h"

// The values of components, recorded through their field lists and played back into others of the same classes, in
// the same order. References to recorded objects then point to those that take their place.
class FieldTape {
public:
    // By object, its number among the copies.
    using Numbers = std::unordered_map<const Object*, int>;

    class Recorder final : public Fields {
    public:
        Recorder(FieldTape& tape, const Numbers& numbers) : _tape(tape), _numbers(numbers) {}

    private:
        void Field(const char* name, void* value, const FieldType& type, EUse use) override;
        void Value(void* value, const FieldType& type);

        FieldTape& _tape;
        const Numbers& _numbers;
    };

    class Player final : public Fields {
    public:
        Player(const FieldTape& tape, const std::vector<Object*>& copies) : _tape(tape), _copies(copies) {}

    private:
        void Field(const char* name, void* value, const FieldType& type, EUse use) override;
        void Value(void* value, const FieldType& type);
        template <class Number> Number Next();

        const FieldTape& _tape;
        const std::vector<Object*>& _copies;
        size_t _plain = 0, _text = 0, _reference = 0, _shared = 0;
    };

private:
    struct Reference {
        int copy = -1;  // or an object that was not recorded:
        Ref<Object> outside;
    };

    std::vector<std::byte> _plain;    // numbers and the like, one after the other
    std::vector<std::string> _texts;  // JSON too, in its binary form
    std::vector<Reference> _references;
    std::vector<std::shared_ptr<void>> _shared;
};
