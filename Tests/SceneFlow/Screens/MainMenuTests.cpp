/*
 * Plays through login, registration, announcements and quick registration from the main menu, by
 * touching widgets, typing and answering dialogs. The tests then compare what the fields of the
 * login panel show with what the accounts functions and the saved keys hold. That storage outlives
 * a panel and a login, so the fixture empties it before each test. Failures come from orders to
 * the peer, from passwords it refuses, or from a lobby port where nobody answers. A test that goes
 * on to a working login takes back the order or the port first.
 */
#include "ScreenTest.h"

#include "Accounts.h"
#include "AnnouncePanel.h"
#include "EditCtrl.h"
#include "ListBox.h"
#include "PushButton.h"
#include "WebValues.h"

#include <algorithm>

namespace {

// The dialog text that stands for an unreachable lobby. Each test that hides the server waits for
// it, which also proves that the login was tried and has failed before the test goes on.
constexpr char kNoNetwork[] = "无法连接网络，请检查你的网络是否正常！";

// GoogleTest builds a new fixture for each test, so the clearing in the constructor runs every
// time. Most helpers return void because they use ASSERT. Such a failure leaves the helper but not
// the test that called it, which goes on with its next line.
class MainMenuTest : public ScreenTest
{
protected:
    // The device has seen nobody yet.
    MainMenuTest()
    {
        for (const accounts::Kind& kind : accounts::offeredKinds()) {
            // The counter only limits the rounds; the index stays 0, so the names are taken from
            // the front. It runs kRecentNames times however many names are really stored.
            for (int slot = accounts::kRecentNames; slot > 0; --slot)
                accounts::removeRecentName(kind.kind, 0);
            // Each kind has its own key, ending in its number: a kind numbered 0 gives
            // KW_DATA_SAVE_COUNT_0. Removing the names wouldn't remove this value.
            SysFunc::RemoveData(("KW_DATA_SAVE_COUNT_" + std::to_string(kind.kind)).c_str());
        }
        // With these gone currentKind() is empty, the mark of a device on which nobody has played.
        // WhoHasTypedHisNameIsNobodyElse asserts that before it does anything else.
        for (const char* key :
             {accounts::kCurrentKind, accounts::kCurrentName, accounts::kTypedKind})
            SysFunc::RemoveData(key);
    }

    // Starts from the menu, since the button that changes the user has to be within reach, and
    // then picks the kind by its button. The wait gives the panel time before the caller reads or
    // fills its fields.
    void openPanel(const char* kind, const CalledFrom& = {})
    {
        ASSERT_TRUE(touch("KW_BTN_CHANGE_USER"));
        ASSERT_TRUE(touch(kind));
        player->wait(0.5);
    }
    // Types into the fields as they stand and clears nothing. An empty argument therefore keeps
    // what is there: after a refusal of 张三, logIn("", "secret-1") tries 张三 with the new password.
    // Whoever needs other text there has to clear the fields first.
    void logIn(const char* name, const char* password, const CalledFrom& = {})
    {
        type("KW_EDIT_USERNAME", name);
        type("KW_EDIT_PASSWORD", password);
        ASSERT_TRUE(touch("KW_BTN_LOGIN_CORVANE"));
    }
    // Fills the form but leaves the sending to the caller, who may want to hide the server in
    // between. The mark that the name is free has to appear before the password is repeated, so a
    // name that is refused fails here and not after the sending.
    void fillRegistration(const char* name, const CalledFrom& = {})
    {
        ASSERT_TRUE(touch("KW_BTN_REG_CORVANE"));
        type("KW_EDIT_REGISTER_NAME", name);
        type("KW_EDIT_REGISTER_PASSWORD", "long enough");
        ASSERT_TRUE(shows("KW_REGISTER_NAME_ENABLE"));
        type("KW_EDIT_REGISTER_REPASSWORD", "long enough");
    }
    // Also the check that a login has worked: the back button of the next screen must show before
    // Back is pressed. Waiting for the menu's own button afterwards lets the caller touch the menu
    // at once.
    void backToMenu(const CalledFrom& = {})
    {
        ASSERT_TRUE(shows("KW_SITE_PANEL_BACK"));
        press(engine::KeyBack);
        ASSERT_TRUE(shows("KW_BTN_CONSOLE"));
    }
    // Joins both fields so that one comparison covers them: "张三/secret-1" is a full account, "张三/"
    // a name without a password, and "/" an empty panel.
    std::string fields() { return textOf("KW_EDIT_USERNAME") + "/" + textOf("KW_EDIT_PASSWORD"); }

