#pragma once

#include <vector>

// The rails of one tram line.
class TramRailInfo {
public:
    static constexpr int END_POINT_VALUE = 999;  // comes after the last rail: the step into the destination tunnel

    void Init(std::vector<int> way) { _way = std::move(way); }
    const std::vector<int>& Way() const { return _way; }  // in the direction of travel

    // Each gives -1 for none.
    int PositionOf(int cell) const;
    int CellAt(int position) const { return size_t(position) < _way.size() ? _way[size_t(position)] : -1; }
    int GetNext(int cell) const;
    int GetHeadIndex() const { return CellAt(0); }
    int GetTailIndex() const { return CellAt(int(_way.size()) - 1); }
    bool HasIndex(int cell) const { return PositionOf(cell) >= 0; }

private:
    std::vector<int> _way;
};

// All rails of the stage. Where two lines cross, the one that comes first in the stage answers for the cell.
class TramRailController {
public:
    void Init();

    const std::vector<TramRailInfo>& Rails() const { return _rails; }  // by id: the place of the line in the stage
    const TramRailInfo* GetTramRailInfo(int cell) const;

    // Each gives -1 for a cell without rails.
    int GetTramRailInfoId(int cell) const;
    int GetNextIndex(int cell) const;  // a place outside the board leads to the cell beside it
    int GetRailHeadIndex(int cell) const;
    int GetRailTailIndex(int cell) const;

private:
    std::vector<TramRailInfo> _rails;
};
