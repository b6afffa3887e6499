#include "content/native/Users.h"

#include "content/native/Replies.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace native {

namespace {

enum Reply { InitFinished, UserSelected, SignedIn, SignedOut, AvatarReceived, AchievementsReceived, AchievementsClosed };

std::string ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream content;
    content << file.rdbuf();
    return content.str();
}

/// Reads a size from a PNG file: its width is at byte 16, its height at byte 20.
std::string SizeAt(const std::string& png, std::size_t place) {
    std::uint32_t size = 0;
    for (std::size_t i = place; i < place + 4 && i < png.size(); ++i) size = size << 8 | std::uint8_t(png[i]);
    return std::to_string(size);
}

} // namespace

Users& Users::Get() {
    static Users users;
    return users;
}

void Users::SetFolders(const std::string& contents, const std::string& data) {
    avatarFile = contents + "/Users/avatar.png";
    achievementFile = data + "/achievements.txt";
    achievements.clear();
    isSignedIn = false;
}

void Users::Start(int newReceiver, std::vector<std::string> remoteIds) {
    receiver = newReceiver;
    known = std::move(remoteIds);
    ReadAchievements();
    Replies::Get().Answer(receiver, InitFinished, {"1"});
}

void Users::SignIn(const std::string& user) {
    if (user == identifier) isSignedIn = true;
    Replies::Get().Answer(receiver, SignedIn, {user, user == identifier ? "1" : "0"});
}

void Users::SignOut(const std::string& user) {
    const bool wasSignedIn = IsSignedIn(user);
    if (wasSignedIn) isSignedIn = false;
    Replies::Get().Answer(receiver, SignedOut, {user, wasSignedIn ? "1" : "0"});
}

void Users::SelectUser(std::uint64_t controllerId) {
    Replies::Get().Answer(receiver, UserSelected, {identifier, name, std::to_string(controllerId)});
}

void Users::SendAvatar(const std::string& user) {
    if (user != identifier) return Replies::Get().Answer(receiver, AvatarReceived, {});
    Replies::Get().Post([receiver = receiver, file = avatarFile] {
        const std::string png = ReadFile(file);
        Replies::Get().Send(receiver, AvatarReceived, {identifier, SizeAt(png, 16), SizeAt(png, 20)}, png);
    });
}

void Users::SendAchievements(const std::string& user) {
    std::vector<std::string> arguments;
    if (user == identifier) {
        arguments.push_back(user);
        for (const std::string& remoteId : known) {
            const Achievement& state = achievements[remoteId];
            const std::uint64_t percent = state.total ? std::uint64_t(state.steps) * 100 / state.total : 0;
            arguments.insert(arguments.end(), {remoteId, std::to_string(percent), percent >= 100 ? "true" : "false"});
        }
    }
    Replies::Get().Answer(receiver, AchievementsReceived, arguments);
}

void Users::ShowAchievements(const std::string& user) {
    // This platform has no page of achievements, so the game is told at once that the page has been closed.
    Replies::Get().Answer(receiver, AchievementsClosed, {user, "0"});
}

void Users::UpdateAchievement(const std::string& user, const std::string& remoteId, std::uint32_t steps,
                              std::uint32_t total) {
    Achievement& state = achievements[remoteId];
    if (user != identifier || std::find(known.begin(), known.end(), remoteId) == known.end() || steps <= state.steps)
        return;
    state = {std::min(steps, total), total};
    WriteAchievements();
}

/// Reads the achievements from their file: each line has a name, the steps done and their total. Skips broken lines.
void Users::ReadAchievements() {
    achievements.clear();
    std::ifstream file(achievementFile);
    std::string line;
    while (std::getline(file, line)) {
        std::istringstream words(line);
        std::string remoteId;
        Achievement state;
        if (words >> remoteId >> state.steps >> state.total && state.steps <= state.total) achievements[remoteId] = state;
    }
}

void Users::WriteAchievements() const {
    std::ostringstream lines;
    for (const auto& [remoteId, state] : achievements)
        if (state.steps) lines << remoteId << ' ' << state.steps << ' ' << state.total << '\n';
    Replies::Get().Post([text = lines.str(), file = achievementFile] {
        std::error_code ignored;
        std::filesystem::create_directories(std::filesystem::path(file).parent_path(), ignored);
        const std::string newFile = file + ".new";
        if (std::ofstream(newFile) << text << std::flush) std::filesystem::rename(newFile, file, ignored);
    });
}

} // namespace native
