#pragma once

#include <vector>

#include "puzzle/stage/HiddenObjData.h"

// Decides where the hidden objects of a stage lie: first those that the stage has placed, then the others, anywhere
// under free ice. Large ones that find no room shrink to half their width and height.
class HiddenObjectInitiator {
public:
    static std::vector<HiddenObjInfo> InitHiddenObjects(const HiddenObjData& data);

private:
    using Size = HiddenObjData::Size;
    static constexpr int AUTO_SETTING_MAX_TRY_COUNT = 100;

    // Places the objects of one type.
    HiddenObjectInitiator(const HiddenObjData::Kind& kind, const std::vector<HiddenObjInfo>& existing);
    std::vector<HiddenObjInfo> AddObjectsByAuto();
    bool CheckSizeDatas();
    void StartOver();
    bool PutNext();
    bool CanPutAt(const HiddenObjInfo& object) const;
    bool SizeDownData();
    void ReturnRejected();

    int _type;
    size_t _count;
    std::vector<int> _freeCells;
    std::vector<Size> _sizes;  // a copy, so that a restart begins with the stage's own

    // The present try.
    std::vector<int> _candidates;  // free cells that have not been drawn for the next object
    std::vector<int> _rejected;    // free cells that were drawn and didn't fit
    std::vector<Size> _pending;
    std::vector<HiddenObjInfo> _placed;
    int _failures = 0;
};
