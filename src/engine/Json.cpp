/*
 * Holds JSON values as handles on counted blocks: a text value is a slice of a TextBlock, and an
 * object or array is a Node with entries. Parse copies its input once into a block, where
 * JsonReader replaces escapes and cuts slices, so the texts of one document share that block.
 * JsonWriter turns a tree back into text, and AppendTree and BinaryJsonReader write and read a
 * tagged binary form. Both readers fail as a whole: one bad spot gives an empty value, not part of
 * a tree.
 */
#include "engine/Json.h"

#include <cstdlib>
#include <cstring>
#include <memory>
#include <new>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/Log.h"
#include "engine/Text.h"

// Deeper trees are taken for an attack when read, and for one that holds itself when written.
static constexpr int MAX_DEPTH = 256;

// Up to this many members, comparing keys one by one is quicker than an index.
static constexpr std::size_t MEMBERS_WITHOUT_INDEX = 16;

// The characters run on past text[1] into memory allocated with the block. No zero ends them, so a
// Json carries its own start and length.
struct Json::TextBlock : Block {
    char text[1];

    static TextBlock* New(std::string_view text) {
        // sizeof already counts one character, so even an empty text gets a whole block.
        void* memory = std::malloc(sizeof(TextBlock) + text.size());
        if (!memory) throw std::bad_alloc();
        // The use count starts at 0 because the Json constructor that takes the block adds the
        // first use.
        auto* block = new (memory) TextBlock{{0, EKind::TEXT}, {}};
        std::memcpy(block->text, text.data(), text.size());
        return block;
    }
};

// Entries stay in the order in which they were added; Set keeps the keys of an object unique. The
// index holds views of the key texts, which lie in blocks held by the entries' keys, so the views
// stay valid when the vector grows and moves its entries.
struct Json::Node : Block {
    struct Entry {
        Json key;       // none in an array
        Json value;
    };
    std::vector<Entry> entries;
    // Null until a lookup finds more than 16 entries. While it exists, it must map each key to its
    // current place in entries.
    std::unique_ptr<std::unordered_map<std::string_view, int>> index;

    // -1 when there is none.
    int IndexOf(std::string_view key) {
        if (entries.size() <= MEMBERS_WITHOUT_INDEX) {
            for (std::size_t i = 0; i < entries.size(); ++i)
                if (entries[i].key.View() == key) return static_cast<int>(i);
            return -1;
        }
        if (!index) {
            index = std::make_unique<std::unordered_map<std::string_view, int>>(entries.size() * 2);
            // emplace keeps the first of two equal keys, which is also the one the scan above
            // would find.
            for (std::size_t i = 0; i < entries.size(); ++i) index->emplace(entries[i].key.View(), static_cast<int>(i));
        }
        const auto found = index->find(key);
        return found == index->end() ? -1 : found->second;
    }

    void Set(Json key, Json value) {
        // A known key keeps its place and only its value changes: reading {"a":1,"b":2,"a":3}
        // gives a = 3 followed by b = 2.
        if (const int place = IndexOf(key.View()); place >= 0) {
            entries[place].value = std::move(value);
            return;
        }
        entries.push_back({std::move(key), std::move(value)});
        // The key was moved into the entry, so its view must come from there. With no index yet
        // there is nothing to update; the next lookup builds one if it needs it.
        if (index) index->emplace(entries.back().key.View(), static_cast<int>(entries.size()) - 1);
    }

    void Remove(int place) {
        // Erasing moves the later entries down by one, which makes their indexed places wrong. The
        // next lookup in a large object builds the index anew.
        index.reset();
        entries.erase(entries.begin() + place);
    }
};

Json::Json(Block* block, std::uint32_t start, std::uint32_t length, bool bare)
    : _block(block), _start(start), _length(length), _bare(bare) {
    ++block->uses;
}

Json Json::Plain(std::string_view text, bool bare) {
    return Json(TextBlock::New(text), 0, static_cast<std::uint32_t>(text.size()), bare);
}

Json Json::NewNode(EKind kind) { return Json(new Node{{0, kind}, {}, {}}, 0, 0, false); }

// The kind decides how the memory goes back: text blocks come from malloc and nodes from new.
// Deleting a node also destroys the handles in its entries, which gives up their uses of other
// blocks.
void Json::Free(Block* block) {
    if (block->kind == EKind::TEXT) std::free(static_cast<TextBlock*>(block));
    else delete static_cast<Node*>(block);
}

