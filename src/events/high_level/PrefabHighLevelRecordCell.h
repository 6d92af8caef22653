#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class Image;
class Label;
namespace ServerDatas {
struct SeasonRank;
}

// The player's place in one earlier season.
class PrefabHighLevelRecordCell : public QORBehaviour {
public:
    void SetInfo(const ServerDatas::SeasonRank& info);
    void Describe(Fields& field) override;

private:
    Ref<Image> IMG_base_none, IMG_base_high, IMG_base_low;  // without a place, among the very best, and below them
    Ref<Label> TXT_season, TXT_rank;
    std::vector<Ref<GameObject>> _medals;  // for the first places
};
