#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/values/Fields.h"

// The fields of any record that has a Describe, as JSON, as a map, or as two lines of tab-separated cells. "Plain"
// fields are flags, ints, enumerations, floats and texts.
class JsonParseObject {
public:
    // The fields of one record, which has to outlive this. The operations take a record as it is.
    class Record final : private Fields {
    public:
        template <class T>
            requires requires(T& record, Fields& fields) { record.Describe(fields); }
        Record(T& record) {
            record.Describe(*this);
        }

        struct Entry {
            const char* name;
            void* value;
            const FieldType* type;
        };
        std::vector<Entry> entries;

    private:
        void Field(const char* name, void* value, const FieldType& type, EUse) override {
            entries.push_back({name, value, &type});
        }
    };

    static Json EncodeToJsonClass(const Record& record);                                   // the plain fields
    static OrderedMap<std::string, std::string> EncodeToDictionary(const Record& record);  // "" for all but texts

    // The names, then the values; every cell ends in a tab.
    static std::string ToStringTab(const Record& record);
    // Sets the plain fields from such lines. Throws std::runtime_error for a cell that is missing, named twice or
    // unreadable; the fields before it stay set.
    static void ParseFromTsv(std::span<const std::string> lines, const Record& record);
};
