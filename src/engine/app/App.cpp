#include "engine/app/App.h"

#include "engine/app/Devices.h"
#include "engine/app/Display.h"
#include "engine/app/Frame.h"
#include "engine/app/FramePacer.h"
#include "engine/app/Options.h"
#include "engine/app/Report.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/base/FolderLock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/content/Assets.h"
#include "engine/content/Bundle.h"
#include "engine/content/Loading.h"
#include "engine/content/Scenes.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/GraphicsContext.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/input/InputScript.h"
#include "engine/object/Time.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/Sound.h"

#include <SDL_filesystem.h>
#include <SDL_hints.h>
#include <SDL_stdinc.h>
#include <SDL_timer.h>
#include <SDL_video.h>

#include <chrono>
#include <malloc.h>

namespace engine {

namespace {

double Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Pictures in a second while another window has the focus, and the game waits.
constexpr int unwatchedRate = 20;

// Runs without a window draw nothing. Every tenth frame still works out what it would draw, so that the report can tell the
// number of draw calls.
constexpr int framesPerCount = 10;

void CountDrawing() {
    const double start = Now();
    Drawing::Gather();
    Report::LeaveOut(1000 * (Now() - start));
}

/// Returns whether the mixer has this group, and logs the names of all groups if not.
bool HasMixerGroup(std::string_view name) {
    std::string names;
    for (const MixerGroup* group : Assets::LoadAll<MixerGroup>()) {
        if (group->Name() == name) return true;
        names += ToText(" ", group->Name());
    }
    LogError("There is no mixer group ", name, ", only:", names);
    return false;
}

/// One run of the game, from its options to its exit code.
class GameRun {
public:
    GameRun(const App::Game& game, const Options& options) : game(game), options(options) {}
    ~GameRun() { Close(); }

    /// Prepares everything and loads the first scene. Returns an exit code if the program must end at once.
    std::optional<int> Open();
    void Play();
    int Finish();

private:
    void ChooseFolders();
    void SeedChance() const;
    void OpenWindow();
    void Close();

    bool IsOver() const { return Application::QuitRequested() || (options.frames && Time::frameCount >= options.frames); }
    bool PlayInTime();
    void HurryLoading();
    void Step(void (*draw)(), float seconds = Time::step);
    bool IsPictureWanted(std::int64_t frame) const;
    void Shoot();

