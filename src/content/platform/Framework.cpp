#include "content/platform/Framework.h"

#include "content/DLCUtil.h"
#include "content/platform/LambdaReceiver.h"
#include "content/platform/NativeLibrary.h"
#include "content/platform/NativeMessageHandler.h"
#include "core/types/EngineTypes.h"
#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

FIELDS(FrameworkObject, engine::Component)

namespace {

NativeFunction<void(const char*, const char*)> setFolders("Platform_setFolders");
NativeFunction<void()> initFramework("Platform_initFramework");
NativeFunction<void()> updateFramework("Platform_updateFramework");
NativeFunction<char*()> getSystemLocale("Platform_getSystemLocale");

engine::Static<Ref<engine::SceneObject>> gameObject;

} // namespace

void Framework::Init() {
    if (GetGameObject()) return;
    setFolders(DLCUtil::StreamingAssetsPath().c_str(), engine::DataFolder().c_str());
    initFramework();
    NativeMessageHandler::Initialize();
    LambdaReceiver::Instance().Initialize();
    engine::SceneObject* object = engine::SceneObject::Make("norviutil::Framework");
    object->Add<FrameworkObject>();
    engine::KeepAcrossScenes(object);
    gameObject = object;
}

engine::SceneObject* Framework::GetGameObject() { return (*gameObject).Get(); }

void FrameworkObject::Tick() {
    updateFramework();
    NativeMessageHandler::ProcessMessages();
}

Locale Platform::GetSystemLocale() { return Locale(TakeText(getSystemLocale())); }

} // namespace Vask
