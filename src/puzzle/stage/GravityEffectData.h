#pragma once

#include <vector>

#include "engine/values/Fields.h"

// Arrows that show how blocks flow on this stage. They start at some cells, follow the gravity, and jump where it
// can't lead them.
class GravityEffectData {
public:
    struct Jump {
        int from = 0;
        std::vector<int> to;

        void Describe(Fields& field) {
            field("a", from);
            field("b", to);
        }
    };

    bool HasEffectData() const { return !_startingIndice.empty(); }
    const std::vector<int>& StartingIndice() const { return _startingIndice; }
    const std::vector<Jump>& AtoBIndice() const { return _aToBIndice; }  // each cell once

    void AddStartingIndex(int cell);
    void AddAtoBIndex(int from, int to);

    void Describe(Fields& field) {
        field("starting_indice", _startingIndice, Fields::UNLESS_EMPTY);
        field("a_to_b_indice", _aToBIndice, Fields::UNLESS_EMPTY);
    }
    void DecodeFromCustomData(const Json& json);
    void EncodeToCustomData(Json& json) const;

private:
    std::vector<int> _startingIndice;
    std::vector<Jump> _aToBIndice;
};
