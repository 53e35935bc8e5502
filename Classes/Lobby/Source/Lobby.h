/*
 * Implements the interface through which the screens work online, and listens to the store and the
 * TV box. A screen's call starts or uses one of two sessions; the session gets this object as its
 * listener, and the results go to whichever screen is registered at that moment. Starting a room
 * session ends the login session, and renewing the temporary session ends the room session. A flag
 * for new points connects tables, purchases and pages with the claim that later reloads the user's
 * record.
 */
#pragma once

#include "GameEngine.h"
#include "ILobby.h"
#include "ITV.h"
#include "LobbyEngine.h"
#include "StoreOrders.h"

#include <memory>

// The one lobby. It knows the registered screens and owns the two sessions: one with the login
// server (LobbyEngine), one with a room server (GameEngine). What they learn is in the session
// cache (GameDataCache), and the getters read it there.
class CLobby : public ILobby, public IStoreListener, public ITVListener
{
public:
    // Registers this object with the store, the web requests and the TV box, and the destructor
    // doesn't take that back. The object therefore has to live as long as the process, as
    // CreateLobby arranges.
    CLobby();
    ~CLobby() override = default;

    int SetMain(IMain* screen) override { return put(m_main, screen); }
    IMain* GetMain() override { return m_main; }
    int SetLogin(ILogin* screen) override { return put(m_login, screen); }
    ILogin* GetLogin() override { return m_login; }
    int SetFillUp(IFillUp* screen) override { return put(m_fillUp, screen); }
    IFillUp* GetFillUp() override { return m_fillUp; }
    int SetRegister(IRegister* screen) override { return put(m_register, screen); }
    IRegister* GetRegister() override { return m_register; }
    int SetAnnounce(IAnnounce* screen) override { return put(m_announce, screen); }
    IAnnounce* GetAnnounce() override { return m_announce; }
    int SetHelp(IHelp* screen) override { return put(m_help, screen); }
    IHelp* GetHelp() override { return m_help; }
    int SetSite(ISite* screen) override { return put(m_site, screen); }
    ISite* GetSite() override { return m_site; }
    int SetRoom(IRoom* screen) override { return put(m_room, screen); }
    IRoom* GetRoom() override { return m_room; }
    int SetStore(IStore* screen) override { return put(m_store, screen); }
    IStore* GetStore() override { return m_store; }
    int SetActivity(IActivity* screen) override;
    IActivity* GetActivity() override { return m_activity; }
    int SetUserInfo(IUserInfo* screen) override { return put(m_userInfo, screen); }
    IUserInfo* GetSceneUserInfo() override { return m_userInfo; }
    // With a screen it clears m_hasNewPoints; null leaves the flag as it is.
    int SetGame(IGame* screen) override;
    IGame* GetGame() override { return m_game; }

    int PreLogin(const std::string& address, const std::string& port) override;
    int Login(const std::string& name, const std::string& password, USERTYPE kind) override;
    // Restarts the existing session object, so it answers 0 once CancelLogin or the start of a
    // room session has destroyed that.
    int Login() override;
    int SessionLogin() override;
    // Destroys the session; the answer is 1 only if there was one.
    int CancelLogin() override;
    int CancelEnterRoom() override;
    int LeaveGame() override;

    int GetUserType() override;
    int GetUserID(uint32_t& areaId, uint32_t& numberId) override;
    int GetUserInfo(PlayerInfoX& player) override;

    int GetRoomCount() override;
    int GetRoomInfo(int index, RoomInfoX& room) override;
    void GetRoomInfos(std::vector<RoomInfoX>& rooms) override;
    int EnterRoom(int index) override;
    int RelinkRoom() override;
    int LeaveRoom() override;

    int AddStoreList(const ProductInfoX& product) override;
    int ClrStoreList() override;
    int GetCurOrderID(std::string& orderId) override;
    int SetCurReceipt(const std::string& receipt) override;
    int GetProductInfo(int index, ProductInfoX& product) override;
    int PayProduct(int index) override;