    // Nobody answers the lobby at port 1. Returns the port of the server.
    std::string hideServer()
    {
        GameDataCache& cache = *GameDataCache::sharedCache();
        // Waits until the cache holds an update type, so that the port read below is the one that
        // has arrived. This is EXPECT because ASSERT can't be used in a function that returns a
        // value.
        EXPECT_TRUE(
            comes("address", [&] { return cache.get_updatType() && *cache.get_updatType(); }));
        const std::string port = cache.get_loginPort();
        setPort("1");
        return port;
    }
    // Changes the port alone; the address is taken from the cache again. Tests call it with the
    // result of hideServer() to bring the server back.
    static void setPort(const std::string& port)
    {
        const std::string address = GameDataCache::sharedCache()->get_loginIP();
        ILobby::CreateLobby()->PreLogin(address, port);
    }
    static std::string currentKind() { return web::stored(accounts::kCurrentKind); }
};

// One path through the fields: an empty login, a refused password, the right one, then another
// kind and back. Each kind must keep its own account, so 李四, who is typed in the second kind,
// doesn't replace 张三 in the first.
TEST_F(MainMenuTest, AccountsStandInTheFieldsOfTheirKind)
{
    openPanel("KW_BTN_HALVERN");
    ASSERT_TRUE(touch("KW_BTN_LOGIN_CORVANE"));
    player->wait(0.5);
    EXPECT_TRUE(DialogHost::openBoxes().empty()) << "the panel shakes its head instead";
    logIn("张三", "secret-3");
    EXPECT_EQ("请核对您的输入后重试。", confirm());
    ASSERT_TRUE(shows("KW_EDIT_USERNAME"));
    EXPECT_EQ("张三/", fields()) << "only the password has to be typed again";
    logIn("", "secret-1");
    backToMenu();
    EXPECT_EQ("张三", textOf("KW_TEXT_NAME"));

    openPanel("KW_BTN_PLUM_HALL");
    EXPECT_EQ("/", fields());
    type("KW_EDIT_USERNAME", "李四");
    player->tap(2, 300); // beside the panel
    player->wait(1);
    EXPECT_EQ("李四/", fields()) << "that only puts the keyboard away";
    // The kind is changed inside the open panel here, without going through the menu. The fields
    // have to be filled anew from the account that logged in under this kind.
    ASSERT_TRUE(touch("KW_BTN_HALVERN"));
    EXPECT_EQ("张三/secret-1", fields());

    // A forgotten name is no longer offered.
    ASSERT_TRUE(touch("KW_BTN_USER_LIST"));
    ASSERT_TRUE(hides("KW_EDIT_PASSWORD")); // the names take its place
    // Back has to put away only the list of names. If the password field is missing afterwards,
    // the panel went with it and the rest of the test has nothing to touch.
    press(engine::KeyBack);
    player->wait(1);
    ASSERT_TRUE(player->find("KW_EDIT_PASSWORD")) << "Back has closed the whole panel";
    ASSERT_TRUE(touch("KW_BTN_USER_LIST"));
    const uiItem* row = at<uiListBox>("KW_LIST_BOX_USER").GetItem(0);
    ASSERT_TRUE(row);
    player->wait(0.5);
    // The button that deletes a row is reached in two steps: the row is opened first, and the
    // pause lets it settle before the second tap.
    player->tap(*row->GetOpenButton());
    player->wait(0.5);
    player->tap(*row->GetDeleteButton());
    player->wait(0.5);
    EXPECT_TRUE(player->find("KW_EDIT_PASSWORD"));
    ASSERT_TRUE(touch("KW_BTN_USER_NO_LIST"));
    ASSERT_TRUE(touch("KW_BTN_USER_LIST"));
    // Counted after both list buttons have been used once more, so the name has to stay away when
    // the list is called up again, not just vanish from the row that was touched.
    EXPECT_EQ(0u, at<uiListBox>("KW_LIST_BOX_USER").GetItemCount());
}

TEST_F(MainMenuTest, ThePictureFillsASquareWindow)
{
    constexpr int kSide = 853;
    // The old player must be gone before the new one is made. An assignment alone would build the
    // second GamePlayer while the first still exists.
    player.reset();
    player = std::make_unique<GamePlayer>(kSide, kSide);
    ASSERT_TRUE(shows("KW_BTN_CONSOLE"));
    const std::vector<uint8_t> picture = engine::Director::instance().picture();
    ASSERT_EQ(picture.size(), kSide * kSide * 4u);
    // Four bytes make a pixel, and byte 1 is its green. In row 0 the middle pixel is number 426,
    // so its green is byte 426 * 4 + 1 = 1705. A black bar above or below the picture would leave
    // 0 in the first or last row.
    for (const int row : {0, kSide - 1})
        EXPECT_GT(picture[(row * kSide + kSide / 2) * 4 + 1], 0) << "green in row " << row;
}

// Follows the stored kind: it becomes "3" with the first guest and "0" with 张三. After that an
// outdated game, an unreachable server and a refused name each fail, and the next ONLINE must
// still go in as 张三.
TEST_F(MainMenuTest, OnlineGoesOnAsTheLastTime)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    backToMenu();
    EXPECT_EQ("3", currentKind()) << "who has never been online is a guest";
    openPanel("KW_BTN_HALVERN");
    logIn("张三", "secret-1");
    backToMenu();
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    backToMenu();
    EXPECT_EQ("0", currentKind());

