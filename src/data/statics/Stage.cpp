/*
 * Enters the stage table with the table reader, tells which rows are open to this client, and
 * turns the search of StaticStageController into plain answers about the end of the road.
 */
#include "data/statics/Stage.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/StaticStageController.h"
#include "data/statics/TableReader.h"

static const bool readsStage = TableReader::Add("stage", &StaticTables::stage);

void ServerStatics::Stage::Describe(Fields& field) {
    FIELDS(field, number, id, ui_mode, turn, not_allowed_item, support_block, data, tutorial_data, start_date, deploy,
           market, min_version, max_version, inc_country, dec_country);
}

bool ServerStatics::Stage::CheckEnabled() const {
    return RowFilter::IsForDeploy(deploy) && RowFilter::HasBegun(start_date) && RowFilter::IsForClient(*this);
}

// An empty date passes, as it means that the stage is already open.
const char* ServerStatics::Stage::Nonsense() const {
    return ExtensionMethod::IsNullOrEmpty(start_date) || RowTime::IsDate(start_date) ? nullptr : "start_date";
}

int ServerStatics::Stage::GetLastStage() { return StaticStageController::FindLastStage().value_or(1); }

// With 120 as the last stage, a player at 120 still has it to play and gets false; at 121 it is
// true.
bool ServerStatics::Stage::IsLastStage() {
    const auto last = StaticStageController::FindLastStage();
    return last && ServerModel::Instance().currentStage() > *last;
}
