/*
 * Reads the tiers of the tube mode and turns a tier's ratio text into two percentages on each
 * call, without storing them.
 */
#include "data/statics/tube/Diru1TubeTier.h"

#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsDiru1TubeTier = TableReader::Add("diru1_tube_tier", &StaticTables::diru1_tube_tier);

namespace ServerStatics {

void Diru1TubeTier::Describe(Fields& field) { FIELDS(field, id, tier, ratio); }

std::optional<Diru1TubeTier::Shares> Diru1TubeTier::GetShares() const {
    std::vector<std::string> parts = Text::Split(ratio, ',');
    // Makes both indexes below valid: "20" gets an empty second part, and "20,30,5" loses its
    // third.
    parts.resize(2);
    const auto up = Text::ParseFloat(parts[0]), down = Text::ParseFloat(parts[1]);
    if (!up || !down) return std::nullopt;
    return Shares{*up, *down};
}

}  // namespace ServerStatics
