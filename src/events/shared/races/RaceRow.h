#pragma once

#include <string>
#include <vector>

#include "engine/Math.h"
#include "events/shared/races/RankClimb.h"
#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
namespace EventHelper {
class EventBase;
}
namespace ServerDatas {
struct GroupMember;
}

// A player in the ranking of a race: a row of its list, or one of the leaders above it. Its template begins like
// Prefabs/UI/Event/RankRow or RankLeader, and may leave out pictures. A race with a look of its own adds that in Reset.
class RaceRow : public QORVerticalTableViewCell {
public:
    virtual void Reset(int rank, const ServerDatas::GroupMember* member, bool isMine);  // null: nobody has this place
    void ChangeMyName();  // the player may show another one
    void DisableAll(bool show);
    Vector3 GetEffectPosition() const;  // of the points

    bool IsMine = false;

    // From what the player had when they last looked to what they have now
    void SetPrevData(int prevRank, int prevPoint);
    Routine Co_ChangePoint(int prevPoint, int targetPoint);
    void OnClimb(RankClimb::EMoment moment, int rank = 0);           // it glows on its way, and sparkles where it lands
    virtual Routine Co_ChangeRank(int prevRank, int rank);           // after that
    virtual bool CountsPlaceDown() const { return medals.empty(); }  // else a medal comes when the list stands still
    virtual bool CountsInPlace() const { return false; }  // its points count up also when it stays where it is

    void Describe(Fields& field) override;

protected:
    struct Count {
        float height = 12;  // of a jump
        int jumps = 6;
        float seconds = 1;
    };
    virtual const EventHelper::EventBase& Race() const = 0;
    virtual Count PointCount(int /*gain*/) const { return {}; }
    virtual std::string PointText() const { return "{0}"; }
    virtual void ChangeRank(int rank);

    Ref<GameObject> OBJ_base;                                              // the whole row
    Ref<Image> IMG_base, IMG_base_mine, IMG_frame_normal, IMG_frame_mine;  // of the others, and of the player
    Ref<Image> IMG_profile;
    Ref<Label> TXT_rank, TXT_userName, TXT_score, TXT_unit;  // the last one says what the points are
    std::vector<Color> m_Color;                              // of the texts in the player's own row, and in the others

private:
    void Glow(float alpha, double seconds);

    std::vector<Ref<GameObject>> medals;  // in place of the first numbers
    Ref<Image> IMG_glow;
    Ref<GameObject> OBJ_Particle;
};
