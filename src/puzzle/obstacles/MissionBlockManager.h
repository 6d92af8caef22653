#pragma once

#include <vector>

#include "puzzle/obstacles/ObstacleController.h"

class BlenderController;
class Block;
class BushBunnyController;
class CheeseBallController;
class JellyBlockController;
class PaintBucketController;
class PigeonBlock;
class PigeonBlockController;
class PopcornController;
class RCBlockController;
class ToasterController;
class TramController;

// The controllers of what acts as a group on the board: trams, jelly, pigeons and their like. A stage has those whose
// rules ask for it (ObstacleController.h). They come before its blocks, which enter themselves.
class MissionBlockManager : public Object {
public:
    static MissionBlockManager& it();

    void Init();
    void Clear();

    // What the board waits for.
    bool CheckStable() const;         // nothing moves across it
    bool IsStableAt(int cell) const;  // nothing is on its way to the cell

    // Work that begins when the board has come to rest: jelly spreads by one cell, paint buckets close, pigeons follow
    // their bosses. The board is judged anew afterwards.
    bool HasRemainStableJobs() const;
    Routine Co_DoRemainStableJobs();

    // The bunnies under the bushes, and the bosses of the pigeons.
    bool HasBunnyAt(int cell) const;
    void AttackBush(int cell);  // its bunny comes out
    void OnBossPigeonRemoved(PigeonBlock& boss);

    // Bees that fly an attack.
    void AddActiveHoneyBeeBlock(Ref<Block> bee) { _activeHoneyBees.push_back(bee); }
    void RemoveActiveHoneyBeeBlock(const Ref<Block>& bee) { std::erase(_activeHoneyBees, bee); }
    bool HasActiveHoneyBeeBlock() const { return !_activeHoneyBees.empty(); }

    // None on a stage without it.
    template <class T> T* Find() const {
        for (const Owned<ObstacleController>& controller : _controllers)
            if (T* found = dynamic_cast<T*>(controller.get())) return found;
        return nullptr;
    }
    ::BlenderController* BlenderController() const;
    ::BushBunnyController* BushBunnyController() const;
    ::CheeseBallController* CheeseBallController() const;
    ::JellyBlockController* JellyBlockController() const;
    ::PigeonBlockController* PigeonBlockController() const;
    ::RCBlockController* RCBlockController() const;
    ::ToasterController* ToasterController() const;
    ::TramController* TramController() const;

    // Made when they are first asked for: popcorn and buckets also come out of other things.
    ::PopcornController& PopcornController();
    ::PaintBucketController& PaintBucketController();

private:
    void Begin(Owned<ObstacleController> controller);
    template <class T> T& FindOrBegin();

    std::vector<Owned<ObstacleController>> _controllers;
    std::vector<Ref<Block>> _activeHoneyBees;
};
