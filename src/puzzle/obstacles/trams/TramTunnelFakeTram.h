#pragma once

#include "core/QORBehaviour.h"
#include "puzzle/obstacles/trams/ETramType.h"

class SpriteRenderer;

// The end of a car as it is seen in the arch of a tunnel that opens towards the player. It stands in for the real car,
// which is hidden there or turns, and is moved along by it.
class TramTunnelFakeTram : public QORBehaviour {
public:
    static constexpr float FAKE_TRAM_Z_POS = 1;  // just behind its tunnel

    void SetFakeTramSprite(int cell, int cellBefore, int direction);  // chooses its kind, by its tunnel
    EFakeTramType FakeTramType() const { return _fakeType; }

    // Takes the look of a car, and its first place. An initial one stands in the arch already.
    void SetReadyForFakeTram(ETramType role, int spriteType, bool isInitial);
    void MoveFakeTram(float distance);
    void SetTemporaryFakeTram(ETramType role, int spriteType, float step);  // drives off by itself

    void Hide() { gameObject->SetActive(false); }
    void Clear();

    void Describe(Fields& field) override;

private:
    static constexpr float TEMPORARY_DISTANCE = 30;
    static constexpr float TEMPORARY_STEP_GAIN = 10;  // units a frame, per second

    void Show(const char* picture, float y, float spriteY);
    Routine Co_TemporaryMove(float step);

    Ref<SpriteRenderer> _fakeTramSprite;
    EFakeTramType _fakeType = EFakeTramType::NONE;
};
