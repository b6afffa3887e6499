#pragma once

#include "core/types/CoreTypes.h"
#include "database/Database.h"
#include "support/SceneTest.h"
#include "support/game/Authored.h"

#include <source_location>

namespace Vask {
class Aircraft;
class FormationManager;
class GameController;
class LevelData;
class PlayerAircraft;
class Wingman;
struct SpawnUnitData;
}

/// How a battle begins.
struct BattlePlan {
    std::string level = {};             // the name of a real level; empty for an empty sky over the open sea
    Vask::CampaignFaction side = Vask::CampaignFaction::ALLIES;         // of the empty sky
    Vask::GameDifficulty difficulty = Vask::GameDifficulty::NORMAL;
    int players = 1;
    /// Computer pilots who take off with the players, in the order of the campaign. Ignored if a real level plays its own events.
    int wingmen = 0;
    /// YAML as in a level's record, in place of its own timeline: a list of blocks, or of the elements of a single block.
    std::string timeline = {};
    std::string record = {};            // YAML for the other fields of the level's record
    /// If false, nobody flies until the timeline sends them, and Open returns before its first element.
    bool takeOff = true;
    bool isTablet = false;
    /// Called when records and profile are loaded, before anything is made of them: change records or learn skills here.
    std::function<void()> prepare = {};
    /// Called each time that the level loads, after `record` and `timeline` have been applied, to change the level further.
    std::function<void(Vask::LevelData& level)> changeLevel = {};
};

/// The game itself with its built content, stepped by hand without window or sound. An error in the log fails the test
/// unless it is expected; so does a wait that does not end.
///
///     Open({.wingmen = 3, .timeline = "- EventData_CamShake: {shakeStrength: STRONG}"});
///     Aircraft* dart = SpawnTarget("Dart", {0, 3});
///     HoldFire();
///     StepUntil([&] { return dart->IsDead; });
class BattleTest : public SceneTest {
protected:
    using Caller = std::source_location;

    void TearDown() override;

    // ---- beginning and ending
    /// Starts a battle and returns in the state GAMEPLAY; the plan's timeline begins with the next frame. A second call, as for
    /// the rows of a table, starts the whole game anew with an empty data folder.
    void Open(BattlePlan plan = {});
    /// Opens an empty sky in the state GAMEPLAY, without players, at the altitude where nothing is scaled. Its battle area is
    /// 16 units high.
    void OpenWithoutPlayers(std::function<void()> prepare = {});
    /// Opens the built content alone, for tests that read names of content with ReadAuthored before they open a battle.
    static void OpenContent();
    /// Leave goes to the main menu, and BeginAgain starts the same plan again, from there or from the battle. Both go through
    /// the loading screen, as players do.
    void Leave();
    void BeginAgain();
    /// Steps through the loading screen that is open, into its level.
    void EnterLevel();

    // ---- time. A wait that takes longer than `patience`, in seconds of the game, fails the test.
    void StepSeconds(float seconds);
    /// Steps until the condition holds, and returns the seconds that it took.
    float StepUntil(const std::function<bool()>& condition, float patience = 30, Caller caller = Caller::current());
    float StepUntil(Vask::GameState state, float patience = 30, Caller caller = Caller::current());
    /// Steps until all blocks are played and no event runs.
    float FinishTimeline(float patience = 60, Caller caller = Caller::current());

    // ---- who is there
    Vask::GameController* Game() const;
    Vask::GameState State() const;
    Vask::PlayerAircraft* PlayerPlane(int index = 0) const;
    /// Returns the aircraft of this pilot, whether a player or the computer flies it, and whether it is in the air or not.
    Vask::Wingman* PlaneOf(Vask::WINGMAN_NAME pilot) const;
    std::vector<Vask::Aircraft*> Enemies() const;
    /// Finds a record by its name. Changes to it last until the next Open; ReadAuthored makes them from YAML.
    template<class T>
    static T& Record(std::string_view name) {
        for (T* record : Vask::Database::FindItems<T>())
            if (record && record->DBItemName == name) return *record;
        throw std::runtime_error(engine::ToText("there is no record ", name));
    }

    // ---- content of the test's own, where the game's has nothing that shows the case
    /// Adds flight paths to EnemyPaths: "Hook: [[-0.6, 0.3], [0, 0], [0.6, 0.3]]". StraightUp and StraightDown are there already.
    static void AddWays(std::string_view ways);
    /// Adds a template to the base game's resources, such as "Projectiles/Mine". It names assets by their whole paths.
    static void AddTemplate(std::string_view resourcePath, std::string_view yaml);

    // ---- enemies and events. Places are units from the middle of the picture, which is some 20 by 11 at the middle altitude.
    /// Spawns an enemy at the players' altitude that stays where it is. `fields` is YAML for more of its SpawnUnitData.
    Vask::Aircraft* Spawn(std::string_view record, engine::Vec2 place, std::string_view fields = {});
    /// Does the same as Spawn, but the enemy holds its fire.
    Vask::Aircraft* SpawnTarget(std::string_view record, engine::Vec2 place, std::string_view fields = {});
    /// Spawns a formation from the fields of a SpawnUnitData; unless they say otherwise, one enemy at the players' altitude on
    /// the path Dive.
    Vask::FormationManager* SpawnFormation(std::string_view fields);
    /// Starts an event now, beside the timeline: "EventData_CamShake: {shakeStrength: STRONG}". An event for which a level
    /// prepares aircraft, effects or sounds belongs into the plan's timeline.
    void RunEvent(std::string_view event);
    /// Destroys the aircraft even while it cannot be hurt.
    void Kill(Vask::Aircraft* aircraft);
    void KillEnemies();

    // ---- fingers
    /// Holds a finger on the screen where it steers the player to this place.
    void Steer(engine::Vec2 place);
    void StopSteering();
    void HoldFire(bool isHeld = true);
    /// Taps the middle of the active object of this name, in a canvas. Takes two frames.
    void Tap(std::string_view objectName);
    void Tap(const engine::SceneObject& object);

    /// An error with this text has to be in the log, once or more often, before the test ends or opens another battle or menu.
    void ExpectError(std::string text) { expectedErrors.push_back(std::move(text)); }

    /// Starts the program anew, with its content and an empty data folder; no scene is open.
    void StartAnew(bool isTablet);

private:
    void Close();
    void PrepareLevel(Vask::LevelData& level) const;
    void WaitForBattle();
    Vask::FormationManager* Launch(std::shared_ptr<Vask::SpawnUnitData> spawn);
    std::shared_ptr<Vask::SpawnUnitData> ReadSpawn(std::string_view fields) const;

    std::optional<BattlePlan> opened;
    std::vector<std::string> expectedErrors;
    bool isSteering = false;
    bool hasStarted = false;
};
