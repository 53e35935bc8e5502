#pragma once

#include "LobbyValues.h"

#include <cstdint>
#include <string>
#include <vector>

// What the screens hear from the lobby, each at its LobbyPlace. Code 0 means success everywhere.
// The calls come from inside the handling of a server's message: don't end a session from one, do
// it in a later frame. Of the results only those of ShowMustSignNotice and GetMatchId are read.

class ILogin
{
public:
    enum LoginCode {
        LOGIN_DONE = 0,
        LOGIN_OLD_CLIENT = 1,
        LOGIN_REFUSED = 4,    // wrong name or password
        LOGIN_INCOMPLETE = 5, // the account must be completed
        LOGIN_EXPLAINED = 6,  // the player has been told why he can't get in
    };

    virtual ~ILogin() = default;
    virtual int OnRespLogin(int code, const std::string& text) = 0;
    virtual int OnReqTempSession(bool ok) = 0;
    // The user's own record has come and the room list can be shown.
    virtual int OnRespPreLoad(bool ok) = 0;
};

class IAnnounce
{
public:
    virtual ~IAnnounce() = default;
    virtual int OnRespAnnounce(bool isNew, const std::string& text) = 0;
};

class IMain
{
public:
    virtual ~IMain() = default;
    // At once: 0 the lobby begins to connect, 1 there is no server to try. ILogin hears of one that
    // can't be reached.
    virtual int OnRespConnect(int code, const std::string& text) = 0;
    virtual int OnRespQuickRegister(int code, const std::string& message, const std::string& userId,
                                    const std::string& password, bool wasGuest, int32_t given,
                                    int32_t moved) = 0;
    virtual int OnRespShoartMsg(int code, const std::string& message) = 0;
    // A purchase whose buyer is back in the menu.
    virtual int OnReqServerTransaction(bool /*ok*/, int /*value*/, int /*type*/) { return 0; }
};

class IRegister
{
public:
    virtual ~IRegister() = default;
    virtual int OnRespCheckName(int code, const std::string& message) = 0;
    virtual int OnRespRegister(int code, const std::string& message) = 0;
};

class IFillUp
{
public:
    virtual ~IFillUp() = default;
    virtual int OnRespFillUp(int code, const std::string& text) = 0;
};

class IHelp
{
public:
    virtual ~IHelp() = default;
    // Whether the service has got the last suggestion.
    virtual int OnRespSuggestion(bool ok) = 0;
};

class ISite
{
public:
    // How the way into a room ended. From 3 to 7 the server says why, by the kind of its hint.
    enum RoomCode {
        ROOM_ENTERED = 0,
        ROOM_NOTICE = 1,
        ROOM_OLD_CLIENT = 2,
        ROOM_HINT_FULL = 3,
        ROOM_HINT_DOWN = 4,
        ROOM_HINT_BYCD = 5,
        ROOM_HINT_TPUP = 6,
        ROOM_HINT_FCGR = 7, // any other room will do
        ROOM_GIVEN_UP = 8,  // by the player, who knows it
    };

    virtual ~ISite() = default;
    virtual int OnRoomInfo(int index) = 0;
    virtual int OnRespRoom(int code, const std::string& text) = 0;
    virtual int OnUserInfo() = 0;
    virtual int OnDailyPresent(int code, int amount, const std::string& message) = 0;
    virtual int OnReqTempSession(bool ok) = 0;
    virtual int OnRespSignIn(int code, const std::string& message, bool signedToday, int times,
                             int todaySend, int allSend, int rankNumber, int rankAward) = 0;
    virtual int ShowBaoMingPanel(signed char show) = 0;
    virtual int ShowMustSignNotice(int status) = 0;
    virtual int OnTaskReward(int code, int amount, const std::string& message) = 0;
    virtual int ShowBaoMingPanelEx(std::vector<std::string> names) = 0;
    virtual int ShowMatchInfoPanel() = 0;
    // -1 while the user has chosen no match.
    virtual int GetMatchId() = 0;
    virtual int ShowEnter(signed char show) = 0;
};

// Tables and seats are counted from 0; a player without a table has table -1.
class IRoom
{
public:
    virtual ~IRoom() = default;
    virtual int OnTableInfo(int tableIndex) = 0;
    virtual int OnPlayerInfo(int table, int seat) = 0;
    // 0 the game at the user's table begins, 2 the seat was refused.
    virtual int OnRespSitDown(int code, const std::string& text) = 0;
};

