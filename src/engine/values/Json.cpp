#include "engine/values/Json.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <new>
#include <vector>

#include "engine/Log.h"
#include "engine/values/Text.h"

// Deeper texts are taken for an attack on the stack.
static constexpr int MAX_DEPTH = 256;

// Up to this many members, walking over them is quicker than an index.
static constexpr std::size_t MEMBERS_WITHOUT_INDEX = 64;

// Storage

// The whole text that was read, or one that was set. Plain values are parts of it.
struct Json::TextBlock : Block {
    char text[1];

    static TextBlock* New(std::string_view text) {
        void* memory = std::malloc(sizeof(TextBlock) + text.size());
        if (!memory) throw std::bad_alloc();
        auto* block = new (memory) TextBlock{{0, EKind::TEXT}, {}};
        if (!text.empty()) std::memcpy(block->text, text.data(), text.size());
        return block;
    }
};

// An object or an array.
struct Json::Node : Block {
    struct Entry {
        Json key;  // none in an array
        Json value;
    };

    std::vector<Entry> entries;

    // The place of a member; -1 when there is none.
    int IndexOf(std::string_view key) {
        if (entries.size() > MEMBERS_WITHOUT_INDEX) {
            BuildIndex();
            return static_cast<int>(Slot(key));
        }
        // Members are mostly read in their order, so the one after the last found is tried first.
        const int count = static_cast<int>(entries.size());
        for (int i = 0, place = _expected; i < count; ++i, ++place) {
            if (place >= count) place = 0;
            if (entries[place].key.View() != key) continue;
            _expected = place + 1;
            return place;
        }
        return -1;
    }

    void Set(Json key, Json value) {
        if (const int place = IndexOf(key.View()); place >= 0) {
            entries[place].value = std::move(value);
            return;
        }
        entries.push_back({std::move(key), std::move(value)});
        if (!_index.empty()) Slot(entries.back().key.View()) = static_cast<std::uint32_t>(entries.size()) - 1;
    }

    void Remove(int place) {
        entries.erase(entries.begin() + place);
        _index.clear();
    }

private:
    static constexpr std::uint32_t FREE = UINT32_MAX;

    void BuildIndex() {
        if (_index.size() >= entries.size() * 2) return;
        _index.assign(std::bit_ceil(entries.size() * 4), FREE);
        for (std::size_t i = 0; i < entries.size(); ++i) Slot(entries[i].key.View()) = static_cast<std::uint32_t>(i);
    }

    // Where the index keeps the place of a key, or would keep it.
    std::uint32_t& Slot(std::string_view key) {
        for (std::size_t slot = std::hash<std::string_view>()(key);; ++slot) {
            std::uint32_t& place = _index[slot & (_index.size() - 1)];
            if (place == FREE || entries[place].key.View() == key) return place;
        }
    }

    std::vector<std::uint32_t> _index;
    int _expected = 0;
};

// New values

Json::Json(Block* block, std::uint32_t start, std::uint32_t length, bool bare)
    : _block(block), _start(start), _length(length), _bare(bare) {
    ++block->uses;
}

Json Json::Plain(std::string_view text, bool bare) {
    return Json(TextBlock::New(text), 0, static_cast<std::uint32_t>(text.size()), bare);
}

Json Json::NewNode(EKind kind) {
    auto* node = new Node;
    node->uses = 0;
    node->kind = kind;
    return Json(node, 0, 0, false);
}

void Json::Free(Block* block) {
    if (block->kind == EKind::TEXT) std::free(static_cast<TextBlock*>(block));
    else delete static_cast<Node*>(block);
}

Json::Node* Json::Entries() const { return IsNone() || IsText() ? nullptr : static_cast<Node*>(_block); }

Json::Json(std::string_view text) : Json(Plain(text, false)) {}
Json::Json(bool value) : Json(Plain(Text::From(value), true)) {}
Json::Json(int value) : Json(Plain(Text::From(value), true)) {}
Json::Json(unsigned value) : Json(Plain(Text::From(value), true)) {}
Json::Json(std::int64_t value) : Json(Plain(Text::From(value), true)) {}
Json::Json(std::uint64_t value) : Json(Plain(Text::From(value), true)) {}
Json::Json(float value) : Json(Plain(Text::From(value), std::isfinite(value))) {}
Json::Json(double value) : Json(Plain(Text::From(value), std::isfinite(value))) {}
Json Json::Object() { return NewNode(EKind::OBJECT); }
Json Json::Array() { return NewNode(EKind::ARRAY); }

