#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace native {

/// The only user of this device, whose achievements are kept in a file of the data folder.
class Users {
public:
    static Users& Get();

    static constexpr char identifier[] = "local";
    static constexpr char name[] = "Player";

    void SetFolders(const std::string& contents, const std::string& data);
    void Start(int newReceiver, std::vector<std::string> remoteIds);

    bool IsSignedIn(const std::string& user) const { return isSignedIn && user == identifier; }
    void SignIn(const std::string& user);
    void SignOut(const std::string& user);
    void SelectUser(std::uint64_t controllerId);
    void SendAvatar(const std::string& user);
    void SendAchievements(const std::string& user);
    void ShowAchievements(const std::string& user);
    void UpdateAchievement(const std::string& user, const std::string& remoteId, std::uint32_t steps, std::uint32_t total);

private:
    struct Achievement {
        std::uint32_t steps = 0;
        std::uint32_t total = 0;
    };
    void ReadAchievements();
    void WriteAchievements() const;

    int receiver = 0;
    bool isSignedIn = false;
    std::string avatarFile;
    std::string achievementFile;
    std::vector<std::string> known;                     // the game's achievements, by their names on the platform
    std::map<std::string, Achievement> achievements;
};

} // namespace native
