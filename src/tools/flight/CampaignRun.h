#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"

#include <optional>
#include <string>

namespace Vask {

class LevelScreenManager;
class MainMenuController;
class Popup_PauseMenu;
class SkillScreenManager;

/// Plays a whole campaign as a new player does: with one finger through the menus, from the first start to the credits,
/// while the TestPilot flies. Friends join with pads as soon as the menu lets them. Coins are spent as soon as they buy
/// something, and a lost level is flown again. Without a window it quits the program at the end, with exit
/// code 0 if it has seen the credits.
class CampaignRun : public Component {
public:
    CampaignFaction side = CampaignFaction::ALLIES;
    GameDifficulty difficulty = GameDifficulty::NORMAL;
    std::string aircraft;                   // what the leader flies as soon as it is won; empty: no change
    int players = 1;

    void OnCreate() override;
    void OnFirstTick() override;
    void Tick() override;

private:
    void WatchLevel();
    void LookAround();
    void ServeMenu(MainMenuController& hub);
    void ChooseDifficulty(const MainMenuController& hub);
    void ServeGameMenu(MainMenuController& hub);
    void TakeOff(LevelScreenManager& map);
    void ServeEndOfLevel(Popup_PauseMenu& menu);
    /// Buys a skill, or turns to the next pilot. Returns false when nothing is left to buy.
    bool Learn(SkillScreenManager& screen);
    void Tap(const SceneObject& widget);
    void TapMiddle();
    void Put(Vec2 pixel);
    static void End(bool hasSeenCredits);

    int framesDown = 0;                     // for which the finger has been on the screen
    std::int64_t nextLook = 0;              // the frame in which it next looks at the screen, to decide what to tap
    std::int64_t levelBegan = 0;            // the frame; between two levels, the frame in which the last one ended
    std::string level;                      // name of the last one that was flown
    int triesOfLevel = 0;
    double healthLostBefore = 0, bossSecondsBefore = 0, fullSecondsBefore = 0;     // the report's values when the level began
    int levelOnMap = 0, nextOnMap = 0;      // the last and the next level, counted from 0 through all chapters; below 0: prologue
    int levelsWon = 0, defeats = 0;
    int pilotsServed = 0;                   // how many pilots have had their turn since the skill screen was opened
    bool isInLevel = false;
    bool hasSeenCredits = false;
};

} // namespace Vask
