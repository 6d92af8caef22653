#pragma once

#include "events/shared/races/RaceRow.h"

class Sprite;

// One of those who lead a race, above the list of the others. The crowns are in the race's bundle, like its frames.
class RaceLeader : public RaceRow {
public:
    void Describe(Fields& field) override;

protected:
    Ref<Sprite> Picture(const std::string& name) const;
    void ChangeRank(int rank) override;
    void ResetAnchor() override {}  // its place is none of a list

    Ref<Image> IMG_profile_frame;

private:
    Ref<Image> IMG_crown;
};
