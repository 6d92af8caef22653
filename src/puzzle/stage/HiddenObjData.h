#pragma once

#include <string_view>
#include <vector>

#include "engine/values/Fields.h"
#include "puzzle/obstacles/hidden/HiddenObjInfo.h"

// What lies hidden below the board of a stage: objects in their places, and others that find a place by themselves.
class HiddenObjData {
public:
    static constexpr int DEFAULT_ROW_SIZE = 2, DEFAULT_COL_SIZE = 1;  // width and height without a given size

    struct Size {
        int x = 0, y = 0;  // width and height, in cells

        void Describe(Fields& field) { FIELDS(field, x, y); }
    };

    struct Kind {      // all objects of one type
        int type = 0;  // EHiddenObjectType
        std::vector<HiddenObjInfo> predefined;

        // Those that find a place: how many, how large each is, and where none may lie.
        int count = 0;
        std::vector<Size> sizes;
        std::vector<int> unableToPut;

        void Describe(Fields& field) {
            FIELDS(field, type);
            field("predefineData", predefined, Fields::UNLESS_EMPTY);
            field("auto_setting_unable_to_put", unableToPut, Fields::UNLESS_EMPTY);
            field("auto_setting_size_data", sizes, Fields::UNLESS_EMPTY);
            field("auto_setting_count", count);
        }
        void EncodeToCustomData(Json& json) const {
            if (count < 1) json.Remove("auto_setting_count");
        }
    };

    std::vector<Kind> kinds;  // each type once

    bool HasHiddenObject() const { return !kinds.empty(); }
    bool HasAutoData() const;          // some find a place by themselves
    const Kind* Find(int type) const;  // null when there is none
    Kind& Of(int type);                // a new one when there is none

    void AddPredefinedObj(const HiddenObjInfo& object);
    void AddIndexUnableToPut(int type, int cell);
    void AddIndiceUnableToPut(int type, std::string_view cells);  // "3,4,5" in place of those before
    void AddAutoObjectSize(int type, int x, int y, int count);
    void ClearType(int type);  // only what is in its place stays

    void Merge();  // joins the kinds that a file names twice, and sorts misplaced objects into theirs
};
