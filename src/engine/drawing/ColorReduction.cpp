#include "engine/drawing/ColorReduction.h"

#include <algorithm>
#include <limits>

namespace {

constexpr int BITS = 5;  // of each colour part, by which pixels count as alike

size_t CellOf(uint32_t pixel) {
    constexpr uint32_t MASK = (1 << BITS) - 1;
    const auto part = [&](int shift) { return pixel >> (shift + 8 - BITS) & MASK; };
    return part(0) | part(8) << BITS | part(16) << 2 * BITS;
}

// The pixels that are almost alike, or the sum of several such groups.
struct Group {
    size_t cell = 0;
    std::array<uint64_t, 3> sum{};  // red, green and blue
    uint64_t count = 0;

    void Add(const Group& other) {
        for (size_t i = 0; i < sum.size(); ++i) sum[i] += other.sum[i];
        count += other.count;
    }
    int Part(size_t i) const { return int((sum[i] + count / 2) / count); }
    uint32_t Color() const { return uint32_t(Part(0) | Part(1) << 8 | Part(2) << 16); }
};

std::vector<Group> GroupsOf(std::span<const uint32_t> pixels) {
    std::vector<Group> all(1 << 3 * BITS);
    for (const uint32_t pixel : pixels) {
        Group& group = all[CellOf(pixel)];
        for (size_t i = 0; i < 3; ++i) group.sum[i] += pixel >> 8 * i & 0xff;
        ++group.count;
    }
    for (size_t i = 0; i < all.size(); ++i) all[i].cell = i;
    std::erase_if(all, [](const Group& group) { return !group.count; });
    return all;
}

// Groups that share a colour until they are divided.
struct Box {
    std::span<Group> groups;
    size_t widest = 0;  // the colour part in which they differ most
    double weight = 0;  // how much is won by dividing them

    explicit Box(std::span<Group> own) : groups(own) {
        uint64_t count = 0;
        int range = 0;
        for (const Group& group : groups) count += group.count;
        for (size_t i = 0; i < 3; ++i) {
            const auto [low, high] = std::ranges::minmax(groups, {}, [i](const Group& group) { return group.Part(i); });
            const int spread = high.Part(i) - low.Part(i);
            if (spread > range) range = spread, widest = i;
        }
        weight = double(range) * range * double(count);
    }

    // Leaves the lower half of the pixels here and gives the others.
    Box Divide() {
        std::ranges::sort(groups, {}, [this](const Group& group) { return group.Part(widest); });
        uint64_t all = 0, lower = groups.front().count;
        for (const Group& group : groups) all += group.count;
        size_t middle = 1;
        while (middle + 1 < groups.size() && lower + groups[middle].count / 2 < all / 2)
            lower += groups[middle++].count;
        const Box upper(groups.subspan(middle));
        *this = Box(groups.first(middle));
        return upper;
    }
};

int Distance(const Group& group, uint32_t color) {
    int distance = 0;
    for (size_t i = 0; i < 3; ++i) {
        const int difference = group.Part(i) - int(color >> 8 * i & 0xff);
        distance += difference * difference;
    }
    return distance;
}

}  // namespace

ColorReduction::ColorReduction(std::span<const uint32_t> given) {
    if (given.empty()) return;
    std::vector<Group> groups = GroupsOf(given);
    std::vector<Box> boxes{Box(groups)};
    while (boxes.size() < MOST) {
        const auto heaviest = std::ranges::max_element(boxes, {}, &Box::weight);
        if (heaviest->weight <= 0) break;
        boxes.push_back(heaviest->Divide());
    }
    for (size_t i = 0; i < boxes.size(); ++i) {
        Group mean;
        for (const Group& group : boxes[i].groups) mean.Add(group);
        colors[i] = mean.Color();
    }

    std::vector<uint8_t> nearest(1 << 3 * BITS);
    for (const Group& group : groups) {
        int best = std::numeric_limits<int>::max();
        for (size_t i = 0; i < boxes.size(); ++i)
            if (const int distance = Distance(group, colors[i]); distance < best)
                best = distance, nearest[group.cell] = uint8_t(i);
    }
    pixels.reserve(given.size());
    for (const uint32_t pixel : given) pixels.push_back(nearest[CellOf(pixel)]);
}
