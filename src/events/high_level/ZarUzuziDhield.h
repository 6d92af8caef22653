#pragma once

#include "core/QORBehaviour.h"

class Animator;

// A shield of ice over one cell. Its block neither moves nor matches until a hit has broken it.
class ZarUzuziDhield : public QORBehaviour {
public:
    int Index() const { return _index; }  // -1 in the pool

    void Init(int cell);  // it grows
    void Remove();        // it bursts, frees its cell and goes back to its pool
    void Clear();

    void Describe(Fields& field) override;

private:
    static constexpr float SECONDS_TO_GROW = 0.9f, SECONDS_TO_FREE = 0.3f, SECONDS_TO_VANISH = 0.8f;

    Routine Co_Init();
    Routine Co_Remove();
    void SlideOrCheckMatchAt(int cell);
    void Play(const char* state);
    void HoldCell(bool holds);

    Ref<Animator> _animator;
    int _index = -1;
    bool _holdsCell = false;  // it has been hit, and its pieces still lie on the cell
};
