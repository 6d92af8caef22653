/*
 * Registers the table "ranking_stage" with the TableReader during static initialisation.
 */
#include "data/statics/RankingStage.h"

#include "data/statics/TableReader.h"

static const bool readsRankingStage = TableReader::Add("ranking_stage", &StaticTables::ranking_stage);
