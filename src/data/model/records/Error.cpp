/*
 * Lists the four optional parts by which an error is read.
 */
#include "data/model/records/Error.h"

#include "engine/values/Fields.h"

void ServerDatas::Error::Describe(Fields& field) { FIELDS(field, code, msg, data, api); }