// Null for everything without entries, so callers must check the kind or Count before they follow
// it.
Json::Node* Json::Entries() const { return IsNone() || IsText() ? nullptr : static_cast<Node*>(_block); }

Json::Json(std::string_view text) : Json(Plain(text, false)) {}
// Numbers and flags are stored as their text and marked bare, which lets compact output write them
// without quotes. The As methods parse that text again at each call.
Json::Json(bool value) : Json(Plain(Text::From(value), true)) {}
Json::Json(int value) : Json(Plain(Text::From(value), true)) {}
Json::Json(unsigned value) : Json(Plain(Text::From(value), true)) {}
Json::Json(std::int64_t value) : Json(Plain(Text::From(value), true)) {}
Json::Json(std::uint64_t value) : Json(Plain(Text::From(value), true)) {}
Json::Json(float value) : Json(Plain(Text::From(value), true)) {}
Json::Json(double value) : Json(Plain(Text::From(value), true)) {}
Json Json::Object() { return NewNode(EKind::OBJECT); }
Json Json::Array() { return NewNode(EKind::ARRAY); }

int Json::Count() const {
    const Node* node = Entries();
    return node ? static_cast<int>(node->entries.size()) : 0;
}

bool Json::Has(std::string_view key) const { return IsObject() && Entries()->IndexOf(key) >= 0; }

// A missing key, or a value that is no object, gives an empty value. A chain such as
// json["a"]["b"] therefore needs no checks in between.
Json Json::operator[](std::string_view key) const {
    const int place = IsObject() ? Entries()->IndexOf(key) : -1;
    return place >= 0 ? Entries()->entries[place].value : Json();
}

Json Json::operator[](int index) const { return index >= 0 && index < Count() ? Entries()->entries[index].value : Json(); }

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
// Text that is no flag counts as true unless it is empty, so "yes" is true even if ParseBool does
// not know it.
bool Json::AsBool() const { return Text::ParseBool(View()).value_or(!View().empty()); }

// An empty value becomes an object first. A text or an array stays as it is, and the new member is
// dropped without a message.
Json& Json::Set(std::string_view key, Json value) {
    if (IsNone()) *this = Object();
    if (IsObject()) Entries()->Set(Json(key), std::move(value));
    return *this;
}

Json& Json::Add(Json value) {
    if (IsNone()) *this = Array();
    if (IsArray()) Entries()->entries.push_back({{}, std::move(value)});
    return *this;
}

bool Json::Remove(std::string_view key) {
    const int place = IsObject() ? Entries()->IndexOf(key) : -1;
    // A missing key arrives as -1, which the overload below turns down.
    return Remove(place);
}

bool Json::Remove(int index) {
    if (index < 0 || index >= Count()) return false;
    Entries()->Remove(index);
    return true;
}

// Reads a text in place: values are parts of it, and escapes are replaced where they stand.
class JsonReader {
public:
    static Json Read(std::string_view text) {
        // Skips the UTF-8 byte order mark.
        if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
        // Slices keep their start and length in 32 bits.
        if (text.size() > INT32_MAX) return {};
        auto* source = Json::TextBlock::New(text);
        // Holds a use of the block for as long as reading goes on. Without it, dropping the first
        // slice, as a repeated key does, would free the text under the reader, and a text without
        // slices such as {} would never be freed.
        const Json keepSource(source, 0, 0, false);
        JsonReader reader(source, text.size());
        Json json = reader.Value(0);
        reader.SkipBlanks();
        // Anything but blanks after the value is a failure, so "1 2" gives an empty value.
        return reader._failed || reader._at != reader._end ? Json() : json;
    }

private:
    JsonReader(Json::TextBlock* source, std::size_t size)
        : _source(source), _at(source->text), _end(source->text + size) {}

    Json Fail() {
        _failed = true;
        return {};
    }

    void SkipBlanks() {
        while (_at != _end && (*_at == ' ' || *_at == '\n' || *_at == '\r' || *_at == '\t')) ++_at;
    }

    // Blanks are skipped even when the wanted character is not there, so a caller can try one
    // character after another, and Bare starts at the first character of its value.
    bool Take(char wanted) {
        SkipBlanks();
        if (_at == _end || *_at != wanted) return false;
        ++_at;
        return true;
    }

    Json Part(const char* begin, const char* end, bool bare) const {
        return Json(_source, static_cast<std::uint32_t>(begin - _source->text), static_cast<std::uint32_t>(end - begin), bare);
    }