// What a tree holds

int Json::Count() const {
    const Node* node = Entries();
    return node ? static_cast<int>(node->entries.size()) : 0;
}

bool Json::Has(std::string_view key) const { return IsObject() && Entries()->IndexOf(key) >= 0; }

Json Json::operator[](std::string_view key) const { return IsObject() ? (*this)[Entries()->IndexOf(key)] : Json(); }

Json Json::operator[](int index) const {
    return index >= 0 && index < Count() ? Entries()->entries[index].value : Json();
}

std::string_view Json::KeyAt(int index) const {
    return index >= 0 && index < Count() ? Entries()->entries[index].key.View() : std::string_view();
}

std::string_view Json::View() const {
    if (!IsText()) return {};
    return {static_cast<TextBlock*>(_block)->text + _start, _length};
}

int Json::AsInt() const { return Text::ParseInt(View()).value_or(0); }
std::int64_t Json::AsLong() const { return Text::ParseLong(View()).value_or(0); }
float Json::AsFloat() const { return Text::ParseFloat(View()).value_or(0); }
double Json::AsDouble() const { return Text::ParseDouble(View()).value_or(0); }
bool Json::AsBool() const { return Text::ParseBool(View()).value_or(!View().empty()); }

// Changing a tree

Json& Json::Set(std::string_view key, Json value) {
    if (IsNone()) *this = Object();
    if (IsObject() && MayHold(value)) Entries()->Set(Json(key), std::move(value));
    return *this;
}

Json& Json::Add(Json value) {
    if (IsNone()) *this = Array();
    if (IsArray() && MayHold(value)) Entries()->entries.push_back({{}, std::move(value)});
    return *this;
}

// A tree that held itself would have no end. One that only this handle knows can't be part of another.
bool Json::MayHold(const Json& value) const {
    if (_block->uses == 1 || !value.Contains(_block)) return true;
    Log::Error("A JSON tree can't hold itself");
    return false;
}

bool Json::Contains(const Block* block) const {
    if (_block == block) return true;
    const Node* node = Entries();
    return node && std::any_of(node->entries.begin(), node->entries.end(),
                               [&](const auto& entry) { return entry.value.Contains(block); });
}

bool Json::Remove(std::string_view key) { return IsObject() && Remove(Entries()->IndexOf(key)); }

bool Json::Remove(int index) {
    if (index < 0 || index >= Count()) return false;
    Entries()->Remove(index);
    return true;
}

// Reading a text

// Reads a text in place: values are parts of it, and escapes are replaced where they stand.
class JsonReader {
public:
    static Json Read(std::string_view text) {
        if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
        if (text.size() > INT32_MAX) return {};
        auto* source = Json::TextBlock::New(text);
        const Json keepSource(source, 0, 0, false);
        JsonReader reader(source, text.size());
        Json json = reader.Value(0);
        reader.SkipBlanks();
        return reader._failed || reader._at != reader._end ? Json() : json;
    }

private:
    using Entry = Json::Node::Entry;

    JsonReader(Json::TextBlock* source, std::size_t size)
        : _source(source), _at(source->text), _end(source->text + size) {}

    Json Fail() {
        _failed = true;
        return {};
    }

    void SkipBlanks() {
        while (_at != _end && (*_at == ' ' || *_at == '\n' || *_at == '\r' || *_at == '\t')) ++_at;
    }

    bool Take(char wanted) {
        SkipBlanks();
        if (_at == _end || *_at != wanted) return false;
        ++_at;
        return true;
    }

    Json Part(const char* begin, const char* end, bool bare) const {
        const auto start = static_cast<std::uint32_t>(begin - _source->text);
        return Json(_source, start, static_cast<std::uint32_t>(end - begin), bare);
    }

    Json Value(int depth) {
        if (depth > MAX_DEPTH) return Fail();
        if (Take('"')) return Quoted();
        if (Take('{')) return Object(depth);
        if (Take('[')) return Array(depth);
        return Bare();
    }

    Json Object(int depth) {
        const std::size_t first = _open.size();
        if (!Take('}')) {
            do {
                if (!Take('"')) return Fail();
                Json key = Quoted();
                if (!Take(':')) return Fail();
                Json value = Value(depth + 1);
                if (_failed) return {};
                _open.push_back({std::move(key), std::move(value)});
            } while (Take(','));
            if (!Take('}')) return Fail();
        }
        Json object = Json::Object();
        if (HasDistinctKeys(first, depth)) MoveEntries(first, object);
        else
            for (std::size_t i = first; i < _open.size(); ++i) object.Entries()->Set(_open[i].key, _open[i].value);
        _open.resize(first);
        return object;
    }

