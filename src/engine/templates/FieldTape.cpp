/*
 * Writes field values into four lists, one each for plain bytes, texts, references and shared
 * values, and reads them back with one cursor per list. Neither names nor types are stored, so a
 * value is found again only because both sides describe the same classes in the same order. Each
 * case of Recorder::Value therefore needs its exact counterpart in Player::Value; an entry too
 * many or too few would shift all that follows in that list.
 */
#include "engine/templates/FieldTape.h"

#include <cstring>

#include "engine/values/FieldsBinary.h"

using EKind = FieldType::EKind;

// Bytes of a value that is copied as it lies in memory, 0 for the others.
static size_t PlainSize(const FieldType& type) {
    if (type.kind == EKind::FLAG) return sizeof(bool);
    if (type.kind == EKind::DATE) return sizeof(DateTime);
    return CountOfPlainBytes(type);
}

void FieldTape::Recorder::Field(const char*, void* value, const FieldType& type, EUse) { Value(value, type); }

void FieldTape::Recorder::Value(void* value, const FieldType& type) {
    const auto plain = [this](const void* bytes, size_t size) {
        const auto* first = static_cast<const std::byte*>(bytes);
        _tape._plain.insert(_tape._plain.end(), first, first + size);
    };
    if (const size_t size = PlainSize(type)) return plain(value, size);
    switch (type.kind) {
        case EKind::TEXT: _tape._texts.push_back(*static_cast<std::string*>(value)); break;
        case EKind::JSON: {
            const Json& json = *static_cast<Json*>(value);
            _tape._texts.push_back(json ? json.ToBinary() : "");
            break;
        }
        case EKind::REFERENCE: {
            Object* object = type.bound(value);
            // A recorded object is kept as its number, another one as itself. A null reference
            // isn't among the numbers either, and so comes back as null.
            const auto number = _numbers.find(object);
            if (number == _numbers.end()) _tape._references.push_back({-1, object});
            else _tape._references.push_back({number->second, nullptr});
            break;
        }
        // The fields of a record are taken down in line by the same recorder, without a mark for
        // its beginning or end.
        case EKind::RECORD: type.describe(value, *this); break;
        // The tape holds on to the shared value itself, so the copies share it with the original
        // instead of getting their own.
        case EKind::SHARED: _tape._shared.push_back(type.keep(value)); break;
        case EKind::OPTIONAL: {
            void* held = type.get(value);
            const bool isThere = held;
            // The flag comes before the value, so that the player knows whether one follows.
            plain(&isThere, sizeof isThere);
            if (held) Value(held, *type.item);
            break;
        }
        case EKind::LIST:
        case EKind::MAP: {
            const int count = type.count(value);
            // The count leads, then the items follow, in a map each after its key. A list of the
            // integers 7 and 9 lies in the plain bytes as 2, 7, 9.
            plain(&count, sizeof count);
            struct Walk {
                Recorder& recorder;
                const FieldType& type;
            } walk{*this, type};
            // The callback captures nothing; the recorder and the type reach it through the
            // context.
            type.walk(value, &walk, [](void* context, const void* key, void* item) {
                auto& [recorder, type] = *static_cast<Walk*>(context);
                if (key) recorder.Value(const_cast<void*>(key), *type.key);
                recorder.Value(item, *type.item);
            });
            break;
        }
        default: break;
    }
}

template <class Number> Number FieldTape::Player::Next() {
    Number number;
    // Copied byte by byte, since values are packed without gaps: after a single bool, an int
    // starts at an address that it may not be read from directly.
    std::memcpy(&number, &_tape._plain[_plain], sizeof number);
    _plain += sizeof number;
    return number;
}

void FieldTape::Player::Field(const char*, void* value, const FieldType& type, EUse) { Value(value, type); }

void FieldTape::Player::Value(void* value, const FieldType& type) {
    if (const size_t size = PlainSize(type)) {
        std::memcpy(value, &_tape._plain[_plain], size);
        _plain += size;
        return;
    }
    switch (type.kind) {
        case EKind::TEXT: *static_cast<std::string*>(value) = _tape._texts[_text++]; break;
        case EKind::JSON: {
            // Takes its turn on the same cursor as plain texts, as both were recorded into one
            // list.
            const std::string& bytes = _tape._texts[_text++];
            *static_cast<Json*>(value) = bytes.empty() ? Json() : Json::FromBinary(bytes);
            break;
        }
        case EKind::REFERENCE: {
            const Reference& reference = _tape._references[_reference++];
            type.bind(value, reference.copy >= 0 ? _copies[size_t(reference.copy)] : reference.outside.Get());
            break;
        }
        case EKind::RECORD: type.describe(value, *this); break;
        case EKind::SHARED:
            // A null pointer was recorded too and has its own entry, so the cursor moves on in
            // both cases.
            if (const auto& kept = _tape._shared[_shared++]) type.share(value, kept);
            else type.reset(value);
            break;
        case EKind::OPTIONAL:
            if (Next<bool>()) Value(type.renew(value), *type.item);
            else type.reset(value);
            break;
        case EKind::LIST:
        case EKind::MAP:
            // Emptied first, or items that the new component already holds would stay beside the
            // recorded ones.
            type.clear(value);
            for (int left = Next<int>(); left > 0; --left) {
                if (!type.key) {
                    Value(type.add(value, nullptr), *type.item);
                } else if (type.key->kind == EKind::TEXT) {
                    std::string key;
                    Value(&key, *type.key);
                    Value(type.add(value, &key), *type.item);
                } else {
                    // Starts at zero because a key narrower than eight bytes overwrites only a
                    // part of it.
                    std::int64_t key = 0;  // all other kinds of keys are numbers
                    Value(&key, *type.key);
                    Value(type.add(value, &key), *type.item);
                }
            }
            break;
        default: break;
    }
}
