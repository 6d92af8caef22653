#pragma once

#include <functional>
#include <vector>

#include "core/QORBehaviour.h"
#include "core/listeners/ObserverManager.h"

class ZarUzuziDhield;

// Lets a wave of shields fall whenever one of its turns has come: an icy gust blows over the board, and the shields
// grow behind it, from the upper right corner on.
class ZarUzuziDhieldCreator : public QORBehaviour, public IHashReceiver {
public:
    using OnShieldAdded = std::function<void(Ref<ZarUzuziDhield> shield)>;

    void Init(std::vector<int> activeTurns, std::vector<int> shieldCounts, OnShieldAdded onShieldAdded);
    void Clear();

    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;
    void Process();                     // the next wave
    int GetCurrentShieldCount() const;  // of that wave

private:
    static constexpr const char* GUST_PATH = "Prefabs/Effects/InGame/MissionObjects/ZarUzuziDhieldObject/IceGust";
    static constexpr float SECONDS_OF_GUST = 1, SECONDS_BETWEEN_SHIELDS = 0.02f;
    static constexpr int COUNT_WITHOUT_DATA = 5;

    Routine Co_Process();
    void ShowGust();
    void CreateShieldAt(int cell);

    std::vector<int> _activeTurns;  // that are still to come
    std::vector<int> _shieldCountByTurn;
    OnShieldAdded _onShieldAdded;
    int _activeCount = 0;  // waves that have fallen
    Ref<GameObject> _gust;
};