    // Nothing changes when the game is too old for the server.
    peer.order("old-client");
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    EXPECT_EQ("请重新下载游戏，或联系客服人员。谢谢。", confirm());
    peer.order("no old-client");
    // Nor does it with a guest who can't get in.
    openPanel("KW_BTN_HALVERN");
    // The server is hidden when the panel is already open, so that the guest's login is what
    // fails. The port is set back before the next login, which is to be refused for its name and
    // not for the network.
    const std::string port = hideServer();
    ASSERT_TRUE(touch("KW_BTN_LOGIN_ANONYMITY"));
    EXPECT_EQ(kNoNetwork, confirm());
    setPort(port);
    // Nor with a name that is refused.
    openPanel("KW_BTN_PLUM_HALL");
    logIn("nobody", "secret-1");
    EXPECT_EQ("请核对您的输入后重试。", confirm());
    ASSERT_TRUE(shows("KW_EDIT_USERNAME"));
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    backToMenu();
    EXPECT_EQ("0", currentKind());
    EXPECT_EQ("张三", textOf("KW_TEXT_NAME"));
}

TEST_F(MainMenuTest, WhoHasTypedHisNameIsNobodyElse)
{
    // Types a right account while nobody can answer, then brings the server back. ONLINE must open
    // the panel with just this account and under this kind, instead of going in as whoever played
    // before.
    const auto typeInVain = [this](const char* kind, const std::string& name,
                                   const CalledFrom& = {}) {
        openPanel(kind);
        const std::string port = hideServer();
        logIn(name.c_str(), "secret-1");
        EXPECT_EQ(kNoNetwork, confirm());
        setPort(port);
        ASSERT_TRUE(touch("KW_BTN_ONLINE"));
        ASSERT_TRUE(shows("KW_EDIT_USERNAME"));
        EXPECT_EQ(name + "/secret-1", fields());
        EXPECT_TRUE(at<uiPushButton>(kind).GetCheck()) << "another kind's password";
    };
    // The first round ends with a guest's login, which stores "3" and so makes the state that the
    // second round asserts. The second leaves the panel open with 张三's typed account.
    for (const char* before : {"", "3"}) { // new here, and a guest
        ASSERT_EQ(before, currentKind());
        typeInVain("KW_BTN_HALVERN", "张三");
        if (!*before) { // after all he doesn't want to
            ASSERT_TRUE(touch("KW_BTN_LOGIN_ANONYMITY"));
            backToMenu();
        }
    }
    // Nothing is typed here: the fields still hold 张三/secret-1 from the last round. His login
    // makes the kind "0", so the last call tries the same with a player who has a real account
    // before him.
    ASSERT_TRUE(touch("KW_BTN_LOGIN_CORVANE"));
    backToMenu();
    EXPECT_EQ("0", currentKind());
    typeInVain("KW_BTN_PLUM_HALL", "李四");
}

// Unlike OnlineGoesOnAsTheLastTime, there is no earlier player to fall back on. ONLINE must
// therefore show the refused name again and not go in as a guest.
TEST_F(MainMenuTest, ANewcomerWhoseNameIsRefusedIsAskedAgain)
{
    openPanel("KW_BTN_HALVERN");
    logIn("nobody", "secret-1");
    EXPECT_EQ("请核对您的输入后重试。", confirm());
    ASSERT_TRUE(shows("KW_EDIT_USERNAME", "nobody"));
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_EDIT_USERNAME", "nobody"));
}

