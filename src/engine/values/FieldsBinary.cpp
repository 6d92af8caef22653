#include "engine/values/FieldsBinary.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <utility>

using EKind = FieldType::EKind;

size_t CountOfPlainBytes(const FieldType& type) {
    switch (type.kind) {
        case EKind::INT:
        case EKind::UNSIGNED:
        case EKind::FLOAT: return 4;
        case EKind::LONG:
        case EKind::DOUBLE:
        case EKind::SPAN: return 8;
        case EKind::FLOATS:
        case EKind::ENUMERATION: return type.size;
        default: return 0;
    }
}

namespace {

constexpr int MAX_CACHE_DEPTH = 100;

template <class Number> void Put(std::string& bytes, const Number& value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

void PutText(std::string& bytes, std::string_view text) {
    Put(bytes, static_cast<std::uint32_t>(text.size()));
    bytes += text;
}

bool IsCached(const FieldType& type, Fields::EUse use) {
    return use != Fields::NOT_CACHED && type.kind != EKind::REFERENCE;
}

class FieldsByteWriter final : public Fields {
public:
    std::string bytes;

    void Value(void* value, const FieldType& type) {
        if (const size_t size = CountOfPlainBytes(type)) {
            bytes.append(static_cast<const char*>(value), size);
            return;
        }
        switch (type.kind) {
            case EKind::FLAG: Put(bytes, static_cast<char>(*static_cast<bool*>(value))); break;
            case EKind::DATE: Put(bytes, static_cast<DateTime*>(value)->Ticks()); break;
            case EKind::TEXT: PutText(bytes, *static_cast<std::string*>(value)); break;
            case EKind::JSON: {
                const Json& json = *static_cast<Json*>(value);
                PutText(bytes, json ? json.ToBinary() : "");
                break;
            }
            case EKind::RECORD: Record(value, type); break;
            case EKind::OPTIONAL:
                Put(bytes, static_cast<char>(type.get(value) != nullptr));
                if (void* held = type.get(value)) Value(held, *type.item);
                break;
            case EKind::SHARED: Shared(value, type); break;
            case EKind::LIST:
            case EKind::MAP:
                Put(bytes, type.count(value));
                _containers.push_back(&type);
                type.walk(value, this, [](void* self, const void* key, void* item) {
                    auto& writer = *static_cast<FieldsByteWriter*>(self);
                    const FieldType& container = *writer._containers.back();
                    if (key) writer.Value(const_cast<void*>(key), *container.key);
                    writer.Value(item, *container.item);
                });
                _containers.pop_back();
                break;
            default: break;
        }
    }

private:
    // The first record of a type tells the names of its fields.
    void Record(void* record, const FieldType& type) {
        const bool outer = std::exchange(_withNames, _known.try_emplace(&type, 0).second);
        type.describe(record, *this);
        if (_withNames) PutText(bytes, "");
        _withNames = outer;
    }

    void Field(const char* name, void* value, const FieldType& type, EUse use) override {
        if (!IsCached(type, use)) return;
        if (_withNames) {
            PutText(bytes, name);
            Put(bytes, type.kind);
        }
        Value(value, type);
    }

    // 0 for none, else the number of the value, which follows where it is met first.
    void Shared(void* holder, const FieldType& type) {
        void* held = type.get(holder);
        if (!held) return Put(bytes, 0);
        const bool hasOtherHolders = type.keep(holder).use_count() > 2;  // besides this one and the question
        if (hasOtherHolders) {
            const auto [place, isNew] = _shared.try_emplace(std::pair(held, &type), _sharedCount + 1);
            if (!isNew) return Put(bytes, place->second);
        }
        Put(bytes, ++_sharedCount);
        Value(held, *type.item);
    }

    std::map<const FieldType*, int> _known;
    std::map<std::pair<void*, const FieldType*>, int> _shared;  // those that can be met again
    int _sharedCount = 0;
    std::vector<const FieldType*> _containers;
    bool _withNames = false;
};

class FieldsByteReader final : public Fields {
public:
    explicit FieldsByteReader(std::string_view bytes) : _left(bytes) {}

    bool IsDone() const { return !_failed && _left.empty(); }

    void Value(void* value, const FieldType& type) {
        if (_failed) return;
        if (const size_t size = CountOfPlainBytes(type)) return Take(value, size);
        switch (type.kind) {
            case EKind::FLAG: *static_cast<bool*>(value) = TakeNumber<char>() != 0; break;
            case EKind::DATE: *static_cast<DateTime*>(value) = DateTime() + TimeSpan(TakeNumber<std::int64_t>()); break;
            case EKind::TEXT: *static_cast<std::string*>(value) = TakeText(); break;
            case EKind::JSON: {
                const std::string_view bytes = TakeText();
                *static_cast<Json*>(value) = bytes.empty() ? Json() : Json::FromBinary(bytes);
                break;
            }
            case EKind::RECORD: Record(value, type); break;
            case EKind::OPTIONAL:
                if (TakeNumber<char>()) Value(type.renew(value), *type.item);
                else type.reset(value);
                break;
            case EKind::SHARED: Shared(value, type); break;
            case EKind::LIST:
            case EKind::MAP: Entries(value, type); break;
            default: break;
        }
    }

private:
    void Fail() { _failed = true; }

    void Take(void* value, std::size_t size) {
        if (size > _left.size()) return Fail();
        std::memcpy(value, _left.data(), size);
        _left.remove_prefix(size);
    }
    template <class Number> Number TakeNumber() {
        Number value{};
        Take(&value, sizeof value);
        return value;
    }
    std::string_view TakeText() {
        const auto size = TakeNumber<std::uint32_t>();
        if (size > _left.size()) Fail();
        if (_failed) return {};
        const std::string_view text = _left.substr(0, size);
        _left.remove_prefix(size);
        return text;
    }

    // The first record of a type tells the names of its fields. What has come to the type since keeps its usual value.
    void Record(void* record, const FieldType& type) {
        if (++_depth > MAX_CACHE_DEPTH) return Fail();
        const auto [known, isFirst] = _known.try_emplace(&type);
        const auto outer = std::exchange(_record, {isFirst, isFirst ? TakeText() : "", &known->second});
        type.describe(record, *this);
        if (!_record.nextName.empty()) Fail();
        _record = outer;
        --_depth;
    }

    void Field(const char* name, void* value, const FieldType& type, EUse use) override {
        if (_failed || !IsCached(type, use)) return;
        const int place = _record.place++;
        if (!_record.hasNames) {
            if (std::ranges::count(*_record.newFields, place) == 0) Value(value, type);
        } else if (_record.nextName != name) {
            _record.newFields->push_back(place);
        } else {
            if (TakeNumber<EKind>() != type.kind) return Fail();
            Value(value, type);
            _record.nextName = TakeText();
        }
    }

    void Shared(void* holder, const FieldType& type) {
        const int number = TakeNumber<int>();
        const int known = static_cast<int>(_shared.size());
        if (number == 0) return type.reset(holder);
        if (number < 0 || number > known + 1) return Fail();
        if (number <= known) {
            const auto& [first, firstType] = _shared[number - 1];
            if (firstType != &type) return Fail();
            return type.share(holder, first);
        }
        void* held = type.renew(holder);
        _shared.emplace_back(type.keep(holder), &type);
        Value(held, *type.item);
    }

    void Entries(void* container, const FieldType& type) {
        type.clear(container);
        const int count = TakeNumber<int>();
        if (count < 0 || static_cast<std::size_t>(count) > _left.size()) return Fail();
        for (int i = 0; i < count && !_failed; ++i) {
            if (!type.key) {
                Value(type.add(container, nullptr), *type.item);
            } else if (type.key->kind == EKind::TEXT) {
                const std::string key(TakeText());
                Value(type.add(container, &key), *type.item);
            } else {
                std::int64_t key = 0;  // all other kinds of keys are numbers
                Value(&key, *type.key);
                Value(type.add(container, &key), *type.item);
            }
        }
    }

    std::string_view _left;
    std::map<const FieldType*, std::vector<int>> _known;  // with the places of the fields that are new
    struct {
        bool hasNames = false;
        std::string_view nextName;
        std::vector<int>* newFields = nullptr;
        int place = 0;
    } _record;  // that is being read
    std::vector<std::pair<std::shared_ptr<void>, const FieldType*>> _shared;
    int _depth = 0;
    bool _failed = false;
};

}  // namespace

std::string WriteBytes(void* value, const FieldType& type) {
    FieldsByteWriter writer;
    writer.Value(value, type);
    return std::move(writer.bytes);
}

bool ReadBytes(std::string_view bytes, void* value, const FieldType& type) {
    FieldsByteReader reader(bytes);
    reader.Value(value, type);
    return reader.IsDone();
}
