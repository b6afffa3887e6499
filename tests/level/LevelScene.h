#pragma once

#include "database/events/EventData_Stage.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "support/game/BattleTest.h"
#include "support/game/PlainPlanes.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/HealthHandler.h"

/// A BattleTest whose timeline is written in C++ rather than YAML, so that a test can add event classes of its own. The players
/// only take off if the timeline has an event for that. Enemies are the unarmed planes of PlainPlanes.h.
class LevelScene : public BattleTest {
protected:
    LevelScene() { OpenContent(); }

    using Blocks = std::vector<Vask::LevelBlockData>;

    // ---- elements of the timeline
    template<class Record>
    static Vask::LevelBlockElement Event(Record record, float delay = 0) {
        Vask::LevelBlockElement element;
        element.delay = delay;
        element.event = std::make_shared<Vask::EventDataContainer>();
        element.event->eventData = std::make_shared<Record>(std::move(record));
        return element;
    }
    /// A row of plain planes.
    static Vask::LevelBlockElement Planes(int count, float delay = 0) {
        Vask::LevelBlockElement element;
        element.delay = delay;
        element.spawnUnit = MakeSpawn({std::string(std::size_t(count), 'x')});
        return element;
    }

    static Vask::LevelBlockData Block(std::vector<Vask::LevelBlockElement> elements,
                                      std::vector<Vask::LevelBlockData::LevelBlockCondition> conditions = {}) {
        Vask::LevelBlockData block;
        block.elements = std::move(elements);
        block.conditions = std::move(conditions);
        return block;
    }

    // ---- playing
    /// Loads a level with these blocks, up to the moment before the first element.
    void Load(Blocks blocks, BattlePlan plan = {}) {
        plan.takeOff = false;
        plan.record = "{initialPlayerAltitudeEnum: HIGH, " + plan.record + "}";
        plan.prepare = [&, more = plan.prepare] {
            MakePlanePlain();
            Vask::GlobalController::Instance()->levelDataToLoad->blocks = std::move(blocks);
            if (more) more();
        };
        Open(std::move(plan));
        game = Game();
        timeline = game->levelExecutionManager.Get();
    }
    /// Steps until the timeline has started. In GameState::GAMEPLAY, its first element has run by then.
    void Begin() { StepUntil([&] { return timeline->hasStarted; }); }
    std::size_t EnemyCount() const { return Enemies().size(); }

    Vask::GameController* game = nullptr;
    Vask::LevelExecutionManager* timeline = nullptr;
};