// On an empty device ONLINE tries a guest's login. Once that is refused and the dialog confirmed,
// the panel has to open by itself, or the player would have no way on.
TEST_F(MainMenuTest, ARefusedGuestMayMakeAnAccount)
{
    peer.order("no-nameless");
    peer.order("no-guests");
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    EXPECT_EQ("请核对您的输入后重试。", confirm());
    EXPECT_TRUE(shows("KW_EDIT_USERNAME"));
}

TEST_F(MainMenuTest, PasswordsAreForgottenWhenThePlayerWantsIt)
{
    openPanel("KW_BTN_HALVERN");
    logIn("张三", "secret-1");
    backToMenu();
    // Stored without a password, so that the list has a second row whose password field must come
    // up empty.
    accounts::addRecentName(ILobby::USER_PASS, "李四");
    openPanel("KW_BTN_HALVERN");
    EXPECT_EQ("张三/secret-1", fields());
    // Opens the list anew for each row, since choosing a name brings the password field back in
    // its place. EXPECT is used because the lambda returns a value.
    const auto row = [this](UINT index) {
        EXPECT_TRUE(touch("KW_BTN_USER_LIST"));
        player->wait(0.5);
        return at<uiListBox>("KW_LIST_BOX_USER").GetItem(index);
    };
    player->tap(*row(1)->GetHoverButton());
    ASSERT_TRUE(shows("KW_EDIT_PASSWORD"));
    EXPECT_EQ("李四/", fields()) << "the password of another name";
    player->tap(*row(0)->GetHoverButton());
    ASSERT_TRUE(shows("KW_EDIT_PASSWORD"));
    EXPECT_EQ("张三/secret-1", fields());

    // Takes the tick away before a login that works. The password must then be gone for the next
    // ONLINE, while the name stays.
    ASSERT_TRUE(touch("KW_BTN_SAVE_KEY"));
    ASSERT_TRUE(touch("KW_BTN_LOGIN_CORVANE"));
    backToMenu();
    ASSERT_TRUE(touch("KW_BTN_ONLINE")); // asks for it
    ASSERT_TRUE(shows("KW_EDIT_USERNAME"));
    EXPECT_EQ("张三/", fields());
    EXPECT_FALSE(player->find("KW_BTN_SAVE_KEY")) << "he has said already what he wants";

    // Removing a name from the list has to remove its password too. Otherwise it would come back
    // as soon as somebody typed that name again.
    accounts::remember(ILobby::USER_PASS, "张三", "secret-1");
    accounts::removeRecentName(ILobby::USER_PASS, 0);
    EXPECT_EQ("", accounts::password(ILobby::USER_PASS, "张三"));
}

