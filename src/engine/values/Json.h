#pragma once

#include <cstdint>
#include <iterator>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

// A JSON tree. A Json is a handle to one place in it: cheap to copy, and what is set through one handle is
// seen through all.
//
//   Json reply = Json::Parse(text);
//   for (Json row : reply["stage"]["data"].Items()) Load(row["number"].AsInt());
//
// Members keep their order. A plain value is kept as its own text, so 5 and "5" are alike and 12.50 stays
// 12.50; it is converted when it is read. Nothing here throws: what is missing reads as none, and none as 0, false
// or "". A tree is used by one thread at a time.
class Json {
    template <class Element> class Range;

public:
    struct Member;

    Json() = default;  // no value
    Json(const char* text) : Json(std::string_view(text ? text : "")) {}
    Json(const std::string& text) : Json(std::string_view(text)) {}
    Json(std::string_view text);
    Json(bool value);
    Json(int value);
    Json(unsigned value);
    Json(std::int64_t value);
    Json(std::uint64_t value);
    Json(float value);
    Json(double value);
    Json(const void*) = delete;  // would be read as a flag
    static Json Object();
    static Json Array();

    // None when the text can't be read.
    static Json Parse(std::string_view text);

    bool IsNone() const { return !_block; }
    bool IsText() const { return _block && _block->kind == EKind::TEXT; }  // numbers and flags too
    bool IsArray() const { return _block && _block->kind == EKind::ARRAY; }
    bool IsObject() const { return _block && _block->kind == EKind::OBJECT; }
    explicit operator bool() const { return !IsNone(); }

    int Count() const;  // members or items; 0 for a plain value
    bool Has(std::string_view key) const;
    Json operator[](std::string_view key) const;
    Json operator[](int index) const;  // an item, or the value of a member
    std::string_view KeyAt(int index) const;
    Range<Member> Members() const;  // for (auto [key, value] : json.Members())
    Range<Json> Items() const;      // for (Json item : json.Items())

    std::string AsText() const { return std::string(View()); }
    int AsInt() const;  // 0 for 1.5, 12abc and what doesn't fit
    std::int64_t AsLong() const;
    float AsFloat() const;
    double AsDouble() const;
    bool AsBool() const;            // any text but "" and "false" is true
    std::string_view View() const;  // AsText without a copy; holds as long as the tree

    // Change an object or an array. None becomes one by them; other values stay as they are.
    Json& Set(std::string_view key, Json value);  // a member that is there keeps its place
    Json& Add(Json value);
    bool Remove(std::string_view key);
    bool Remove(int index);

    std::string Write() const;          // as the game server wants it: {"id":"5", "open":"True"}
    std::string WriteCompact() const;   // {"id":5,"open":true}
    std::string WriteIndented() const;  // to be read by people, with a line for each entry

    // The compact form of stage files and caches. Reading it gives none, and logs why, when it is damaged.
    std::string ToBinary() const;
    static Json FromBinary(std::string_view bytes);

private:
    friend class JsonReader;
    friend class JsonWriter;
    enum class EKind : std::uint32_t { TEXT, ARRAY, OBJECT };
    struct Block {  // the storage that handles share
        std::uint32_t uses;
        EKind kind;
    };
    struct TextBlock;
    struct Node;

    Json(Block* block, std::uint32_t start, std::uint32_t length, bool bare);
    static Json Plain(std::string_view text, bool bare);
    static Json NewNode(EKind kind);
    Node* Entries() const;
    bool MayHold(const Json& value) const;
    bool Contains(const Block* block) const;
    static void Free(Block* block);

    Block* _block = nullptr;
    std::uint32_t _start = 0;  // a plain value's place in the text of its block
    std::uint32_t _length : 31 = 0;
    std::uint32_t _bare : 1 = 0;  // a number or flag, written without quotes

public:
    Json(const Json& other) : _block(other._block), _start(other._start), _length(other._length), _bare(other._bare) {
        if (_block) ++_block->uses;
    }
    Json(Json&& other) noexcept
        : _block(other._block), _start(other._start), _length(other._length), _bare(other._bare) {
        other._block = nullptr;
    }
    Json& operator=(Json other) noexcept {
        std::swap(_block, other._block);
        _start = other._start;
        _length = other._length;
        _bare = other._bare;
        return *this;
    }
    ~Json() {
        if (_block && --_block->uses == 0) Free(_block);
    }
};

struct Json::Member {
    std::string_view key;
    Json value;
};

// Keeps its tree alive, and reaches what is added during the loop.
template <class Element> class Json::Range {
public:
    class Iterator {
    public:
        Iterator(const Json& tree) : _tree(tree) {}
        Element operator*() const {
            if constexpr (std::is_same_v<Element, Member>) return {_tree.KeyAt(_index), _tree[_index]};
            else return _tree[_index];
        }
        Iterator& operator++() {
            ++_index;
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return _index >= _tree.Count(); }

    private:
        const Json& _tree;
        int _index = 0;
    };

    explicit Range(Json tree) : _tree(std::move(tree)) {}
    Iterator begin() const { return _tree; }
    std::default_sentinel_t end() const { return {}; }

private:
    Json _tree;
};

inline Json::Range<Json::Member> Json::Members() const { return Range<Member>(IsObject() ? *this : Json()); }
inline Json::Range<Json> Json::Items() const { return Range<Json>(IsArray() ? *this : Json()); }
