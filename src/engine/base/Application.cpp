/*
 * Holds the state of the whole program: whether it is headless, whether it should end, with which
 * code, and what to call then. Quit and Fail only record the request; whoever runs the main loop
 * has to look at QuitRequested and call RunQuitCallbacks. The rest finds the player's language and
 * hands checked addresses to the browser.
 */
#include "engine/base/Application.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"

#include <SDL2/SDL_error.h>
#include <SDL2/SDL_locale.h>
#include <SDL2/SDL_messagebox.h>
#include <SDL2/SDL_misc.h>
#include <SDL2/SDL_stdinc.h>

#include <fmt/core.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <vector>

namespace engine {

namespace {

Static<bool> headless = false;
Static<bool> quitRequested = false;
Static<int> exitCode = 0;
Static<std::vector<std::function<void()>>> quitCallbacks;

/// Asks the system for the player's language. Phones need this, because only desktops tell it by environment variables.
std::string DeviceLocale() {
    // SDL lists the languages by preference, so the first entry is taken. The texts belong to the
    // list and must be copied before it is freed. The country may be null: "pt" with "BR" gives
    // "pt_BR", without it just "pt".
    SDL_Locale* preferred = SDL_GetPreferredLocales();
    std::string locale;
    if (preferred && preferred->language) {
        locale = preferred->language;
        if (preferred->country) locale += ToText("_", preferred->country);
    }
    SDL_free(preferred);
    return locale;
}

bool IsWebAddress(std::string_view address) {
    bool web = address.starts_with("https://") || address.starts_with("http://");
    // Refuses spaces and control characters. Taken as unsigned, the bytes of non-ASCII letters are
    // above 127 and pass.
    return web && std::all_of(address.begin(), address.end(), [](unsigned char c) { return c > ' ' && c != 127; });
}

std::string AddressOf(const std::filesystem::path& file) {
    std::string address = "file://";
    for (const char c : std::filesystem::absolute(file).generic_string()) {
        // Other bytes are escaped one by one, so a space becomes %20 and é in UTF-8 becomes
        // %C3%A9. The slash stays, since it separates folders.
        const bool isPlain = std::isalnum(static_cast<unsigned char>(c)) || std::string_view("/-._~").find(c) != std::string_view::npos;
        address += isPlain ? std::string(1, c) : fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return address;
}

bool OpenInBrowser(const std::string& address) {
    if (headless) {
        LogInfo("Open web address: ", address);
        return true;
    }
    if (SDL_OpenURL(address.c_str()) == 0) return true;
    LogWarning("Could not open ", address, ": ", SDL_GetError());
    return false;
}

}  // namespace

bool Application::Headless() { return headless; }
void Application::SetHeadless(bool value) { headless = value; }

std::string Application::Locale() {
    std::string locale;
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        // The first variable that is set and not empty wins.
        if (value && locale.empty()) locale = value;
    }
    if (locale.empty()) locale = DeviceLocale();
    locale = locale.substr(0, locale.find_first_of(".@"));  // without encoding and variant
    // Compared after the cut, so that "C.UTF-8" also counts as no language. "de_DE.UTF-8" has
    // become "de_DE".
    return locale.empty() || locale == "C" || locale == "POSIX" ? "en_US" : locale;
}

void Application::Quit(int code) {
    quitRequested = true;
    exitCode = code;
}

void Application::Fail(std::string_view reason) {
    LogError("The game cannot run: ", reason);
    // Must be found out before Quit(1), which would make it true every time.
    const bool isTold = quitRequested && exitCode != 0;
    Quit(1);
    if (!headless && !isTold)
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "The game cannot run", std::string(reason).c_str(), nullptr);
}

bool Application::QuitRequested() { return quitRequested; }
int Application::ExitCode() { return exitCode; }

void Application::AddQuitCallback(std::function<void()> callback) { quitCallbacks->push_back(std::move(callback)); }

void Application::RunQuitCallbacks() {
    // Moved out first, so a callback may add another without disturbing the loop, and a second run
    // finds only what was added since.
    auto callbacks = std::exchange(*quitCallbacks, {});
    for (const auto& callback : callbacks) {
        // A callback that fails with a standard exception does not keep the later ones from
        // running.
        try {
            callback();
        } catch (const std::exception& problem) {
            LogError("Error while quitting: ", problem.what());
        }
    }
}

bool Application::OpenWebAddress(std::string_view address) {
    if (!IsWebAddress(address)) {
        LogWarning("Not a web address: ", address);
        return false;
    }
    return OpenInBrowser(std::string(address));
}

bool Application::OpenOwnPage(std::string_view file) {
    // Goes around IsWebAddress, which would refuse a file address; instead, the page must exist.
    const std::filesystem::path page = JoinPath(ContentFolder(), file);
    if (std::filesystem::exists(page)) return OpenInBrowser(AddressOf(page));
    LogWarning("There is no page ", page.string());
    return false;
}

}  // namespace engine