// Each player's word goes for himself, whatever comes between it and his login.
TEST_F(MainMenuTest, PasswordsAreRememberedForWhoWantsIt)
{
    // The widget of this name exists only while the tick is set, so finding it is the test.
    // Touching it takes the tick away.
    const auto isTicked = [this] { return player->find("KW_BTN_SAVE_KEY") != nullptr; };
    // Replaces the whole name in one step and without a login; the short wait lets the panel react
    // to the change. typeOver clears both fields and logs in as well.
    const auto typeName = [this](const char* name) {
        at<uiEditCtrl>("KW_EDIT_USERNAME").SetText(name, 0);
        player->wait(0.1);
    };
    const auto typeOver = [this](const char* name, const char* password) {
        at<uiEditCtrl>("KW_EDIT_USERNAME").ClearText();
        at<uiEditCtrl>("KW_EDIT_PASSWORD").ClearText();
        logIn(name, password);
    };
    const auto mistype = [&](const char* name, const CalledFrom& = {}) {
        typeOver(name, "secret-3");
        EXPECT_EQ("请核对您的输入后重试。", confirm());
        ASSERT_TRUE(shows("KW_EDIT_USERNAME"));
    };
    // Who closes the panel leaves nothing to the next one.
    openPanel("KW_BTN_HALVERN");
    ASSERT_TRUE(touch("KW_BTN_SAVE_KEY"));
    type("KW_EDIT_USERNAME", "half");
    type("KW_EDIT_PASSWORD", "secret-2");
    press(engine::KeyBack);
    openPanel("KW_BTN_HALVERN");
    EXPECT_EQ("/", fields());
    EXPECT_TRUE(isTicked());
    mistype("张三");
    press(engine::KeyBack);
    openPanel("KW_BTN_HALVERN");
    EXPECT_TRUE(isTicked());
    typeOver("张三", "secret-1");
    backToMenu();

    // Another one doesn't want it, and sees the first one's name when he says so.
    openPanel("KW_BTN_HALVERN");
    ASSERT_TRUE(touch("KW_BTN_SAVE_KEY"));
    press(engine::KeyBack); // he lets the first one play
    // The tick was taken away while 张三's name stood there, but nobody logged in. His password must
    // still be good for ONLINE.
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    backToMenu();
    openPanel("KW_BTN_HALVERN");
    type("KW_EDIT_USERNAME", "x"); // a slip
    player->wait(0.1);
    engine::TextInput::backspace();
    ASSERT_EQ("张三/secret-1", fields());
    ASSERT_TRUE(touch("KW_BTN_SAVE_KEY"));
    typeName("half");
    EXPECT_EQ("half/", fields()) << "another one's password";
    mistype("half");
    typeName("halfway");
    EXPECT_FALSE(isTicked()) << "the name may have been wrong";
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_CHANGE_USER"));
    ASSERT_TRUE(shows("KW_BTN_SAVE_KEY")) << "the first one's, whose name stands there again";
    // half took the tick away before his refused login, and the panel has been closed since. His
    // wish must still hold now that he gets in: his password isn't stored, and 张三's is left alone.
    typeOver("half", "secret-2");
    type("KW_EDIT_FILLUP_NAME", "王小明");
    ASSERT_TRUE(touch("KW_BTN_FILLUP_OK"));
    backToMenu();
    EXPECT_EQ("", accounts::password(ILobby::USER_PASS, "half"));
    EXPECT_EQ("secret-1", accounts::password(ILobby::USER_PASS, "张三"));

    openPanel("KW_BTN_HALVERN");
    EXPECT_FALSE(isTicked());
    typeName("张三");
    EXPECT_TRUE(isTicked()) << "he has said nothing";
    ASSERT_TRUE(touch("KW_BTN_PLUM_HALL"));
    EXPECT_TRUE(isTicked()) << "nor has who comes with another account";
    // The same name now has an account of each of two kinds. The password is stored by kind and
    // name together, so forgetting it for the platform account below mustn't touch the other.
    typeOver("张三", "secret-1");
    backToMenu();
    EXPECT_EQ("secret-1", accounts::password(ILobby::USER_PLATFORM, "张三"));

    openPanel("KW_BTN_PLUM_HALL");
    ASSERT_TRUE(touch("KW_BTN_SAVE_KEY"));
    ASSERT_TRUE(touch("KW_BTN_LOGIN_CORVANE"));
    backToMenu();
    EXPECT_EQ("", accounts::password(ILobby::USER_PLATFORM, "张三"));
    EXPECT_EQ("secret-1", accounts::password(ILobby::USER_PASS, "张三"));
}

// The panel has the last player's account in its fields.
TEST_F(MainMenuTest, WhoMistakesAnotherOnesNameForHisCostsHimNoPassword)
{
    openPanel("KW_BTN_HALVERN");
    logIn("张三", "secret-1");
    backToMenu();
    openPanel("KW_BTN_HALVERN");
    ASSERT_TRUE(touch("KW_BTN_SAVE_KEY"));
    at<uiEditCtrl>("KW_EDIT_PASSWORD").ClearText();
    logIn("", "secret-2");
    EXPECT_EQ("请核对您的输入后重试。", confirm());
    ASSERT_TRUE(shows("KW_EDIT_USERNAME"));
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    backToMenu();
    EXPECT_EQ("secret-1", accounts::password(ILobby::USER_PASS, "张三"));

    // The same mistake by way of a registration: the name already has a stored account on this
    // device. The wish of its owner is read after the panel has been opened again.
    accounts::addRecentName(ILobby::USER_PARTNER_100, "half");
    accounts::remember(ILobby::USER_PARTNER_100, "half", "secret-2");
    openPanel("KW_BTN_CORVANE");
    ASSERT_TRUE(touch("KW_BTN_SAVE_KEY"));
    fillRegistration("half");
    ASSERT_TRUE(touch("KW_BTN_REGISTER_OK"));
    confirm();
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_CHANGE_USER"));
    EXPECT_TRUE(accounts::willRemember(ILobby::USER_PARTNER_100, "half"));
}

