#include "content/DLCUtil.h"
#include "content/EssentialContent.h"
#include "core/ScreenShapes.h"
#include "core/update/FrameOrder.h"
#include "engine/app/App.h"
#include "engine/app/Options.h"
#include "engine/base/Application.h"
#include "engine/draw/Screen.h"
#include "frontend/options/ResolutionInfo.h"
#include "tools/flight/TestFlight.h"

// Returns whether the window has its default size and mode. If the command line has changed them, the game does not restore the
// window settings that the player has saved.
static bool HasUsualWindow() {
    const engine::Options usual;
    return engine::Screen::width == usual.width && engine::Screen::height == usual.height && engine::Display::Mode() == engine::WindowMode::WINDOWED;
}

static void Start() {
    if (const std::string file = Vask::FindDamagedEssential(); !file.empty())
        return engine::Application::Fail("A file is missing or damaged. Please install the game again.\n" + file);
    Vask::DLCStoreMapping::LeaveOutMissing();
    if (HasUsualWindow()) Vask::ResolutionInfo::RestoreKept();
    Vask::SetFrameOrder();
    Vask::TestFlight::Prepare();
}

int main(int argc, char** argv) {
    return engine::App::Run(argc, argv, {.title = "Vask",
                                         .folder = "vask",
                                         .firstScene = "StartupScene",
                                         .start = &Start,
                                         .options = Vask::TestFlight::Options(),
                                         .shapes = Vask::screenShapes,
                                         .icon = "Icon.png"});
}
