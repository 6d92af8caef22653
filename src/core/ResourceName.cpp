/*
 * Turns stage numbers into table ids and back.
 */
#include "core/ResourceName.h"

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/records/Ranking.h"
#include "engine/values/Text.h"
#include "stage/InGameStarter.h"

std::string ResourceName::GetStageID(int number) { return STAGE_PREFIX + Text::From(number); }

int ResourceName::GetReverseStageID(std::string_view id) {
    // The id plays no part here: level 7 gives 100007 whatever the text says.
    if (InGameStarter::IsHighLevel())
        return GameConfig::STAGE_ID_DELTA_HIGH_LEVEL_RANKING + ServerDatas::Ranking::GetMyLevel();
    // The prefix counts wherever it stands in the text.
    return Text::Contains(id, STAGE_PREFIX) ? ExtensionMethod::IntValue(Text::Replace(id, STAGE_PREFIX, "")) : 0;
}
