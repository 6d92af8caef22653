#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Collider.h"
#include "world/TileIndexer.h"

class Animator;
class IsoTransform;
class WorldGrid;

// The tram that crosses the second world again and again, on one of two tracks. Nobody can walk on the cells under it
// and ahead of it, and it waits while it touches the player's character.
class TramObject : public QORBehaviour, public IContacts {
public:
    void Init(WorldGrid* grid) { _grid = grid; }
    void MoveAuto();  // starts a run; the next one follows by itself

    void HideTram();  // also frees its cells
    void ShowTram() { gameObject->SetActive(true); }
    void Pause();
    void Resume();

    void OnContactEnter(Collider& other) override;
    void OnContactExit(Collider& other) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void OnEnable() override { Resume(); }
    void Update() override;
    void OnDisable() override { Pause(); }

private:
    struct Track {
        TileIndexer start, end;
    };
    static constexpr Track DESCENDING{{48, 104}, {48, -10}}, ASCENDING{{51, -10}, {51, 109}};
    static constexpr double RUN_SECONDS = 30;
    static constexpr int VANISHING_ROW = 95;

    struct Rows {  // counted from the tram's cell
        int first, last;
    };
    static constexpr Rows OWN_ROWS{-3, 4}, ROWS_ABOVE{5, 7}, ROWS_BELOW{-6, -4};
    static constexpr int FIRST_COLUMN = -1, LAST_COLUMN = 2;

    TileIndexer Cell() const;
    void Mark(Rows rows, bool isWalkable);

    Ref<IsoTransform> _isoTransform;
    Tween forceMoveTween;
    bool _isPaused = false;
    int getCount = 0;  // of the player's colliders that touch it
    Ref<Transform> child_base;
    Ref<Animator> animator;
    WorldGrid* _grid = nullptr;
    bool isAscending = false;
    bool isAnimating = false;     // it has begun to vanish
    std::vector<Vector2> _cells;  // keeps its memory from frame to frame
};
