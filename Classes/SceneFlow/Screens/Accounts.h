#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

// The accounts that the player has used on this device, as the store keeps them. A kind is an
// ILobby::USERTYPE. Passwords are encrypted by the shell.
namespace accounts {

// A kind that the login panel offers, and the controls that belong to it.
struct Kind
{
    int kind = 0;
    std::string button;
    std::string logo;
    std::string hint; // in the empty name field
    std::string registration;
};
std::vector<Kind> offeredKinds();
// Guests, and who is known by his phone alone, log in without a name and a password.
bool hasPassword(int kind);

// The user who was logged in last. Empty when there was none.
inline constexpr const char* kCurrentKind = "KW_DATA_CUR_TYPE";
inline constexpr const char* kCurrentName = "KW_DATA_CUR_NAME";
inline constexpr const char* kCurrentSex = "KW_DATA_CUR_SEX";
inline constexpr const char* kCurrentScore = "KW_DATA_CUR_SCORE";
inline constexpr const char* kGuestName = "KW_DATA_CUR_RENAME"; // a guest's own choice
// An account that was made on this device by itself: "quick registration". Empty without one.
inline constexpr const char* kQuickRegName = "KW_DATA_ZHUAN_ZHENG_NAME";
// What was typed at the last login, the password only when it is to be remembered.
inline constexpr const char* kTypedName = "KW_DATA_TEMP_NAME";
inline constexpr const char* kTypedPassword = "KW_DATA_TEMP_KEY";
// The kind that it is for, until somebody is logged in or another account will do: the player still
// wants to get in with it.
inline constexpr const char* kTypedKind = "KW_DATA_TEMP_TYPE";

void keepTyped(int kind, const std::string& name, const std::string& password);
// Call it when the servers have refused that.
void dropRefused();

// Whether an account's password is to be remembered: what the player has said since he opened the
// login panel, else what was said at a login with it, else whether it is. A new account's is.
bool willRemember(int kind, const std::string& name);
// What he says holds for whichever account he then logs in with or registers. It is nothing when
// the panel opens: he may be another one.
void chooseTick(std::optional<bool> remembers);

// Passwords that the player wanted to be remembered. Empty for any other name.
std::string password(int kind, const std::string& name);
void remember(int kind, const std::string& name, const std::string& password);

// The last five names of a kind, by the slot in which each stands.
constexpr int kRecentNames = 5;
std::array<std::string, kRecentNames> recentNames(int kind);
void addRecentName(int kind, const std::string& name);
// Its password is forgotten with it. Returns the name.
std::string removeRecentName(int kind, int slot);

// What is wrong with a name that the player would like to have; null when it may be.
const char* nameFault(const std::string& name);

} // namespace accounts
