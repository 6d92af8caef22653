#pragma once

#include <initializer_list>
#include <map>
#include <vector>

// Asks the combos of a stage whether they removed certain blocks:
//
//   InGameComboFinderData finder;
//   finder.Add({EBlockType::SPECIAL_MATCH_4_V, 1, EBlockType::SPECIAL_MATCH_LT, 2});
//   InGameDataManager::it().FindComboCount(finder);
class InGameComboFinderData {
public:
    using Combo = std::map<int, int>;  // how many blocks of each type it removed

    // What a combo must have. Of a type that is added twice, it needs both counts together.
    void Add(int inType, int inCount) { _findingTypes[inType] += inCount; }
    void Add(const std::vector<int>& inTypes);      // one of each
    void Add(std::initializer_list<int> inParams);  // type, count, type, count ...

    bool SetFindStrict = false;                    // exactly so many, not at least
    bool SetDivideTacoVerticalHorizontal = false;  // a stripe of the other direction doesn't count
    bool SetIncludingSpecialTaco = true;           // tacos count as the stripes that they replace

    bool Has(const Combo& inComboData) const;             // false when nothing is wanted
    int IndexOf(const std::vector<Combo>& inData) const;  // of the first that has it all; -1 for none
    int GetComboCount(const std::vector<Combo>& inData) const;

    static int GetCount(const Combo& inData, int inType);
    static int GetTotalCount(const Combo& inData);

private:
    int Counted(const Combo& combo, int wanted) const;

    std::map<int, int> _findingTypes;  // how many of each type are wanted
};