    Json Value(int depth) {
        // The outermost value has depth 0, so values at depth 256 are still read and one at 257
        // fails the whole text.
        if (depth > MAX_DEPTH) return Fail();
        if (Take('{')) return Object(depth);
        if (Take('[')) return Array(depth);
        if (Take('"')) return Quoted();
        return Bare();
    }

    Json Object(int depth) {
        Json object = Json::Object();
        if (Take('}')) return object;
        do {
            // This also runs after each comma, so a comma before the closing brace fails.
            if (!Take('"')) return Fail();
            Json key = Quoted();
            if (!Take(':')) return Fail();
            Json value = Value(depth + 1);
            // Fail returns an empty value like any other, so only the flag tells that the member
            // is broken.
            if (_failed) return {};
            object.Entries()->Set(std::move(key), std::move(value));
        } while (Take(','));
        return Take('}') ? object : Fail();
    }

    Json Array(int depth) {
        Json array = Json::Array();
        if (Take(']')) return array;
        do {
            // After a last comma, as in [1,], Value finds an empty bare text before the bracket
            // and fails.
            array.Add(Value(depth + 1));
            if (_failed) return {};
        } while (Take(','));
        return Take(']') ? array : Fail();
    }

    // Writes the finished text over its own source. An escape is never shorter than what it stands
    // for, so the write position cannot pass the read position. In a\nb, written with a backslash
    // and an n, four characters shrink to three, and the slice ends at the write position.
    Json Quoted() {
        const char* begin = _at;
        char* to = _at;
        while (_at != _end && *_at != '"') {
            if (*_at != '\\') *to++ = *_at++;
            else if (!Escape(to)) return Fail();
        }
        if (_at == _end) return Fail();
        ++_at;
        return Part(begin, to, false);
    }

    bool Escape(char*& to) {
        // An escape needs the backslash and at least one character after it.
        if (_end - _at < 2) return false;
        const char kind = _at[1];
        _at += 2;
        if (kind == 'u') return Unit(to);
        // The two strings run in parallel: n is at place 5 in the first, and the line feed is at
        // place 5 in the second.
        constexpr std::string_view KINDS = "\"\\/bfnrt", MEANINGS = "\"\\/\b\f\n\r\t";
        const auto place = KINDS.find(kind);
        if (place == std::string_view::npos) return false;
        *to++ = MEANINGS[place];
        return true;
    }

    bool Unit(char*& to) {
        char16_t units[2] = {};
        int count = 0;
        if (!Hexadecimal(units[count++])) return false;
        // Characters beyond 16 bits come as two escapes, a high half from D800 and a low half from
        // DC00: D83D followed by DE00 is U+1F600.
        const bool first = units[0] >= 0xD800 && units[0] < 0xDC00;
        if (first && _end - _at >= 6 && _at[0] == '\\' && _at[1] == 'u') {
            // When the second escape is no low half, reading goes back to its backslash, so Quoted
            // reads it as a character of its own.
            char* before = _at;
            _at += 2;
            if (!Hexadecimal(units[count])) return false;
            if (units[count] >= 0xDC00 && units[count] < 0xE000) ++count;
            else _at = before;
        }
        const std::string text = Text::FromUnits({units, static_cast<std::size_t>(count)});
        to = std::copy(text.begin(), text.end(), to);
        return true;
    }

    bool Hexadecimal(char16_t& unit) {
        if (_end - _at < 4) return false;
        unsigned value = 0;
        for (const char* end = _at + 4; _at != end; ++_at) {
            const char digit = *_at | 0x20;
            if (digit >= '0' && digit <= '9') value = value * 16 + (digit - '0');
            else if (digit >= 'a' && digit <= 'f') value = value * 16 + (digit - 'a' + 10);
            else return false;
        }
        unit = static_cast<char16_t>(value);
        return true;
    }

    // A number, a flag or null.
    Json Bare() {
        const char* begin = _at;
        while (_at != _end && !std::strchr(",]} \n\r\t", *_at)) ++_at;
        const std::string_view text(begin, _at - begin);
        // An empty text fails here too, which catches a missing value as in {"a":}.
        if (text != "true" && text != "false" && text != "null" && !IsNumber(text)) return Fail();
        return Part(begin, _at, true);
    }

