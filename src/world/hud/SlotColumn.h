#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"

// A banner or a bookmark, as its column sees it.
class SlotEntry : public QORBehaviour {
public:
    virtual int GetOrder() const = 0;  // smaller is higher

protected:
    friend class SlotColumn;
    static constexpr int ORDER_WITHOUT_ROW = 999;

    static Ref<GameObject> Create(const std::string& templatePath);  // null without a template

    virtual bool IsOnTheRight() const = 0;
    virtual bool Refresh() = 0;                   // false when it has nothing more to show
    virtual void OnPlaced(int /*slotNumber*/) {}  // from 1, on its side
};

// Keeps entries in order in the slots of a left and a right side, and refreshes them once a second. Those that find no
// slot wait, switched off, until one before them has gone.
class SlotColumn : public QORBehaviour {
public:
    void Play();  // refreshes now, and from then on
    void Stop() { StopRoutine(UPDATE_KEY); }

protected:
    void OnEnable() override;

    void Add(SlotEntry& entry);
    void Remove(SlotEntry& entry);
    virtual void Arrange();

    // The first one for which the test holds, or null.
    template <class Entry, class Test> Ref<Entry> FindEntry(Test holds) const {
        for (const auto& entry : _entries)
            if (const auto found = Cast<Entry>(entry); found && holds(*found)) return found;
        return nullptr;
    }

    std::vector<Ref<SlotEntry>> _entries;
    std::vector<Ref<Transform>> _leftSlots, _rightSlots;

private:
    static constexpr const char* UPDATE_KEY = "Co_Update";

    Routine Co_Update();
};
