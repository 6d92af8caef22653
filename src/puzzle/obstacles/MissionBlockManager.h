#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Routine.h"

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

// The controllers of what acts as a group on the board: trams, jelly, pigeons and their like. A stage has those that it
// needs. They come before its blocks, which enter themselves.
class MissionBlockManager : public Object {
public:
    static MissionBlockManager& it();
    MissionBlockManager();
    ~MissionBlockManager() override;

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

    // None on a stage without them.
    ::BlenderController* BlenderController() const { return _blenders.get(); }
    ::BushBunnyController* BushBunnyController() const { return _bunnies.get(); }
    ::CheeseBallController* CheeseBallController() const { return _cheeseBalls.get(); }
    ::JellyBlockController* JellyBlockController() const { return _jelly.get(); }
    ::PigeonBlockController* PigeonBlockController() const { return _pigeons.get(); }
    ::RCBlockController* RCBlockController() const { return _remoteControls.get(); }
    ::ToasterController* ToasterController() const { return _toasters.get(); }
    ::TramController* TramController() const { return _trams.get(); }

    // Made when they are first asked for: popcorn and buckets also come out of other things.
    ::PopcornController& PopcornController();
    ::PaintBucketController& PaintBucketController();

private:
    std::unique_ptr<::BushBunnyController> _bunnies;
    std::unique_ptr<::PigeonBlockController> _pigeons;
    std::unique_ptr<::JellyBlockController> _jelly;
    std::unique_ptr<::TramController> _trams;
    std::unique_ptr<::CheeseBallController> _cheeseBalls;
    std::unique_ptr<::ToasterController> _toasters;
    std::unique_ptr<::PopcornController> _popcorn;
    std::unique_ptr<::BlenderController> _blenders;
    std::unique_ptr<::RCBlockController> _remoteControls;
    std::unique_ptr<::PaintBucketController> _paintBuckets;
    std::vector<Ref<Block>> _activeHoneyBees;
};
