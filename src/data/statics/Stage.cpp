#include "data/statics/Stage.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/StaticStageController.h"
#include "data/statics/TableReader.h"

static const bool readsStage = TableReader::Add("stage", &StaticTables::stage);

void ServerStatics::Stage::Describe(Fields& field) {
    field("number", number);
    field("id", id);
    field("ui_mode", ui_mode);
    field("turn", turn);
    field("not_allowed_item", not_allowed_item);
    field("support_block", support_block);
    field("data", data);
    field("tutorial_data", tutorial_data);
    field("start_date", start_date);
    field("deploy", deploy);
    field("market", market);
    field("min_version", min_version);
    field("max_version", max_version);
    field("inc_country", inc_country);
    field("dec_country", dec_country);
}

bool ServerStatics::Stage::CheckEnabled() const {
    return RowFilter::IsForDeploy(deploy) && RowFilter::HasBegun(start_date) && RowFilter::IsForClient(*this);
}

const char* ServerStatics::Stage::Nonsense() const {
    return ExtensionMethod::IsNullOrEmpty(start_date) || RowTime::IsDate(start_date) ? nullptr : "start_date";
}

int ServerStatics::Stage::GetLastStage() { return StaticStageController::FindLastStage().value_or(1); }

bool ServerStatics::Stage::IsLastStage() {
    const auto last = StaticStageController::FindLastStage();
    return last && ServerModel::Instance().currentStage() > *last;
}