    Json Array(int depth) {
        const std::size_t first = _open.size();
        if (!Take(']')) {
            do {
                Json value = Value(depth + 1);
                if (_failed) return {};
                _open.push_back({{}, std::move(value)});
            } while (Take(','));
            if (!Take(']')) return Fail();
        }
        Json array = Json::Array();
        MoveEntries(first, array);
        _open.resize(first);
        return array;
    }

    void MoveEntries(std::size_t first, const Json& to) {
        to.Entries()->entries.assign(std::make_move_iterator(_open.begin() + static_cast<std::ptrdiff_t>(first)),
                                     std::make_move_iterator(_open.end()));
    }

    // False also for a large object, which needs an index anyway.
    bool HasDistinctKeys(std::size_t first, int depth) {
        if (_open.size() - first > MEMBERS_WITHOUT_INDEX) return false;
        const std::size_t level = static_cast<std::size_t>(depth);
        if (_lastKeys.size() <= level) _lastKeys.resize(level + 1);

        // The rows of a table have the keys of the row before them: then there is nothing to compare.
        const auto begin = _open.begin() + static_cast<std::ptrdiff_t>(first);
        auto& keys = _lastKeys[level];
        if (std::equal(keys.begin(), keys.end(), begin, _open.end(),
                       [](std::string_view key, const Entry& entry) { return key == entry.key.View(); }))
            return true;

        keys.clear();
        for (auto entry = begin; entry != _open.end(); ++entry) {
            const std::string_view key = entry->key.View();
            if (std::find(keys.begin(), keys.end(), key) != keys.end()) {
                keys.clear();
                return false;
            }
            keys.push_back(key);
        }
        return true;
    }

    // Moves on to the next quote or backslash, eight characters at a time.
    void SkipPlainText() {
        constexpr std::uint64_t EACH = 0x0101010101010101u, HIGH = EACH << 7;
        const auto zeros = [](std::uint64_t bytes) { return (bytes - EACH) & ~bytes & HIGH; };
        for (; _end - _at >= 8; _at += 8) {
            std::uint64_t bytes;
            std::memcpy(&bytes, _at, 8);
            const std::uint64_t found = zeros(bytes ^ EACH * '"') | zeros(bytes ^ EACH * '\\');
            if (found) {
                _at += std::countr_zero(found) / 8;
                return;
            }
        }
        while (_at != _end && *_at != '"' && *_at != '\\') ++_at;
    }

    Json Quoted() {
        const char* begin = _at;
        SkipPlainText();
        char* to = _at;
        while (_at != _end && *_at == '\\') {
            if (!Escape(to)) return Fail();
            const char* plain = _at;
            SkipPlainText();
            to = std::copy(plain, static_cast<const char*>(_at), to);
        }
        if (_at == _end) return Fail();
        ++_at;
        return Part(begin, to, false);
    }

    bool Escape(char*& to) {
        if (_end - _at < 2) return false;
        const char kind = _at[1];
        _at += 2;
        if (kind == 'u') return Unit(to);
        constexpr std::string_view KINDS = "\"\\/bfnrt", MEANINGS = "\"\\/\b\f\n\r\t";
        const auto place = KINDS.find(kind);
        if (place == std::string_view::npos) return false;
        *to++ = MEANINGS[place];
        return true;
    }

    // Four digits for a UTF-16 unit; characters beyond the first 65,536 are a pair of them.
    bool Unit(char*& to) {
        char16_t units[2] = {};
        if (!Hexadecimal(units[0])) return false;
        const bool isFirstOfPair = units[0] >= 0xD800 && units[0] < 0xDC00;
        if (isFirstOfPair && _end - _at >= 6 && _at[0] == '\\' && _at[1] == 'u') {
            char* next = _at;
            _at += 2;
            if (!Hexadecimal(units[1])) return false;
            if (units[1] < 0xDC00 || units[1] >= 0xE000) {
                units[1] = 0;
                _at = next;
            }
        }
        const std::string text = Text::FromUnits({units, units[1] ? 2u : 1u});
        to = std::copy(text.begin(), text.end(), to);
        return true;
    }

