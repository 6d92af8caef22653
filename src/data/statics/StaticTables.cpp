#include "data/statics/StaticTables.h"

// Here, so that the eighty maps are made in one place and not wherever a table is read.
StaticTables::StaticTables() = default;
StaticTables::~StaticTables() = default;
