#include "data/statics/TableReader.h"

#include <string>

static OrderedMap<std::string, TableReader::Read>& Readers() {
    static OrderedMap<std::string, TableReader::Read> readers;
    return readers;
}

const TableReader::Read* TableReader::Find(std::string_view name) { return Readers().Find(name); }
void TableReader::Enter(std::string_view name, Read read) { Readers().Set(name, std::move(read)); }
