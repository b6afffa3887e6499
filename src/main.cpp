#include "content/DLCUtil.h"
#include "content/EssentialContent.h"
#include "core/ScreenShapes.h"
#include "core/update/FrameOrder.h"
#include "engine/app/App.h"
#include "engine/base/Application.h"
#include "tools/flight/TestFlight.h"

static void Start() {
    if (const std::string file = Vask::FindDamagedEssential(); !file.empty())
        return engine::Application::Fail("A file is missing or damaged. Please install the game again.\n" + file);
    Vask::DLCStoreMapping::LeaveOutMissing();
    Vask::SetFrameOrder();
    Vask::TestFlight::Prepare();
}

int main(int argc, char** argv) {
    return engine::App::Run(argc, argv, {.title = "Vask",
                                         .folder = "vask",
                                         .firstScene = "StartupScene",
                                         .start = &Start,
                                         .options = Vask::TestFlight::Options(),
                                         .shapes = Vask::screenShapes});
}
