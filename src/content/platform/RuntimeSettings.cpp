/*
 * Ties this build to Android through one shared platform object, and passes the engine's quit
 * callback on as an event that the rest of the game can listen to.
 */
#include "content/platform/RuntimeSettings.h"

#include "engine/base/Application.h"
#include "engine/base/Static.h"

namespace Vask {

namespace {

class AndroidPlatform final : public IPlatform {
public:
    std::string ID() const override { return "Android"; }
    std::string Name() const override { return "Android"; }
    void SetUserManagerBackendData(BackendData& data) const override {
        data["android.playservices.enable"] = std::string("1");
    }
};

} // namespace

const IPlatform& RuntimeSettings::Platform() {
    static const AndroidPlatform platform;
    return platform;
}

namespace {

struct QuitEvent {
    QuitEvent() {
        // The callback holds this object's address, which is why copying is deleted: a copy's
        // event would never be raised.
        engine::Application::AddQuitCallback([this] { event(); });
    }
    QuitEvent(const QuitEvent&) = delete;

    engine::Event<> event;
};

} // namespace

engine::Event<>& RuntimeUtil::Quitting() {
    static engine::Static<QuitEvent> quitting;
    return quitting->event;
}

} // namespace Vask
