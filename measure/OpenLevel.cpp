/*
 * Brings the game to a loaded or a running level by stepping frames itself. OpenLevel builds on
 * LoadLevel, and this on OpenContent, which first closes what was open, so that one level can
 * follow another. What the level needs to know, such as wishes and skills, is put into shared
 * state before the scene loads.
 */
#include "OpenLevel.h"

#include "core/update/FrameOrder.h"
#include "engine/app/App.h"
#include "engine/app/Frame.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/base/Static.h"
#include "engine/base/Text.h"
#include "engine/content/Assets.h"
#include "engine/content/Loading.h"
#include "engine/content/Scenes.h"
#include "engine/draw/Screen.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "skills/pilot/SkillTrial.h"

#include <filesystem>

using namespace engine;
using namespace Vask;

void OpenContent() {
    CloseLevel();
    // The link leads to the running program, so the content is found beside it, whatever the
    // working directory is.
    SetContentFolder(std::filesystem::read_symlink("/proc/self/exe").replace_filename("content").string());
    App::OpenAllBundles();
}

void LoadLevel(std::string_view path, LevelWishes wishes, std::string_view skills) {
    OpenContent();
    const Asset* level = Assets::Load<LevelData>(path);
    if (!level) throw std::runtime_error(ToText("There is no level ", path));
    Application::SetHeadless(true);
    Loading::SetSpread(false);
    Random::Play().Seed(1);
    Screen::width = 1280;
    Screen::height = 720;
    SetFrameOrder();
    // Overwrites the caller's value, so callers can leave `level` empty.
    wishes.level = level->guid;
    LevelLoadingHelper::wishes = wishes;
    SkillTrial::current->Read(skills);
    Scenes::Load("GameScene_Phone", Scenes::Alone);
    // Gives up after 3,600 frames, so that a level that never gets ready ends in an error and not
    // in an endless loop.
    for (int patience = 60 * 60; patience > 0; --patience) {
        if (Ref game = GameController::Instance(); game && game->isInitialized) return;
        Frame::Step();
    }
    throw std::runtime_error(ToText(path, " does not load"));
}

void OpenLevel(std::string_view path, LevelWishes wishes, std::string_view skills) {
    LoadLevel(path, wishes, skills);
    for (int patience = 60 * 60; patience > 0; --patience) {
        // Needs no check for a missing controller, because LoadLevel returns only once there is
        // one.
        if (GameController::Instance()->levelExecutionManager->GetCurrentBlockIndex() == 1) return;
        Frame::Step();
    }
    throw std::runtime_error(ToText(path, " does not begin"));
}

void CloseLevel() {
    Frame::Reset();
    ResetStatics();
}
