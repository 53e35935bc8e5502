/*
 * Keeps login data in the device's key-value store. Each kind has a ring of five recent names and
 * a growing list of names with passwords; beside them stands the one account typed last.
 * keepTyped() writes that one, dropRefused() takes its password away again, and remember() puts a
 * password into the list. password() looks at the typed account first and at the list after it.
 * The tick chosen at the panel is held in memory until keepTyped() stores it with the account.
 */
#include "Accounts.h"

#include "BaseFunc.h"
#include "ILobby.h"
#include "ISceneFlow.h"
#include "ServerText.h"
#include "SysFunc.h"
#include "WebValues.h"

#include <algorithm>

using web::stored;

namespace {

std::string nameKey(int kind, int slot)
{
    return GetFormatString("KW_DATA_LIST_NAME_%d_%d", kind, slot);
}

std::string nextSlotKey(int kind)
{
    return GetFormatString("KW_DATA_LIST_INDEX_%d", kind);
}

// A place counts in the password list, which placeOf() searches. It has nothing to do with a slot
// in the ring of recent names: the same name may have slot 1 and place 7.
std::string passwordKey(int kind, int place)
{
    return GetFormatString("KW_DATA_SAVE_KEY_%d_%d", kind, place);
}

// Goes by the name and not by a place, so an account that has no entry in the password list can
// have a tick too.
std::string tickKey(int kind, const std::string& name)
{
    return GetFormatString("KW_DATA_SAVE_TICK_%d_", kind) + name;
}

std::string countKey(int kind)
{
    return GetFormatString("KW_DATA_SAVE_COUNT_%d", kind);
}

int storedNumber(const std::string& key)
{
    return CBaseFunc::ston(stored(key.c_str()));
}

void store(const std::string& key, const std::string& value)
{
    SysFunc::SaveStringData(key.c_str(), value.c_str());
}

// The place of the name among the remembered ones, or their number when it is not among them.
int placeOf(int kind, const std::string& name, int count)
{
    // An empty list gives place 0, which equals the count and so means "not there" as well.
    int place = 0;
    while (place < count && stored(GetFormatString("KW_DATA_SAVE_NAME_%d_%d", kind, place)) != name)
        ++place;
    return place;
}

// Empty while he has said nothing; willRemember() then goes by what is stored.
std::optional<bool> chosenTick; // by who is at the login panel

} // namespace

std::vector<accounts::Kind> accounts::offeredKinds()
{
    // The last field is the registration control; it stays empty for a kind without one.
    std::vector<Kind> kinds = {
        {ILobby::USER_PASS, "KW_BTN_HALVERN", "KW_GUI_HALVERN_LOGO", "请输入Corvane通行证", ""},
        {ILobby::USER_MAKER, "KW_BTN_FERROWIN", "KW_GUI_FERROWIN_LOGO", "请输入Corvane用户名", ""},
        {ILobby::USER_PLATFORM, "KW_BTN_PLUM_HALL", "KW_GUI_PLUM_HALL_LOGO", "请输入Plumhall用户名",
         ""},
        {ILobby::USER_PARTNER_100, "KW_BTN_CORVANE", "KW_GUI_CORVANE_LOGO", "请输入用户名", ""},
        {ILobby::USER_PARTNER_1156, "KW_BTN_SALTMERE", "KW_GUI_SALTMERE_LOGO",
         "请输入Saltmere用户名", "KW_BTN_REG_SALTMERE"},
        {ILobby::USER_PARTNER_22, "KW_BTN_DUSKFIELD", "KW_GUI_DUSKFIELD_LOGO",
         "请输入Duskfield用户名", "KW_BTN_REG_DUSKFIELD"},
        {ILobby::USER_PARTNER_1013, "KW_BTN_GREYHAVEN", "KW_GUI_GREYHAVEN_LOGO",
         "请输入Greyhaven用户名", "KW_BTN_REG_GREYHAVEN"},
    };
    // Further kinds stand behind the built-in ones, in the order in which the scene flow gives
    // them.
    std::vector<ISceneFlow::ExtraAreaInfo> areas;
    ISceneFlow::getExtraAreaInfo(areas);
    for (const auto& area : areas)
        kinds.push_back({area.kind, area.buttonKey, area.logoKey, area.hint, area.registerKey});
    return kinds;
}

bool accounts::hasPassword(int kind)
{
    return kind != ILobby::USER_GUEST && kind != ILobby::USER_ANONYMOUS;
}

void accounts::keepTyped(int kind, const std::string& name, const std::string& password)
{
    const bool remembers = willRemember(kind, name);
    if (chosenTick) // he may not get in, and come back another day
        store(tickKey(kind, name), remembers ? "1" : "0");
    // All three are written together, so that password() can't pair this name with what was typed
    // for another. An empty password also wipes the earlier one.
    store(kTypedKind, std::to_string(kind));
    store(kTypedName, name);
    store(kTypedPassword, remembers ? password : "");
}

