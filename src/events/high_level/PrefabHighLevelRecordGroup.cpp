#include "events/high_level/PrefabHighLevelRecordGroup.h"

#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/high_level/PrefabHighLevelRecordCell.h"

COMPONENT(PrefabHighLevelRecordGroup);

void PrefabHighLevelRecordGroup::Describe(Fields& field) { FIELDS(field, m_sampleCell); }

void PrefabHighLevelRecordGroup::Reset(const std::vector<std::shared_ptr<ServerDatas::SeasonRank>>& seasonRank) {
    static constexpr float STEP = 140;
    for (size_t i = 0; i < prefabCell.size(); ++i) {
        auto& cell = prefabCell[i];
        if (i >= seasonRank.size()) {
            if (cell) cell->gameObject->SetActive(false);
            continue;
        }
        if (!cell)
            cell = GameObject::Clone(*m_sampleCell->gameObject, transform)->GetComponent<PrefabHighLevelRecordCell>();
        cell->gameObject->SetActive(true);
        cell->GetComponent<RectTransform>()->SetAnchoredPosition({STEP * (float(i) - 1), 0});
        cell->SetInfo(*seasonRank[i]);
    }
}