class IStore
{
public:
    virtual ~IStore() = default;
    virtual int OnRespProducts(int count) = 0;
    virtual int OnReqTransaction(int state) = 0; // IStoreListener::TransactionState
    virtual int OnReqServerTransaction(bool ok, int value, int type) = 0;
    virtual int OnReqTempSession(bool ok) = 0;
};

class IActivity
{
public:
    virtual ~IActivity() = default;
    virtual int OnReqTempSession(bool ok) = 0;
};

// The lobby never calls this screen.
class IUserInfo
{
public:
    virtual ~IUserInfo() = default;
    virtual int onRespPlayerData(int code) = 0;
    virtual int OnRespRegister(int code, std::string, std::string, char) = 0;
    virtual int OnResqLockMobile(int code, bool) = 0;
    virtual int OnRespChangePasswd(int code) = 0;
    virtual int OnResqMergeAccount(int code, std::string, char) = 0;
};

class IGame
{
public:
    virtual ~IGame() = default;
    // The whole body of a message from the game server, here still with the table's own header.
    virtual int Recv(int id, char* data, int length) = 0;
    virtual int OnPlayerLeaveEx() = 0;
    virtual int OnPacketChatMsg(char* data, int length) = 0;
};

// Everything that the screens can do online. All calls return at once; the registered screens hear
// of the results later. Unless said otherwise an int is 1 for done and 0 for refused: no such
// entry, or no session that could do it.
class ILobby
{
public:
    // Kinds above 100 are the extra account sources of "SceneData.xml", in their order from 101.
    enum USERTYPE : int {
        USER_PASS = 0,
        USER_PLATFORM = 1,
        USER_MAKER = 2,
        USER_GUEST = 3,
        USER_PARTNER_100 = 4, // by the partner's area
        USER_PARTNER_1156 = 5,
        USER_PARTNER_22 = 6,
        USER_PARTNER_1013 = 7,
        USER_ANONYMOUS = 50, // without a name, in the configured area
        USER_EXTRA = 100,
    };

    // The same lobby with every call; it lives as long as the process.
    static ILobby* CreateLobby();

    virtual ~ILobby() = default;

    virtual int SetMain(IMain* screen) = 0;
    virtual IMain* GetMain() = 0;
    virtual int SetLogin(ILogin* screen) = 0;
    virtual ILogin* GetLogin() = 0;
    virtual int SetFillUp(IFillUp* screen) = 0;
    virtual IFillUp* GetFillUp() = 0;
    virtual int SetRegister(IRegister* screen) = 0;
    virtual IRegister* GetRegister() = 0;
    virtual int SetAnnounce(IAnnounce* screen) = 0;
    virtual IAnnounce* GetAnnounce() = 0;
    virtual int SetSite(ISite* screen) = 0;
    virtual ISite* GetSite() = 0;
    virtual int SetRoom(IRoom* screen) = 0;
    virtual IRoom* GetRoom() = 0;
    virtual int SetStore(IStore* screen) = 0;
    virtual IStore* GetStore() = 0;
    virtual int SetActivity(IActivity* screen) = 0;
    virtual IActivity* GetActivity() = 0;
    virtual int SetUserInfo(IUserInfo* screen) = 0;
    virtual IUserInfo* GetSceneUserInfo() = 0;
    // With a room session and a screen this also logs in at the game server.
    virtual int SetGame(IGame* screen) = 0;
    virtual IGame* GetGame() = 0;

    // Where the next login connects to.
    virtual int PreLogin(const std::string& address, const std::string& port) = 0;
    // Name and password in the servers' encoding.
    virtual int Login(const std::string& name, const std::string& password, USERTYPE kind) = 0;
    // Logs in again with the same name and password.
    virtual int Login() = 0;
    // Fetches a new temporary session, which the web services want to see.
    virtual int SessionLogin() = 0;
    virtual int CancelLogin() = 0;
    virtual int CancelEnterRoom() = 0;
    virtual int LeaveGame() = 0;

    // The USERTYPE of the last login; -1 without a login session.
    virtual int GetUserType() = 0;
    virtual int GetUserID(uint32_t& areaId, uint32_t& numberId) = 0;
    virtual int GetUserInfo(PlayerInfoX& player) = 0;

