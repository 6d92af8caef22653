#pragma once

#include <cstddef>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// How the entries of an OrderedMap hang together, whatever their types: the list that keeps their order, and
// an index once there are more than a few.
class OrderedLinks {
public:
    int Count() const { return _count; }
    bool IsEmpty() const { return _count == 0; }

protected:
    struct Link {
        Link* previous = nullptr;
        Link* next = nullptr;
        Link* sameBucket = nullptr;
        std::size_t hash = 0;
    };

    Link* FirstCandidate(std::size_t hash) const { return _buckets.empty() ? _first : _buckets[Bucket(hash)]; }
    Link* NextCandidate(const Link* link) const { return _buckets.empty() ? link->next : link->sameBucket; }
    void Append(Link* link, std::size_t hash);
    void Unlink(Link* link);
    void Forget();
    void Swap(OrderedLinks& other) noexcept;

    Link* _first = nullptr;
    Link* _last = nullptr;

private:
    std::size_t Bucket(std::size_t hash) const { return (hash * 0x9E3779B97F4A7C15u) >> _shift; }
    void Index(std::size_t buckets);

    int _count = 0;
    int _shift = 0;
    std::vector<Link*> _buckets;
};

// The map of this game. It enumerates in the order in which keys were added; a replaced value keeps its place.
//
//   OrderedMap<std::string, int> stars = {{"STAGE_1", 3}};
//   stars["STAGE_2"] = 1;
//   for (auto& [key, value] : stars) ...
//
// Entries never move: a pointer or reference to a value holds until that entry is removed. Inside a loop other
// entries may be added (the loop reaches them) and removed; for the one at hand use RemoveIf.
template <class K, class V> class OrderedMap : public OrderedLinks {
    template <class Item> class Iterator;

public:
    struct Entry {
        const K key;
        V value;
    };
    // Texts are looked up without making a std::string.
    using Key = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;
    using iterator = Iterator<Entry>;
    using const_iterator = Iterator<const Entry>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<K, V>> entries) {
        for (auto& [key, value] : entries) Set(key, value);
    }
    OrderedMap(const OrderedMap& other) : OrderedLinks() {
        for (auto& [key, value] : other) Set(key, value);
    }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        Swap(other);
        return *this;
    }
    ~OrderedMap() { Clear(); }

    // nullptr when there is none.
    V* Find(Key key) {
        Node* node = NodeOf(key, Hash(key));
        return node ? &node->entry.value : nullptr;
    }
    const V* Find(Key key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Has(Key key) const { return Find(key) != nullptr; }
    V Get(Key key, V otherwise = V()) const {
        const V* value = Find(key);
        return value ? *value : std::move(otherwise);
    }

    // Adds an empty value at the end when there is none.
    V& operator[](Key key) {
        const std::size_t hash = Hash(key);
        Node* node = NodeOf(key, hash);
        return (node ? node : NewNode(key, hash, V()))->entry.value;
    }
    V& Set(Key key, V value) {
        const std::size_t hash = Hash(key);
        Node* node = NodeOf(key, hash);
        if (!node) return NewNode(key, hash, std::move(value))->entry.value;
        return node->entry.value = std::move(value);
    }
    // False, and nothing changes, when the key is there already.
    bool Add(Key key, V value) {
        const std::size_t hash = Hash(key);
        if (NodeOf(key, hash)) return false;
        NewNode(key, hash, std::move(value));
        return true;
    }

    bool Remove(Key key) {
        Node* node = NodeOf(key, Hash(key));
        if (node) Delete(node);
        return node != nullptr;
    }
    // Removes the entries for which matches(key, value) holds, and tells how many.
    template <class Matches> int RemoveIf(Matches matches) {
        const int before = Count();
        for (Link* link = _first; link;) {
            Node* node = static_cast<Node*>(link);
            const bool remove = matches(node->entry.key, node->entry.value);
            link = link->next;
            if (remove) Delete(node);
        }
        return before - Count();
    }
    void Clear() {
        Link* link = _first;
        Forget();
        while (link) delete static_cast<Node*>(std::exchange(link, link->next));
    }

    // The entries at both ends; only for a map that has one.
    Entry& First() { return static_cast<Node*>(_first)->entry; }
    const Entry& First() const { return static_cast<Node*>(_first)->entry; }
    Entry& Last() { return static_cast<Node*>(_last)->entry; }
    const Entry& Last() const { return static_cast<Node*>(_last)->entry; }

    iterator begin() { return iterator(_first); }
    iterator end() { return iterator(nullptr); }
    const_iterator begin() const { return const_iterator(_first); }
    const_iterator end() const { return const_iterator(nullptr); }

private:
    struct Node : Link {
        Node(Key key, V&& value) : entry{K(key), std::move(value)} {}
        Entry entry;
    };

    template <class Item> class Iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = Item;
        using difference_type = std::ptrdiff_t;
        using pointer = Item*;
        using reference = Item&;

        Iterator() = default;
        explicit Iterator(Link* link) : _link(link) {}
        Item& operator*() const { return static_cast<Node*>(_link)->entry; }
        Item* operator->() const { return &**this; }
        Iterator& operator++() {
            _link = _link->next;
            return *this;
        }
        Iterator operator++(int) {
            Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator&) const = default;

    private:
        Link* _link = nullptr;
    };

    static std::size_t Hash(Key key) { return std::hash<std::remove_cvref_t<Key>>()(key); }

    Node* NodeOf(Key key, std::size_t hash) const {
        for (Link* link = FirstCandidate(hash); link; link = NextCandidate(link))
            if (link->hash == hash && static_cast<Node*>(link)->entry.key == key) return static_cast<Node*>(link);
        return nullptr;
    }
    Node* NewNode(Key key, std::size_t hash, V value) {
        Node* node = new Node(key, std::move(value));
        Append(node, hash);
        return node;
    }
    void Delete(Node* node) {
        Unlink(node);
        delete node;
    }
};
