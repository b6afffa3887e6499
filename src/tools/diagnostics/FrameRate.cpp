/*
 * Measures the pace of the pictures, shows it, limits it and logs it. Each component has its own
 * PictureClock and asks it once a frame; an empty answer means that there is nothing to count.
 * FPSCOUNTER turns the times into rates in a ring buffer, FixedFPS sleeps through the time that is
 * left, and FpsAnalysisTools gathers milliseconds until Analyse writes and clears them.
 */
#include "tools/diagnostics/FrameRate.h"

#include "engine/base/Files.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/Screen.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "input/menus/MenuInputHandler.h"
#include "tools/diagnostics/CustomGUIStyles.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

#include <fmt/core.h>

#include <numeric>
#include <thread>

namespace Vask {

FIELDS(FPSCOUNTER, Component, text_fps, FPSGraphTexture, updateInterval, textureheight, bufferSize, graphMax)
FIELDS(FixedFPS, Component)
FIELDS(FpsAnalysisTools, UpdateBaseMono, m_FixedFps, m_LoggingEnabled)

std::optional<float> PictureClock::Next() {
    const std::int64_t picture = engine::Drawing::PicturesShown();
    // The new number is stored in any case. Only a repeated number above 0 means that no picture
    // came; without that condition, a number that stays at 0 would stop the clock.
    if (std::exchange(lastPicture, picture) == picture && picture > 0) return {};
    const auto now = std::chrono::steady_clock::now();
    const auto before = std::exchange(last, now);
    // The first picture has none before it, so it only sets the starting time.
    return before ? std::optional(std::chrono::duration<float>(now - *before).count()) : std::nullopt;
}

// ---- the counter

FPSCOUNTER::FPSCOUNTER() = default;
// Defined here because the unique_ptr needs the complete engine::Texture to delete it, and the
// header only declares that class.
FPSCOUNTER::~FPSCOUNTER() = default;

void FPSCOUNTER::OnCreate() {
    instance = this;
    timeleft = updateInterval;
    // The zeros count in the mean until the buffer is full: after 10 pictures at a rate of 60, a
    // buffer of 100 gives 6.
    fpsBuffer.assign(std::size_t(bufferSize), 0);
    tex = std::make_unique<engine::Texture>(bufferSize, textureheight);
    FPSGraphTexture->texture = tex.get();
}

void FPSCOUNTER::ToggleShow() {
    if (*instance) (*instance)->object->SetActive(!(*instance)->object->IsActiveSelf());
}

void FPSCOUNTER::ToggleGraph() { FPSGraphTexture->SetEnabled(!FPSGraphTexture->IsEnabled()); }

void FPSCOUNTER::Tick() {
    if (const std::optional<float> seconds = clock.Next()) Count(*seconds);
}

void FPSCOUNTER::Count(float seconds) {
    // The index only grows, and the remainder picks the slot; after the increment it points to the
    // oldest value. The lower bound prevents a division by zero.
    fpsBuffer[fpsBufferIndex++ % fpsBuffer.size()] = 1 / std::max(seconds, 1e-6f);
    if (FPSGraphTexture->IsEnabled()) DrawGraph();
    // The graph is redrawn for each picture, the number only when the interval has run out.
    if ((timeleft -= seconds) > 0) return;
    timeleft = updateInterval;
    const float mean = std::accumulate(fpsBuffer.begin(), fpsBuffer.end(), 0.0f) / float(bufferSize);
    // From 60 on the text is white; below that it turns red, with green and blue at 0.5 for a mean
    // of 30.
    const float good = std::min(mean / 60, 1.0f);
    text_fps->text = fmt::format("FPS: {:.2f}", mean);
    text_fps->color = {1, good, good, 1};
}

void FPSCOUNTER::DrawGraph() {
    engine::Picture graph{bufferSize, textureheight, std::vector(std::size_t(bufferSize * textureheight), engine::Pixel{0, 0, 0, 128})};
    // Row 0 is the upper edge, where rates above graphMax stay too. With 30 rows and a maximum of
    // 75, a rate of 60 gives 29 - int(0.8 * 29) = 6.
    const auto row = [&](float rate) { return textureheight - 1 - int(std::min(rate / graphMax, 1.0f) * float(textureheight - 1)); };
    for (int x = 0; x < bufferSize; ++x) {
        // Starts at the oldest value, so the newest is at the right edge.
        const float rate = fpsBuffer[(fpsBufferIndex + std::size_t(x)) % fpsBuffer.size()];
        const auto green = std::uint8_t(255 * std::min(rate / 60, 1.0f));
        graph.At(x, row(60)) = {0, 128, 0, 128};
        graph.At(x, row(30)) = {128, 77, 0, 128};
        // Drawn last, to cover the guide lines for 60 and 30.
        graph.At(x, row(rate)) = {std::uint8_t(255 - green), green, 0, 255};
    }
    tex->WritePixels(graph);
}

void FixedFPS::LateTick() {
    const std::optional<float> taken = clock.Next();
    // Without a limit, delay is -1 and every measured time is long enough.
    if (!taken || *taken >= delay) return;
    std::this_thread::sleep_for(std::chrono::duration<float>(delay - *taken));
    // Starts the measurement again after the sleep. Otherwise the sleep would count for the next
    // picture: at a limit of 30, a sleep of 23 ms and 10 ms of work would look like a full 33 ms,
    // and that picture would hardly be held back.
    clock = {};
    clock.Next();
}

// ---- the log

void FpsAnalysisTools::OnCreate() {
    Singleton::OnCreate();
    m_StartupTime = std::time(nullptr);
    // Room for a million times up front, so that the list does not have to move while it measures.
    // Clearing it keeps the room.
    m_TimeList.reserve(1'000'000);
}

void FpsAnalysisTools::Tick() {
    // Without logging, the shortcuts on the pad are off too.
    if (!m_LoggingEnabled) return;
    if (const std::optional<float> seconds = clock.Next()) m_TimeList.push_back(*seconds * 1000);

    using enum GamePadButton;
    Ref input = MenuInputHandler::Instance();
    const MenuInputHandler::Pad pad = input ? input->m_PlayerOneDevice : nullptr;
    const auto wentDown = [&](GamePadButton button) { return MenuInputHandler::GetButtonDown(button, pad, true, true); };
    if (wentDown(kButtonPushAnalogRight)) Analyse({});
    if (wentDown(kButtonPushAnalogLeft)) {
        // The index starts at 1 and moves on before it is used, so the first press sets 35. After
        // 60 it returns to -1, which lifts the limit.
        static constexpr int locks[] = {-1, 30, 35, 45, 60};
        m_CurFpsLock = (m_CurFpsLock + 1) % std::size(locks);
        m_FixedFps->SetFpsLock(locks[m_CurFpsLock]);
        Say((m_CurFpsLock == 0 ? "No" : std::to_string(locks[m_CurFpsLock])) + " fps Lock");
    }
    // The left button must be held while the right one goes down, so holding both switches only
    // once.
    if (MenuInputHandler::GetButton(kButtonLeftShoulderUpper, pad, true) && wentDown(kButtonRightShoulderUpper)) ToggleGodMode();
}

void FpsAnalysisTools::ToggleGodMode() {
    Ref squad = WingmanManager::Instance();
    if (!squad) return;
    isGodMode = !isGodMode;
    for (Wingman* pilot : squad->GetAllActiveWingmen(true)) pilot->healthHandler->debugMode = isGodMode;
    Say(isGodMode ? "Godmode True" : "Godmode False");
}

void FpsAnalysisTools::DumpLog(std::string_view customName) {
    // The flag is only touched while logging is on, so an earlier call does not use up the one
    // dump. The stick button calls Analyse directly and leaves the flag alone.
    if (m_LoggingEnabled && !std::exchange(m_LogDumped, true)) Analyse(customName);
}

void FpsAnalysisTools::ResetLogging() {
    if (!m_LoggingEnabled) return;
    m_TimeList.clear();
    m_LogDumped = false;
}

void FpsAnalysisTools::Analyse(std::string_view customName) {
    std::string table;
    for (std::size_t i = 0; i < m_TimeList.size(); ++i) table += fmt::format("{}\t{:.5f}\n", i, m_TimeList[i]);
    // Writes decimal commas, 16.66667 as 16,66667. The columns are parted by tabs, so the commas
    // do not clash with them.
    std::ranges::replace(table, '.', ',');
    char start[32];
    std::strftime(start, sizeof start, "%Y_%m_%d_%H_%M_%S", std::localtime(&m_StartupTime));
    // The counter keeps the names apart when one run of the program writes several logs.
    std::string name = fmt::format("{}_{}_Start_{}.txt", customName.empty() ? "FrameAnalysis_Run" : customName, m_RunCounter++, start);
    // A slash in the custom name would otherwise be read as a folder.
    std::ranges::replace_if(name, [](char letter) { return letter == '/' || letter == ':'; }, '_');
    engine::WriteFileWhole(engine::JoinPath(engine::DataFolder(), name), table);
    m_TimeList.clear();
    Say("Data Reseted");
}

void FpsAnalysisTools::Say(std::string text) {
    message = std::move(text);
    messageEnd = engine::Time::realTime + 2;
}

void FpsAnalysisTools::LateTick() {
    if (engine::Time::realTime < messageEnd)
        engine::Overlay::Get().Label({float(engine::Screen::width) - 170, float(engine::Screen::height) - 130, 160, 30}, message, CustomGUIStyles::centeredText);
}

} // namespace Vask
