#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// How much of this season's jukebox the player has bought.
struct Jukebox {
    std::string season, last_recv_date, end_date;
    std::string seqs;  // the parts, "1,2,3"; 4 stands for putting them together

    bool IsInstallable() const { return HasAllParts() && !isInstalled(); }
    bool isInstalled() const { return HasAllParts() && Has('4'); }

    void Describe(Fields& field);

private:
    bool Has(char part) const { return seqs.find(part) != std::string::npos; }
    bool HasAllParts() const { return Has('1') && Has('2') && Has('3'); }
};

}  // namespace ServerDatas
