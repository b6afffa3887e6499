#include "content/platform/RuntimeSettings.h"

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

} // namespace Vask
