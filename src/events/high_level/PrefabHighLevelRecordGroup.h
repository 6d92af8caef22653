#pragma once

#include <array>
#include <memory>
#include <vector>

#include "ui/QORVerticalTableViewCell.h"

class PrefabHighLevelRecordCell;
namespace ServerDatas {
struct SeasonRank;
}

// A line of earlier seasons.
class PrefabHighLevelRecordGroup : public QORVerticalTableViewCell {
public:
    static constexpr int RECORDS = 3;

    void Reset(const std::vector<std::shared_ptr<ServerDatas::SeasonRank>>& seasonRank);  // at most so many
    void Describe(Fields& field) override;

private:
    Ref<PrefabHighLevelRecordCell> m_sampleCell;
    std::array<Ref<PrefabHighLevelRecordCell>, RECORDS> prefabCell;  // made when they are first needed
};
