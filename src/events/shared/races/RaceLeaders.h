#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"
#include "engine/motion/Ease.h"
#include "engine/objects/Transform.h"
#include "events/shared/races/GroupRanking.h"

class RaceRow;

// The leaders of a race, above the list of the others. When the player has climbed among them since they last looked,
// they slide in from below; from their old place they slide away first. Its template has a place for each, and another
// one below it:
//
//   RT_upper_base:
//     RaceLeaders  m_highRanker=Leader  posArr=[Place1 Place2 Place3]  hideposArr=[Below1 Below2 Below3]
class RaceLeaders : public QORBehaviour {
public:
    void Init(const EventHelper::GroupRanking& group, EventHelper::Standing before);
    bool HasClimbed() const { return _hasClimbed; }  // the player, to a place among them
    Routine Co_ShowChange();                         // their way to it
    Ref<RaceRow> MyRow() const;                      // null when the player isn't among them

    void Describe(Fields& field) override;

private:
    using Places = std::vector<Ref<Transform>>;

    Ref<RaceRow> CreateRow();
    static Vector3 PlaceIn(const Places& places, int rank) { return places.at(size_t(rank - 1))->LocalPosition(); }
    static Routine Co_Slide(Ref<RaceRow> row, Vector3 goal, EEase ease);

    Ref<RaceRow> m_highRanker;  // the template
    Places posArr, hideposArr;  // where they stand, and from where they come
    std::vector<Ref<RaceRow>> highRankers;
    Ref<RaceRow> tempCell;  // the player at their old place
    EventHelper::Standing _before, _now;
    bool _hasClimbed = false;
};
