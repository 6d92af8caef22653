/*
 * Keeps links in a list in the order of adding and, past eight, also in hash buckets chained
 * through sameBucket. Append and Unlink keep both in step. The links belong to the caller and are
 * never deleted here.
 */
#include "engine/values/OrderedMap.h"

#include <bit>

// Up to this many entries, comparing them one by one is quicker than an index.
static constexpr int ENTRIES_WITHOUT_INDEX = 8;

void OrderedLinks::Append(Link* link, std::size_t hash) {
    link->hash = hash;
    link->previous = _last;
    (_last ? _last->next : _first) = link;
    _last = link;
    ++_count;

    // The 9th entry makes 32 buckets, the 33rd 128. Index takes in the new link as well, since it
    // is already in the list.
    if (_count > static_cast<int>(_buckets.size()) && _count > ENTRIES_WITHOUT_INDEX) {
        Index(std::bit_ceil(static_cast<std::size_t>(_count) * 2));
    } else if (!_buckets.empty()) {
        Link*& bucket = _buckets[Bucket(hash)];
        link->sameBucket = std::exchange(bucket, link);
    }
}

void OrderedLinks::Index(std::size_t buckets) {
    _buckets.assign(buckets, nullptr);
    // Bucket keeps the top bits of a 64-bit product: 32 buckets give a shift of 59, thus 0 to 31.
    _shift = 64 - std::countr_zero(buckets);
    for (Link* link = _first; link; link = link->next) {
        Link*& bucket = _buckets[Bucket(link->hash)];
        link->sameBucket = std::exchange(bucket, link);
    }
}

void OrderedLinks::Unlink(Link* link) {
    (link->previous ? link->previous->next : _first) = link->next;
    (link->next ? link->next->previous : _last) = link->previous;
    --_count;

    if (_buckets.empty()) return;
    Link** place = &_buckets[Bucket(link->hash)];
    while (*place != link) place = &(*place)->sameBucket;
    *place = link->sameBucket;
}

// Frees no link, so a caller that deletes them must take the first one beforehand, as Clear does.
void OrderedLinks::Forget() {
    _first = _last = nullptr;
    _count = 0;
    _buckets.clear();
}

void OrderedLinks::Swap(OrderedLinks& other) noexcept {
    std::swap(_first, other._first);
    std::swap(_last, other._last);
    std::swap(_count, other._count);
    std::swap(_shift, other._shift);
    _buckets.swap(other._buckets);
}
