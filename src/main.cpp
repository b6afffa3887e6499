#include "core/update/FrameOrder.h"
#include "engine/app/App.h"
#include "tools/flight/TestFlight.h"

static void Start() {
    Vask::SetFrameOrder();
    Vask::TestFlight::Prepare();
}

int main(int argc, char** argv) {
    return engine::App::Run(argc, argv, {.title = "Vask",
                                         .folder = "vask",
                                         .firstScene = "StartupScene",
                                         .start = &Start,
                                         .options = Vask::TestFlight::Options()});
}