// The password of the last player stands behind his name, until somebody types over that.
TEST_F(MainMenuTest, NobodyLogsInWithAnotherOnesPassword)
{
    layOutForTV();
    openPanel("KW_BTN_HALVERN");
    const std::string port = hideServer();
    logIn("张三", "secret-1");
    EXPECT_EQ(kNoNetwork, confirm());
    setPort(port);
    for (const char* kind : {"KW_BTN_HALVERN", "KW_BTN_PLUM_HALL"}) {
        openPanel(kind);
        type("KW_EDIT_USERNAME", "x");
        press(engine::KeyCentre); // of a remote, whose ring is on the button already
        player->wait(1);
        EXPECT_EQ("", textOf("KW_EDIT_PASSWORD"));
        EXPECT_TRUE(DialogHost::openBoxes().empty()) << "the panel shakes its head instead";
        press(engine::KeyBack);
    }
}

TEST_F(MainMenuTest, WithoutAServerANewAccountLeadsBackToTheMenu)
{
    openPanel("KW_BTN_CORVANE");
    fillRegistration("newcomer");
    // Hidden only when the form is complete. The account is still made, as the first dialog says;
    // confirming it starts the login, and that is what finds no network.
    const std::string port = hideServer();
    ASSERT_TRUE(touch("KW_BTN_REGISTER_OK"));
    EXPECT_EQ("现在可以用它登录了。", confirm());
    EXPECT_EQ(kNoNetwork, confirm());
    ASSERT_TRUE(shows("KW_BTN_CONSOLE"));
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_EDIT_USERNAME"));
    EXPECT_EQ("newcomer/long enough", fields());

    // Somebody plays as a guest before the new account is used.
    setPort(port);
    ASSERT_TRUE(touch("KW_BTN_LOGIN_ANONYMITY"));
    backToMenu();
    // Exactly one entry: neither the failed login nor the guest in between may list the name twice
    // or lose it, nor drop its password.
    EXPECT_EQ(1, std::ranges::count(accounts::recentNames(ILobby::USER_PARTNER_100), "newcomer"));
    EXPECT_EQ("long enough", accounts::password(ILobby::USER_PARTNER_100, "newcomer"));
}

TEST_F(MainMenuTest, WhoGoesBackFindsHisNewAccountInTheMenu)
{
    openPanel("KW_BTN_CORVANE");
    // This wish is spoken before the account exists. It has to hold through the registration, the
    // declined login and the later one, after which the password is still not stored.
    ASSERT_TRUE(touch("KW_BTN_SAVE_KEY")); // his password isn't to be remembered
    fillRegistration("newcomer");
    ASSERT_TRUE(touch("KW_BTN_REGISTER_OK"));
    decline();
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_EDIT_USERNAME"));
    EXPECT_EQ("newcomer/", fields());
    logIn("", "long enough");
    backToMenu();
    EXPECT_EQ("newcomer", textOf("KW_TEXT_NAME"));
    EXPECT_EQ("", accounts::password(ILobby::USER_PARTNER_100, "newcomer"));
}

