/*
 * Reckons the points of a race's townsfolk afresh from the clock and from hashes of fixed texts.
 * Talent ranks the neighbours, the rank sets how many batches they bake, and the batches finished
 * by now are added up. Changing a hashed text, BATCHES or `count` would change the points in
 * rounds that are already running.
 */
#include "localserver/Rivals.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/files/Crypto.h"
#include "engine/values/Text.h"

namespace Local {

static constexpr int BATCHES[Rivals::IN_A_GROUP] = {14, 13, 12, 11, 10, 9, 8, 7, 7, 6, 6, 5, 5, 4, 4, 3, 3, 2, 1};

// A number from 0 to 1 that is always the same for the same text.
static double DrawnFrom(const std::string& text) {
    std::uint32_t bits = 0;
    // The cast keeps a negative char from filling the higher bits with ones.
    for (const char byte : Crypto::Sha256(text).substr(0, 4)) bits = bits << 8 | std::uint8_t(byte);
    return bits / double(UINT32_MAX);
}

std::vector<Rivals::Rival> Rivals::At(DateTime now, const Round& round, std::int64_t group, double worth, int count) {
    const std::string race = Text::Format("{0}:{1}:{2}:", round.event, round.number, group);
    const auto talent = [&](int neighbour) { return DrawnFrom(race + std::to_string(neighbour)); };
    std::vector<int> byTalent(count);
    std::iota(byTalent.begin(), byTalent.end(), 1);
    std::ranges::sort(byTalent, std::greater(), talent);

    std::vector<Rival> rivals;
    for (int place = 0; place < count; ++place) {
        Rival& rival = rivals.emplace_back(byTalent[place]);
        // Stretches the list over other group sizes: of 24, places 0 and 1 both get 14 batches,
        // and place 23 takes index 23 * 19 / 24 = 18, the last.
        const int batches = BATCHES[place * IN_A_GROUP / count];
        for (int batch = 1; batch <= batches; ++batch) {
            const std::string lot = race + Text::Format("{0}:{1}", rival.userId, batch);
            // The round is cut into equal slices with one batch in each: the third of 10, drawn at
            // 0.5, is done after 0.25 of the round. The times thus rise with the batch, and the
            // first one still to come can end the loop.
            const double share = (batch - DrawnFrom(lot)) / batches;
            const DateTime done = round.begins.AddSeconds((round.ends - round.begins).TotalSeconds() * share);
            if (done > now) break;
            // Between 0.75 and 1.25 of `worth`, so 150 to 250 for 200. The added ":w" gives a draw
            // apart from that of the time.
            rival.points += std::llround(worth * (0.75 + DrawnFrom(lot + ":w") / 2));
            rival.updated = done.ToText();
        }
    }
    return rivals;
}

}  // namespace Local