    static bool IsNumber(std::string_view text) {
        // Takes a run of digits off the front and tells whether there was one. That makes 1. and
        // .5 fail, while -1.5e+3 is used up piece by piece until nothing is left.
        const auto digits = [&text] {
            const auto end = std::min(text.find_first_not_of("0123456789"), text.size());
            text.remove_prefix(end);
            return end > 0;
        };
        if (text.starts_with('-')) text.remove_prefix(1);
        if (!digits()) return false;
        if (text.starts_with('.')) {
            text.remove_prefix(1);
            if (!digits()) return false;
        }
        if (text.starts_with('e') || text.starts_with('E')) {
            text.remove_prefix(1);
            if (text.starts_with('+') || text.starts_with('-')) text.remove_prefix(1);
            if (!digits()) return false;
        }
        return text.empty();
    }

    Json::TextBlock* _source;
    char* _at;
    char* _end;
    // Once set it stays set, and it makes Read discard whatever was built.
    bool _failed = false;
};

Json Json::Parse(std::string_view text) { return JsonReader::Read(text); }

// Compact output writes numbers and flags bare and an empty value as null. The other form puts
// each value that is no object or array in quotes, so 5 becomes "5", and adds blanks after commas.
class JsonWriter {
public:
    explicit JsonWriter(bool compact) : _compact(compact) {}

    std::string text;

    void Write(const Json& json, int depth = 0) {
        if (depth > MAX_DEPTH) return Quoted("");
        if (json.IsObject()) {
            text += '{';
            for (const auto& [key, value] : json.Members()) {
                Separate('{');
                Quoted(key);
                text += ':';
                Write(value, depth + 1);
            }
            text += '}';
        } else if (json.IsArray()) {
            text += _compact ? "[" : "[ ";
            bool first = true;
            for (const Json item : json.Items()) {
                // exchange gives the old value, so the first item gets no comma. The last
                // character could not tell this, since the wider form opens an array with a
                // bracket and a blank.
                if (!std::exchange(first, false)) text += _compact ? "," : ", ";
                Write(item, depth + 1);
            }
            text += _compact ? "]" : " ]";
        } else {
            Plain(json);
        }
    }

private:
    void Separate(char opening) {
        // A written member ends in a quote, a closing bracket or bare text, so the opening brace
        // stands last only before the first member.
        if (text.back() != opening) text += _compact ? "," : ", ";
    }

    void Plain(const Json& json) {
        if (!_compact) return Quoted(json.View());
        if (json.IsNone()) text += "null";
        else if (json._bare) text += Text::ToLower(json.View());    // True is true here
        else Quoted(json.View());
    }

    void Quoted(std::string_view value) {
        text += '"';
        for (const char character : value) {
            constexpr std::string_view MEANINGS = "\"\\\b\f\n\r\t", KINDS = "\"\\bfnrt";
            if (const auto place = MEANINGS.find(character); place != std::string_view::npos) {
                text += '\\';
                text += KINDS[place];
            } else if (static_cast<unsigned char>(character) < ' ') {
                text += Text::Format("\\u{0:x4}", static_cast<int>(character));
            } else {
                text += character;
            }
        }
        text += '"';
    }

    bool _compact;
};

std::string Json::Write() const {
    JsonWriter writer(false);
    writer.Write(*this);
    // The text is a member of the writer, so returning it without the move would copy it.
    return std::move(writer.text);
}

std::string Json::WriteCompact() const {
    JsonWriter writer(true);
    writer.Write(*this);
    return std::move(writer.text);
}