    virtual int GetRoomCount() = 0;
    // The number of players is -1 while it isn't known.
    virtual int GetRoomInfo(int index, RoomInfoX& room) = 0;
    virtual void GetRoomInfos(std::vector<RoomInfoX>& rooms) = 0;
    virtual int EnterRoom(int index) = 0;
    virtual int RelinkRoom() = 0;
    virtual int LeaveRoom() = 0;

    virtual int AddStoreList(const ProductInfoX& product) = 0;
    virtual int ClrStoreList() = 0;
    virtual int GetCurOrderID(std::string& orderId) = 0;
    virtual int SetCurReceipt(const std::string& receipt) = 0;
    virtual int GetProductInfo(int index, ProductInfoX& product) = 0;
    virtual int PayProduct(int index) = 0;

    // Tables and seats are counted from 0.
    virtual int GetSeatCount() = 0;
    virtual int GetTableCount() = 0;
    virtual int GetTableInfo(int index, TableInfoX& table) = 0;
    virtual int GetPlayerInfo(int table, int seat, PlayerInfoX& player) = 0;
    virtual int SitDown(int table, int seat) = 0;
    // Any free seat in the area. Without a room list, the room that a TV box has handed over.
    virtual int QuickSitDown(int area) = 0;
    // Enters a room just to fetch the user's own record.
    virtual bool LoadUserInfo() = 0;

    // A message for the table: without its header, and with it (then encrypted in place). Nothing
    // is sent while the player is at none.
    virtual int SendPacket(int id, const char* data, int length) = 0;
    virtual int Send(char* packet, int length) = 0;
    virtual int ChangeSeat() = 0; // always 0

    virtual int IsNeedSignCard(int16_t room) = 0;
    virtual int IsMustSignCard(int16_t room) = 0;
    virtual int GetMustSignCardUrl(int16_t room, std::string& url) = 0;

    virtual int GetActivityInfo(int index, cfgActivity& activity) = 0;
    virtual int GetMatchInfo(int index, cfgMatch& match) = 0;
    virtual int GetTVMatchInfo(cfgTVMatch& match) = 0;
    virtual int GetActivitiesSum() = 0;
    virtual int GetMatchSum() = 0;
    virtual int SetViewingActIndex(int index) = 0;
    virtual int GetViewingActIndex() = 0; // -1 for none
    // Fills in the user's values, in place.
    virtual std::string& replaceUrlAttribute(std::string& url) = 0;
    virtual void SetReturnFromActFlag(bool returned) = 0;
    virtual bool GetReturnFromActFlag() = 0;
    virtual int GetIsHideShopBtnFlag() = 0;
    virtual int OpenMatchURL() = 0;

    // Both add what the list doesn't have yet. The first answers the number of matches, the
    // second the length of the list.
    virtual int GetMatchsNames(std::vector<std::string>& names) = 0;
    virtual int GetMatchsNum(std::vector<std::string>& ids) = 0;
    virtual int GetMatchIdByName(const std::string& name) = 0; // -1 for none
    virtual std::string GetMatchNameById(const std::string& id) = 0;

    virtual void GetHideGuis(std::vector<std::string>& names) = 0;
    virtual void SetTouchName(const std::string& name) = 0;
    virtual int GetTouchNames(std::vector<std::string>& names) = 0;

    // Has everything credited that this user has paid and doesn't have yet. 0 unless he is in the
    // room list or in its store.
    virtual int ClaimPurchases() = 0;

    virtual int SetHelp(IHelp* screen) = 0;
    virtual IHelp* GetHelp() = 0;
};

// Where the lobby finds a screen, until that goes. By then the next one may have taken the place,
// and keeps it.
template <class Screen, int (ILobby::*Set)(Screen*), Screen* (ILobby::*Get)()> class LobbyPlace
{
public:
    LobbyPlace() = default;
    LobbyPlace(const LobbyPlace&) = delete;
    LobbyPlace& operator=(const LobbyPlace&) = delete;
    ~LobbyPlace()
    {
        if (m_screen && (ILobby::CreateLobby()->*Get)() == m_screen)
            (ILobby::CreateLobby()->*Set)(nullptr);
    }
    void take(Screen* screen)
    {
        m_screen = screen;
        (ILobby::CreateLobby()->*Set)(screen);
    }

private:
    Screen* m_screen = nullptr;
};

// The lobby of the running game. Null until the start-up has made it.
inline ILobby* g_lpLobby = nullptr;