    bool Hexadecimal(char16_t& unit) {
        if (_end - _at < 4) return false;
        unsigned value = 0;
        for (const char* end = _at + 4; _at != end; ++_at) {
            const char digit = static_cast<char>(*_at | 0x20);
            if (digit >= '0' && digit <= '9') value = value * 16 + static_cast<unsigned>(digit - '0');
            else if (digit >= 'a' && digit <= 'f') value = value * 16 + static_cast<unsigned>(digit - 'a' + 10);
            else return false;
        }
        unit = static_cast<char16_t>(value);
        return true;
    }

    // A number, a flag or null.
    Json Bare() {
        const char* begin = _at;
        if (!Number()) {
            _at = const_cast<char*>(begin);
            if (!Word("true") && !Word("false") && !Word("null")) return Fail();
        }
        return Part(begin, _at, true);
    }

    bool Word(std::string_view word) {
        if (!std::string_view(_at, static_cast<std::size_t>(_end - _at)).starts_with(word)) return false;
        _at += word.size();
        return true;
    }

    bool Number() {
        if (_at != _end && *_at == '-') ++_at;
        if (!Digits()) return false;
        if (_at != _end && *_at == '.') {
            ++_at;
            if (!Digits()) return false;
        }
        if (_at != _end && (*_at == 'e' || *_at == 'E')) {
            ++_at;
            if (_at != _end && (*_at == '+' || *_at == '-')) ++_at;
            if (!Digits()) return false;
        }
        return true;
    }

    bool Digits() {
        const char* begin = _at;
        while (_at != _end && *_at >= '0' && *_at <= '9') ++_at;
        return _at != begin;
    }

    Json::TextBlock* _source;
    char* _at;
    char* _end;
    std::vector<Entry> _open;                              // of all objects and arrays that are being read
    std::vector<std::vector<std::string_view>> _lastKeys;  // of the last object at each depth
    bool _failed = false;
};

Json Json::Parse(std::string_view text) { return JsonReader::Read(text); }

// Writing a text

class JsonWriter {
public:
    explicit JsonWriter(bool compact) : _compact(compact) {}

    std::string text;

    void Write(const Json& json) {
        if (json.IsObject()) {
            text += '{';
            for (int i = 0; i < json.Count(); ++i) {
                Separate(i);
                Quoted(json.KeyAt(i));
                text += ':';
                Write(json[i]);
            }
            text += '}';
        } else if (json.IsArray()) {
            text += _compact ? "[" : "[ ";
            for (int i = 0; i < json.Count(); ++i) {
                Separate(i);
                Write(json[i]);
            }
            text += _compact ? "]" : " ]";
        } else if (_compact && !json) {
            text += "null";
        } else if (_compact && json._bare) {
            text += Text::ToLower(json.View());  // a flag that was set is True
        } else {
            Quoted(json.View());
        }
    }

private:
    void Separate(int index) {
        if (index > 0) text += _compact ? "," : ", ";
    }

    void Quoted(std::string_view value) {
        text += '"';
        for (const char character : value) {
            constexpr std::string_view MEANINGS = "\"\\\b\f\n\r\t", KINDS = "\"\\bfnrt";
            const bool isPlain = static_cast<unsigned char>(character) >= ' ' && character != '"' && character != '\\';
            if (isPlain) {
                text += character;
            } else if (const auto place = MEANINGS.find(character); place != std::string_view::npos) {
                text += '\\';
                text += KINDS[place];
            } else {
                text += Text::Format("\\u{0:x4}", static_cast<int>(character));
            }
        }
        text += '"';
    }

    bool _compact;
};

std::string Json::Write() const {
    JsonWriter writer(false);
    writer.Write(*this);
    return std::move(writer.text);
}

static std::string Indented(const Json& json, const std::string& margin) {
    if (json.Count() == 0) return json.WriteCompact();
    const std::string inner = margin + "    ";
    std::string text = json.IsObject() ? "{" : "[";
    for (int i = 0; i < json.Count(); ++i) {
        text += (i > 0 ? ",\n" : "\n") + inner;
        if (json.IsObject()) text += Json(json.KeyAt(i)).WriteCompact() + ": ";
        text += Indented(json[i], inner);
    }
    return text + "\n" + margin + (json.IsObject() ? "}" : "]");
}

std::string Json::WriteIndented() const { return Indented(*this, ""); }

std::string Json::WriteCompact() const {
    JsonWriter writer(true);
    writer.Write(*this);
    return std::move(writer.text);
}