namespace {

// These numbers are part of the binary form, so changing or reordering them makes stored data
// unreadable. None is 0, the value that Raw gives when the bytes run out.
enum EJsonTag : char { ARRAY_TAG = 1, OBJECT_TAG, TEXT_TAG, INT_TAG, DOUBLE_TAG, FLAG_TAG, FLOAT_TAG };

// Copies the number as it lies in memory, so writer and reader need the same byte order and the
// same sizes.
template <class Number> void AppendRaw(std::string& bytes, Number value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

void AppendText(std::string& bytes, std::string_view text) {
    std::size_t left = text.size();
    // The length goes out seven bits at a time, lowest first, with the high bit set while more
    // follow. 300 becomes AC 02, and TakeText reads it as 44 + (2 << 7).
    for (; left >= 0x80; left >>= 7) bytes += static_cast<char>(left | 0x80);
    bytes += static_cast<char>(left);
    bytes += text;
}

// A plain value takes the shortest form that gives back exactly its text.
void AppendPlain(std::string& bytes, std::string_view text) {
    // A number is used only when it prints as the same text: "5" becomes an int, but "05" would
    // come back as "5" and therefore stays text. Quotes are not recorded, so the string "5" comes
    // back as a bare 5.
    const auto append = [&](EJsonTag tag, auto value) {
        if (!value || Text::From(*value) != text) return false;
        bytes += tag;
        AppendRaw(bytes, *value);
        return true;
    };
    if (append(INT_TAG, Text::ParseInt(text)) || append(FLOAT_TAG, Text::ParseFloat(text)) ||
        append(DOUBLE_TAG, Text::ParseDouble(text)) || append(FLAG_TAG, Text::ParseBool(text)))
        return;
    bytes += TEXT_TAG;
    AppendText(bytes, text);
}

void AppendTree(std::string& bytes, const Json& json, int depth) {
    // A node at depth 257 is written as a plain value with no text. The count of its parent stays
    // right, and BinaryJsonReader, which has the same limit, meets no deeper node.
    if (depth > MAX_DEPTH || !(json.IsObject() || json.IsArray())) return AppendPlain(bytes, json.View());
    bytes += json.IsObject() ? OBJECT_TAG : ARRAY_TAG;
    AppendRaw(bytes, json.Count());
    for (int i = 0; i < json.Count(); ++i) {
        if (json.IsObject()) AppendText(bytes, json.KeyAt(i));
        AppendTree(bytes, json[i], depth + 1);
    }
}

// Takes values off the front of a view, so the bytes must outlive the reader. The Json values it
// makes copy their texts and do not depend on them.
class BinaryJsonReader {
public:
    explicit BinaryJsonReader(std::string_view bytes) : _left(bytes) {}

    std::string problem;

    Json Tree(int depth = 0) {
        const char tag = Raw<char>();
        switch (tag) {
        case ARRAY_TAG:
        case OBJECT_TAG: return Entries(tag == OBJECT_TAG, depth);
        case TEXT_TAG: return Json(TakeText());
        case INT_TAG: return Json(Raw<int>());
        case DOUBLE_TAG: return Json(Raw<double>());
        case FLAG_TAG: return Json(Raw<char>() != 0);
        case FLOAT_TAG: return Json(Raw<float>());
        }
        return Fail("Unknown tag: " + std::to_string(static_cast<unsigned char>(tag)));
    }

private:
    Json Fail(const std::string& reason) {
        // The first reason wins, since running out of bytes usually brings further complaints,
        // such as an unknown tag 0.
        if (problem.empty()) problem = reason;
        return {};
    }

    template <class Number> Number Raw() {
        Number value{};
        if (_left.size() < sizeof value) Fail("It ends too early");
        else std::memcpy(&value, _left.data(), sizeof value);
        // A number that is cut off uses up all the rest, so later reads fail as well instead of
        // starting in its middle.
        _left.remove_prefix(std::min(_left.size(), sizeof value));
        return value;
    }

    std::string_view TakeText() {
        std::uint64_t size = 0;
        unsigned char part = 0x80;
        // Five parts of seven bits at most, so a length whose high bits never end cannot run on.
        for (int shift = 0; part & 0x80 && shift < 35; shift += 7) {
            part = Raw<unsigned char>();
            size |= std::uint64_t(part & 0x7F) << shift;
        }
        if (size > _left.size()) Fail("It ends too early");
        const std::string_view text = _left.substr(0, size);
        _left.remove_prefix(text.size());
        return text;
    }

    Json Entries(bool object, int depth) {
        const int count = Raw<int>();
        if (depth > MAX_DEPTH) return Fail("Nested too deeply");
        // Each entry takes at least one byte, so a larger count cannot be right. It is refused
        // before anything is built.
        if (count < 0 || static_cast<std::size_t>(count) > _left.size()) return Fail("It ends too early");
        Json json = object ? Json::Object() : Json::Array();
        for (int i = 0; i < count && problem.empty(); ++i) {
            const std::string_view key = object ? TakeText() : std::string_view();
            Json value = Tree(depth + 1);
            if (object) json.Set(key, std::move(value));
            else json.Add(std::move(value));
        }
        return json;
    }

    std::string_view _left;
};

}  // namespace

std::string Json::ToBinary() const {
    std::string bytes;
    AppendTree(bytes, *this, 0);
    return bytes;
}

Json Json::FromBinary(std::string_view bytes) {
    BinaryJsonReader reader(bytes);
    Json json = reader.Tree();
    if (reader.problem.empty()) return json;
    Log::Error("Error deserializing JSON. " + reader.problem);
    return {};
}