TEST_F(MainMenuTest, AnnouncementsAreSplitAndListed)
{
    struct Case
    {
        const char* text;
        std::vector<std::array<std::string, 3>> shown; // head, info, end
    };
    const std::string longNews = "XYZ" + std::string(2000, 'n');
    // The first three characters are dropped, "|,,|" separates announcements, and empty ones are
    // left out. Within one, the head ends at '#', the end starts after '&', and ';' becomes a new
    // line. A lone '|' before the separator keeps the text in one piece. In "a&b#cd" the '&' comes
    // before the '#', so the end is "b#cd" while the head keeps "a&b".
    const Case cases[] = {
        {longNews.c_str(), {{"", longNews.substr(3), ""}}},
        {"XY", {}},
        {"XYZ", {}},
        {"XYZhead1#line1;line2&end1|,,|only info",
         {{"head1", "line1\n line2", "end1"}, {"", "only info", ""}}},
        {"XYZ|,,|a#b|,,|", {{"a", "b", ""}}},
        {"XYZa|b|,,|c", {{"", "a|b|,,|c", ""}}},
        {"XYZa&b#cd", {{"a&b", "cd", "b#cd"}}},
    };
    ASSERT_TRUE(shows("KW_BTN_CONSOLE"));
    player->wait(1);
    auto& list = at<uiAnnouncePanel>("KW_ANNOUNCE_PANEL");
    UINT index = 0;
    // Finds the first free place, since the servers' own announcements come first. The index then
    // runs on through all cases, and after each one no button may stand behind the last expected
    // entry.
    while (list.GetButton(index)) // those of the servers
        ++index;
    for (const Case& arrived : cases) {
        ILobby::CreateLobby()->GetAnnounce()->OnRespAnnounce(false, arrived.text);
        player->frame();
        for (const auto& expected : arrived.shown) {
            const auto shown = list.GetTextAnnounce(index++);
            uiBMText* texts[] = {shown.head, shown.info, shown.end};
            for (size_t i = 0; i < expected.size(); ++i)
                EXPECT_EQ(expected[i], texts[i] ? texts[i]->GetText() : "") << arrived.text;
        }
        EXPECT_FALSE(list.GetButton(index)) << arrived.text;
    }
    // The cases add six entries, yet 1 is expected, so this number isn't the length of the list.
    EXPECT_EQ("1", textOf("KW_ANNOUNCE_COUNT"));

    EXPECT_FALSE(player->find("KW_TEXT_ANNOUNCE_NONE"));
    ASSERT_TRUE(touch("KW_BTN_ANNOUNCE"));
    ASSERT_TRUE(touch("KW_BTN_ANNOUNCE_CLOSE"));
    ASSERT_TRUE(shows("KW_BTN_ANNOUNCE"));
    EXPECT_FALSE(player->find("KW_ANNOUNCE_COUNT_BACK")) << "they have been read";

    player->wait(0.5);
    RECT panel, button;
    at<GUI>("KW_GUI_ANNOUNCE_BACK").GetWorldRectInScale(panel);
    at<GUI>("KW_BTN_ANNOUNCE").GetWorldRectInScale(button);
    // Each sum is twice the middle of a rectangle, so a tolerance of 2 allows the two middles to
    // differ by 1. The closed panel has to end over its button.
    EXPECT_NEAR(panel.left + panel.right, button.left + button.right, 2);
    EXPECT_NEAR(panel.top + panel.bottom, button.top + button.bottom, 2);
}

TEST_F(MainMenuTest, ANewAccountIsShownAndSentToThePhone)
{
    ASSERT_TRUE(shows("KW_BTN_CONSOLE"));
    IMain* menu = ILobby::CreateLobby()->GetMain();
    // The answers are handed straight to the menu, so no server has to give them. The first brings
    // a dialog, the second a new account without a field for the phone, the third one with it.
    menu->OnRespQuickRegister(3, "没有名额", "", "", false, 0, 0);
    EXPECT_EQ("没有名额", confirm());
    menu->OnRespQuickRegister(2, "", "q1", "p1", false, 0, 1500);
    EXPECT_EQ("我们已经将您游客下的分值1500转入到下面的正式Corvane通行证账号中！祝您玩的开心！",
              textOf("KW_TEXT_QUICK_REG"));
    EXPECT_FALSE(player->find("KW_EDIT_QUICK_REG_SMG"));
    menu->OnRespQuickRegister(0, "", "q1", "p1", true, 100, 7);
    EXPECT_EQ("q1/p1", textOf("KW_TEXT_QUICK_REG_NAME") + "/" + textOf("KW_TEXT_QUICK_REG_KEY"));

    type("KW_EDIT_QUICK_REG_SMG", "1380000000");
    ASSERT_TRUE(touch("KW_BTN_QUICK_REG_SMG_SEND"));
    EXPECT_EQ("请输入正确的手机号~", confirm());
    // Adds to what is typed already: ten digits were refused, and the 0 makes them eleven, which
    // are accepted.
    type("KW_EDIT_QUICK_REG_SMG", "0");
    ASSERT_TRUE(touch("KW_BTN_QUICK_REG_SMG_SEND"));
    EXPECT_EQ("发送成功～", confirm());
    ASSERT_TRUE(touch("KW_BTN_QUICK_REG_CLOSE"));
    ASSERT_TRUE(shows("KW_SITE_PANEL_BACK")) << "the way leads on to the rooms";
    // The constructor doesn't clear this key, so it is removed here to keep it from the tests that
    // follow.
    SysFunc::RemoveData("KW_DATA_ZHUAN_ZHENG_NAME");
}

} // namespace
