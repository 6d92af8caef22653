/*
 * Walks a record through its own field description and builds a JSON object of the same shape.
 * Field hands each value to Sample, which chooses by the field's kind and calls itself for what
 * records, lists and maps hold. One counter runs on for the whole process, so the numbers in a
 * sample depend on what was sampled before it.
 */
#pragma once

#include <string>

#include "engine/values/Fields.h"

// Makes up JSON for a list of fields, with a different value for each, in their order. Lists and maps get two entries.
class FieldSampler final : public Fields {
public:
    Json sample = Json::Object();

private:
    void Field(const char* name, void* value, const FieldType& type, EUse use) override {
        if (use != ONLY_CACHED) sample.Set(name, Sample(value, type));
    }

    static Json Sample(void* value, const FieldType& type) {
        static int number = 100;
        // The number is taken before the kind is looked at, so containers use one up too: a list
        // of two ints sampled first takes 101 and holds 102 and 103.
        const int next = ++number;
        switch (type.kind) {
            case FieldType::EKind::FLAG: return true;
            case FieldType::EKind::INT: return next;
            case FieldType::EKind::LONG: return std::int64_t(1'600'000'000'000) + next;
            case FieldType::EKind::FLOAT:
            case FieldType::EKind::DOUBLE: return next + 0.25;
            case FieldType::EKind::TEXT: return "text " + std::to_string(next);
            case FieldType::EKind::RECORD: {
                FieldSampler sampler;
                type.describe(value, sampler);
                return sampler.sample;
            }
            case FieldType::EKind::LIST: {
                Json items = Json::Array();
                // A record can only be described through an object, so each entry is first added
                // to the list itself, which therefore grows while it is sampled.
                for (int i = 0; i < 2; ++i) items.Add(Sample(type.add(value, nullptr), *type.item));
                return items;
            }
            case FieldType::EKind::MAP: {
                Json members = Json::Object();
                // With next at 105 the keys are 106 and then 105, so a map that sorts its keys
                // writes them in another order than the sample has.
                for (const int key : {next + 1, next}) {  // against their order
                    const std::string text = std::to_string(key);
                    const bool isText = type.key->kind == FieldType::EKind::TEXT;
                    // The key goes in by address, so it has to point to a string for TEXT keys and
                    // to an int for the others.
                    members.Set(text, Sample(isText ? type.add(value, &text) : type.add(value, &key), *type.item));
                }
                return members;
            }
            default: return Sample(type.renew(value), *type.item);
        }
    }
};