// Who is refused may have taken another one's name for his. What he ticked says nothing about that
// account: it goes by its password again.
void accounts::dropRefused()
{
    const int kind = storedNumber(kTypedKind);
    const std::string name = stored(kTypedName);
    // A name that isn't among the recent ones keeps its tick, so the choice still holds when he
    // tries that name again.
    if (std::ranges::count(recentNames(kind), name))
        SysFunc::RemoveData(tickKey(kind, name).c_str());
    // password() prefers the typed one, so the refused password would be offered again if it
    // stayed.
    SysFunc::RemoveData(kTypedPassword);
}

bool accounts::willRemember(int kind, const std::string& name)
{
    if (chosenTick)
        return *chosenTick;
    const std::string before = stored(tickKey(kind, name).c_str());
    if (!before.empty())
        return before == "1";
    // Slots freed by removeRecentName() hold empty names, so without the first test an empty name
    // could pass for a known one.
    const bool isNew = name.empty() || !std::ranges::count(recentNames(kind), name);
    return isNew || !password(kind, name).empty();
}

void accounts::chooseTick(std::optional<bool> remembers)
{
    chosenTick = remembers;
}

// The last one stands elsewhere until a login has shown that it is right.
std::string accounts::password(int kind, const std::string& name)
{
    const std::string typed = stored(kTypedPassword);
    if (!typed.empty() && stored(kTypedName) == name && stored(kTypedKind) == std::to_string(kind))
        return typed;
    const int count = storedNumber(countKey(kind));
    const int place = placeOf(kind, name, count);
    return place == count ? "" : stored(passwordKey(kind, place).c_str());
}

// An empty password forgets the old one but leaves the entry, so the places of the other names
// don't shift and the count never goes down.
void accounts::remember(int kind, const std::string& name, const std::string& password)
{
    const int count = storedNumber(countKey(kind));
    const int place = placeOf(kind, name, count);
    // A name outside the list has no password anyway and needs no entry to say so.
    if (place == count && password.empty())
        return;
    store(GetFormatString("KW_DATA_SAVE_NAME_%d_%d", kind, place), name);
    store(passwordKey(kind, place), password);
    // Raised last, so that the count covers only places that are already written.
    if (place == count)
        store(countKey(kind), std::to_string(count + 1));
}

std::array<std::string, accounts::kRecentNames> accounts::recentNames(int kind)
{
    std::array<std::string, kRecentNames> names;
    for (int slot = 0; slot < kRecentNames; ++slot)
        names[slot] = stored(nameKey(kind, slot).c_str());
    return names;
}

// The five slots are a ring: a new name takes the place of the oldest.
void accounts::addRecentName(int kind, const std::string& name)
{
    // A known name keeps its slot. Using it again doesn't make it newer in the ring.
    if (std::ranges::count(recentNames(kind), name))
        return;
    int slot = storedNumber(nextSlotKey(kind));
    // After slot 4 the stored number is 5, and the next new name wraps to slot 0 here.
    if (slot < 0 || slot >= kRecentNames)
        slot = 0;
    store(nameKey(kind, slot), name);
    store(nextSlotKey(kind), std::to_string(slot + 1));
}

// The names behind it move up.
std::string accounts::removeRecentName(int kind, int slot)
{
    if (slot < 0 || slot >= kRecentNames)
        return "";
    // A copy of all five, because the slots are overwritten below while the old names are still
    // read.
    const auto names = recentNames(kind);
    const std::string& removed = names[slot];
    // The empty password clears an entry in the list and adds none for a name that has no entry.
    remember(kind, removed, "");
    SysFunc::RemoveData(tickKey(kind, removed).c_str());
    const std::string typedKind = stored(kTypedKind); // none once he has got in
    // password() would still find the typed one after the list is cleared. Without a stored kind
    // the name alone decides.
    if (stored(kTypedName) == removed && (typedKind.empty() || typedKind == std::to_string(kind)))
        SysFunc::RemoveData(kTypedPassword);
    // The next slot moves up with the names behind the removed one. With A B C and next 3,
    // removing slot 1 leaves A C and next 2, the first free slot.
    const int next = storedNumber(nextSlotKey(kind));
    if (slot < next)
        store(nextSlotKey(kind), std::to_string(next - 1));
    for (; slot < kRecentNames; ++slot)
        store(nameKey(kind, slot), slot + 1 < kRecentNames ? names[slot + 1] : "");
    return removed;
}

// ---- New names

const char* accounts::nameFault(const std::string& name)
{
    constexpr size_t kMostBytes = 10; // in the servers' encoding
    // Has to come first: front() needs at least one character.
    if (name.empty())
        return "用户名不能为空";
    switch (name.front()) {
    case '#':
        return "第一位不得为井号";
    case '*':
        return "第一位不得为星号";
    case '_':
        return "第一位不得为下划线";
    }
    if (name.front() >= '0' && name.front() <= '9')
        return "第一位不得为数字";
    // Measured after the conversion, since the limit counts the servers' bytes: at two bytes each,
    // five Chinese characters make 10.
    return toServerText(name).size() > kMostBytes ? "不得超过5个中文或10个字符" : nullptr;
}
