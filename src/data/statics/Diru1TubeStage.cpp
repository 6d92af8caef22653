/*
 * Registers the table "diru1_tube_stage" with the TableReader during static initialisation.
 */
#include "data/statics/Diru1TubeStage.h"

#include "data/statics/TableReader.h"

static const bool readsDiru1TubeStage = TableReader::Add("diru1_tube_stage", &StaticTables::diru1_tube_stage);
