/*
 * Fills a table with the ids of the present world's missions, narrowed by a search text. The
 * search arrives as a message and rebuilds _dataList; the table is then refreshed and gets the
 * texts of its cells through ResetCell. Only ids are kept: NameOfMission looks the names up again
 * for the search and for the cells.
 */
#include "tools/mapeditor/MissionEditorScrollView.h"

#include "core/GameConfig.h"
#include "data/statics/Statics.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"

COMPONENT(MissionEditorScrollView);
COMPONENT(MissionEditorScrollViewCell);

// Event missions have no name of their own.
static std::string NameOfMission(const std::string& id) {
    if (GameConfig::IsEventWorld()) return ProjectExtensions::Locale(id);
    const auto row = Statics::Instance().mission.Get(id);
    // An id without a row stands in for its own name, so the cell still shows something.
    return row ? ProjectExtensions::Locale(row->name) : id;
}

void MissionEditorScrollView::Start() {
    QORVerticalTableView::Start();
    MessageBroker::Subscribe<MissionSearcher>(*this,
                                              [this](const MissionSearcher& search) { UpdateDataList(search.Text); });
    UpdateDataList("");
}

void MissionEditorScrollView::UpdateDataList(const std::string& searchText) {
    const std::string_view world = NameOf(GameConfig::GetWorldInfo());
    // Both sides of the comparison are put in upper case, so "ab" finds "AB".
    const std::string sought = Text::ToUpper(searchText);
    _dataList.clear();
    // Generic, because event missions and missions come from two different tables; a row needs a
    // world_id in both.
    const auto collect = [&](const auto& missions) {
        for (const auto& [id, row] : missions)
            if (row->world_id == world &&
                (Text::Contains(Text::ToUpper(id), sought) || Text::Contains(Text::ToUpper(NameOfMission(id)), sought)))
                _dataList.push_back(id);
    };
    if (GameConfig::IsEventWorld()) collect(Statics::Instance().event_mission);
    else collect(Statics::Instance().mission);
    SetTotalCellCount(int(_dataList.size()));
    Refresh();
    // The new list can be shorter than the old one, so the view goes back to the first cell.
    LocateCell(0, ERangeAnchor::FRONT);
}

void MissionEditorScrollView::ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) {
    // With 3 cells per line, major 2 and minor 1 give entry 1 + 2 * 3 = 7. Beyond the list at()
    // throws, so the total cell count has to match _dataList.
    Cast<MissionEditorScrollViewCell>(cell)->SetText(_dataList.at(size_t(minorIndex + majorIndex * _cellCountPerLine)));
}

void MissionEditorScrollViewCell::Describe(Fields& field) {
    QORVerticalTableViewCell::Describe(field);
    FIELDS(field, _textId, _textName);
}

void MissionEditorScrollViewCell::SetText(const std::string& missionId) {
    _textId->SetText(missionId);
    _textName->SetText(NameOfMission(missionId));
}
