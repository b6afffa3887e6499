#include "core/FrameOrder.h"
#include "engine/app/App.h"

int main(int argc, char** argv) {
    return engine::App::Run(argc, argv, {.title = "Vask", .folder = "vask", .firstScene = "StartupScene", .start = &Vask::SetFrameOrder});
}