    const App::Game& game;
    const Options& options;
    InputScript script;
    FramePacer pacer;
    FolderLock dataLock;
    std::unique_ptr<GraphicsContext> context;
    bool hasFailed = false;
};

void GameRun::ChooseFolders() {
    // Runs that nobody plays leave the player's files alone, unless `--data` names a folder.
    if (!options.data.empty()) SetDataFolder(options.data);
    else if (!options.IsRepeatable()) SetDataFolder(PersistentFolder(game.folder));
    // Lock the folder, because two games at once would write over each other's saves.
    const bool isOfThisRun = options.data.empty() && options.IsRepeatable();
    if (!isOfThisRun && !dataLock.Take(DataFolder())) Application::Fail(game.title + " is already running.");

    char* here = SDL_GetBasePath();
    if (here) SetContentFolder(JoinPath(here, "content"));
    SDL_free(here);
}

void GameRun::SeedChance() const {
    const auto today = std::uint64_t(std::chrono::system_clock::now().time_since_epoch().count());
    const std::uint64_t seed = options.seed.value_or(options.IsRepeatable() ? 1 : today);
    Random::Play().Seed(seed);
    Random::Looks().Seed(seed);
}

void GameRun::OpenWindow() {
    const Display::Size size = Display::PictureFor({options.width, options.height});
    Screen::width = size.width;
    Screen::height = size.height;
    Display::SetNotch(options.notch);
    const bool isHidden = options.isHeadless;
    if (isHidden && options.screenshot.empty()) return;
    if (isHidden) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");    // otherwise Ctrl+C becomes an event, which nobody polls here
    context = GraphicsContext::Open({game.title, options.width, options.height, isHidden, options.isFullScreen});
    if (!context) return Application::Fail("It needs a display and a graphics driver with OpenGL ES 3.0. A newer driver may help.");
    if (isHidden) return;
    if (const std::optional<std::string> icon = ReadFile(JoinPath(ContentFolder(), game.icon)))
        context->SetIcon(Picture::Decode(*icon, game.icon));
    Display::LimitWindow();
    if (!options.IsRepeatable()) Display::FollowWindow();
    if (options.isFullScreen) Display::Set({Screen::width, Screen::height}, WindowMode::BORDERLESS);
    // Without a display, SDL takes its "offscreen" driver by itself. The log says so, to explain why there is no window.
    const char* driver = SDL_GetCurrentVideoDriver();
    const char* wanted = SDL_getenv("SDL_VIDEODRIVER");
    if (driver && driver == std::string_view("offscreen") && (!wanted || !*wanted))
        LogInfo("There is no display, so the game runs without a window");
}

std::optional<int> GameRun::Open() {
    Report::Begin();
    Application::SetHeadless(options.isHeadless);
    Loading::SetSpread(!options.IsRepeatable());
    ChooseFolders();
    if (Application::QuitRequested()) return Application::ExitCode();
    SeedChance();
    if (!options.input.empty()) {
        const std::optional<std::string> text = ReadFile(options.input);
        if (!text) LogError("There is no input script ", options.input);
        if (!text || !script.Read(*text, options.input)) return 2;
    }

    OpenWindow();
    if (Application::QuitRequested()) return Application::ExitCode();
    if (!options.isHeadless) {
        Devices::Open();
        Devices::SetKeyboardPad(options.isKeyboardPad);
        if (options.record.empty()) Sound::Open();
    }
    if (!options.record.empty()) {
        if (!options.hear.empty() && !HasMixerGroup(options.hear)) return 2;
        if (!Sound::Record(options.record)) return 2;
        Sound::HearOnly(options.hear);
    }
    if (!options.scene.empty()) App::OpenAllBundles();
    if (game.start) game.start();
    if (Application::QuitRequested()) return Application::ExitCode();
    if (options.scene.empty()) {
        Scenes::Load(game.firstScene, Scenes::Alone);
        return std::nullopt;
    }
    return Scenes::Load(options.scene, Scenes::Alone) ? std::nullopt : std::optional(2);
}

void GameRun::Play() {
    while (!IsOver()) {
        if (options.isHeadless) Step(nullptr);
        else if (!PlayInTime()) SDL_Delay(Frame::HasFocus() ? 1 : 10);
    }
}

// Runs the game's frames that are due and shows a picture. Returns false if it is too early for the next picture.
bool GameRun::PlayInTime() {
    Devices::Poll(!options.input.empty());
    const bool isExact = options.IsRepeatable() || !options.screenshot.empty();
    pacer.SetRate(isExact ? 0 : Frame::HasFocus() ? Display::Rate() : unwatchedRate);
    const std::optional<int> steps = pacer.StepsUntil(Now());
    if (!steps) return false;
    const std::vector<Scene*> scenes = Scene::All();
    void (*const draw)() = pacer.IsBetween() ? Drawing::Keep : Drawing::Draw;
    const int unseen = *steps - (pacer.IsBetween() ? 2 : 1);
    for (int i = 1; i <= *steps && !IsOver(); ++i) {
        Step(i > unseen ? draw : nullptr);
        if (Scene::All() == scenes) continue;
        // A scene was loaded. The game does not make up for the time that this took.
        pacer.Forget();
        break;
    }
    if (pacer.IsBetween()) Drawing::DrawBetween(pacer.Part());
    if (*steps > 0) Devices::Rumble();
    HurryLoading();
    return true;
}

// Uses the time until the next picture for loading, in frames in which no time passes.
void GameRun::HurryLoading() {
    const std::vector<Scene*> scenes = Scene::All();
    for (const double end = Now() + 0.01; Loading::IsHurried() && Now() < end && !IsOver();) {
        Devices::Poll();        // otherwise a tap during the load might reach the game after it, and skip the hints
        Step(nullptr, 0);
    }
    if (Scene::All() != scenes) pacer.Forget();
}

void GameRun::Step(void (*draw)(), float seconds) {
    const bool isWanted = IsPictureWanted(Time::frameCount + 1);
    script.Play(Report::Text("state"));
    const bool isCounted = !context && !options.report.empty() && Time::frameCount % framesPerCount == 0;
    const double start = Now();
    Frame::Step(isWanted ? Drawing::Draw : isCounted ? CountDrawing : draw, seconds);
    Report::NoteFrame(1000 * (Now() - start));
    if (isWanted && options.every) Shoot();
}

// Whether the frame is drawn for a screenshot. Without `--frames`, the last frame is not known in advance, and `Finish` draws it.
bool GameRun::IsPictureWanted(std::int64_t frame) const {
    if (options.screenshot.empty()) return false;
    return options.every ? frame % options.every == 0 : frame == options.frames;
}

// Saves a screenshot. With `--every`, the frame's number is added to the file name: "run-000120.png".
void GameRun::Shoot() {
    std::string file = options.screenshot;
    if (options.every) {
        const std::string_view ending = PathExtension(file);
        const std::size_t length = file.size() - (ending.empty() ? 0 : ending.size() + 1);
        file.insert(length, Format("-{0:D6}", Time::frameCount));
    }
    const Picture picture = Drawing::Screenshot();
    if (picture.IsEmpty()) LogError("Nothing was drawn for the screenshot ", file);
    if (picture.IsEmpty() || !WriteFileWhole(file, picture.ToPng())) hasFailed = true;
}

int GameRun::Finish() {
    const bool isComplete = Time::frameCount >= options.frames;
    if (!options.screenshot.empty() && !options.every) {
        if (Time::frameCount != options.frames) Drawing::Draw();
        Shoot();
    }
    if (!options.report.empty() && !Report::Write(options.report)) hasFailed = true;
    return isComplete && !hasFailed ? Application::ExitCode() : 1;
}

void GameRun::Close() {
    Frame::Quit();
    Application::RunQuitCallbacks();
    Frame::Reset();
    Sound::Close();
    if (!options.isHeadless) Devices::Close();
}

} // namespace

void App::OpenAllBundles() {
    const std::string top = JoinPath(ContentFolder(), "AssetBundles");
    for (const std::string& package : ListFolder(top)) {
        if (!package.ends_with('/')) continue;
        const std::string folder = JoinPath(top, package);
        for (const std::string& bundle : ListFolder(folder)) Bundle::Open(JoinPath(folder, bundle));
    }
}

int App::Run(int argc, char** argv, const Game& game) {
    // Large pieces of memory go back to the system as soon as they are free, and do not fragment the rest.
    mallopt(M_MMAP_THRESHOLD, 128 * 1024);
    mallopt(M_TRIM_THRESHOLD, 128 * 1024);
    Display::SetShapes(game.shapes);
    Options options;
    if (const std::optional<int> exitCode = options.Read(argc, argv, game.options)) return *exitCode;
    GameRun run(game, options);
    if (const std::optional<int> exitCode = run.Open()) return *exitCode;
    run.Play();
    return run.Finish();
}

} // namespace engine