    int GetSeatCount() override;
    int GetTableCount() override;
    int GetTableInfo(int index, TableInfoX& table) override;
    int GetPlayerInfo(int table, int seat, PlayerInfoX& player) override;
    // The session counts tables from 1: table 4 here becomes 5 there, while the seat stays the
    // same.
    int SitDown(int table, int seat) override;
    // Begins at the area's first place in the list and goes on to the first room with an address:
    // if room 3 has none, room 4 is tried.
    int QuickSitDown(int area) override;
    // Tries the room he sat in last, then the first with an address. If none has one, the login
    // screen hears of the failure at once.
    bool LoadUserInfo() override;

    int SendPacket(int id, const char* data, int length) override;
    int Send(char* packet, int length) override;
    int ChangeSeat() override;

    int IsNeedSignCard(int16_t room) override;
    int IsMustSignCard(int16_t room) override;
    int GetMustSignCardUrl(int16_t room, std::string& url) override;

    int GetActivityInfo(int index, cfgActivity& activity) override;
    int GetMatchInfo(int index, cfgMatch& match) override;
    int GetTVMatchInfo(cfgTVMatch& match) override;
    int GetActivitiesSum() override;
    int GetMatchSum() override;
    int SetViewingActIndex(int index) override;
    int GetViewingActIndex() override;
    std::string& replaceUrlAttribute(std::string& url) override;
    void SetReturnFromActFlag(bool returned) override;
    bool GetReturnFromActFlag() override;
    int GetIsHideShopBtnFlag() override;
    int OpenMatchURL() override;

    int GetMatchsNames(std::vector<std::string>& names) override;
    int GetMatchsNum(std::vector<std::string>& ids) override;
    int GetMatchIdByName(const std::string& name) override;
    std::string GetMatchNameById(const std::string& id) override;

    void GetHideGuis(std::vector<std::string>& names) override;
    void SetTouchName(const std::string& name) override;
    int GetTouchNames(std::vector<std::string>& names) override;

    // A claim, sign-in or renewal under way comes first and gives 1 without a new session. Then a
    // paid order starts SessionLogin, and only without one do new points lead to LoadUserInfo.
    int ClaimPurchases() override;

    void onReqProducts(int count) override;
    void onReqAppleTransaction(int state) override;
    // Success is noted even when no screen is there to hear of it. The menu is told only if
    // neither the store nor the room list is registered.
    void onReqServerTransaction(bool success, int value, int type) override;

    // The session is passed on with a fixed length of 16 bytes, so the buffer must hold that many.
    void onLoginData(int area, const char* userName, unsigned char* session) override;
    void onRoomData(const TVRoomData& room) override;

private:
    template <class Screen> static int put(Screen*& place, Screen* screen)
    {
        place = screen;
        return 1;
    }
    bool isConnectionFree() const;
    // Sets the listener before the start, so that no report is missed. The old session goes only
    // after the new one has been constructed; whoever needs it gone earlier resets it first, as
    // Login does.
    void startLogin(std::unique_ptr<LobbyEngine> session, bool renewsSession);
    // Checks the address before it ends anything, so a refused call leaves the running sessions
    // alone.
    int startRoom(const std::optional<GameEngine::RoomAddress>& room,
                  GameEngine::Purpose purpose = GameEngine::ENTER_ROOM);

    // The screens are not owned. Null means that none is registered, so test before each call.
    IMain* m_main = nullptr;
    ILogin* m_login = nullptr;
    IFillUp* m_fillUp = nullptr;
    IRegister* m_register = nullptr;
    IAnnounce* m_announce = nullptr;
    IHelp* m_help = nullptr;
    ISite* m_site = nullptr;
    IRoom* m_room = nullptr;
    IStore* m_store = nullptr;
    IActivity* m_activity = nullptr;
    IUserInfo* m_userInfo = nullptr;
    IGame* m_game = nullptr;

    StoreOrders m_storeOrders;
    // Set by a closed activity page, a relink, a game left after the seat was lost and a
    // successful purchase; ClaimPurchases reads it.
    bool m_hasNewPoints = false; // that the room list doesn't show yet
    // Kept after the first entry, because QuickSitDown falls back on it when the list offers no
    // address.
    std::optional<GameEngine::RoomAddress> m_roomOfTV;
    std::unique_ptr<LobbyEngine> m_loginSession;
    std::unique_ptr<GameEngine> m_roomSession;
};
