/*
 * Plays a user who registers, logs in, completes an account and buys points, by touches, keys and
 * typed text, with the servers in another process. The tests check the texts of boxes and fields
 * and which controls are there. Orders to the servers make them fail or hold answers back, so that
 * a test can act while a request is still on its way; such a silence has to be lifted before the
 * answer can be awaited. The last test needs no servers and checks the rules for names directly.
 */
#include "ScreenTest.h"

#include "Accounts.h"
#include "ISceneFlow.h"
#include "StorePanel.h"

#include <algorithm>

namespace {

class AccountScreenTest : public ScreenTest
{
protected:
    void openLogin(const char* kind, const CalledFrom& = {})
    {
        // Removes what an earlier login has stored, so that the forms open without a current
        // account. This has to come before the touches.
        for (const char* key :
             {accounts::kCurrentKind, accounts::kCurrentName, accounts::kGuestName})
            SysFunc::RemoveData(key);
        ASSERT_TRUE(touch("KW_BTN_CHANGE_USER"));
        ASSERT_TRUE(touch(kind));
    }
};

TEST_F(AccountScreenTest, ANewAccountIsLoggedInAtOnce)
{
    openLogin("KW_BTN_CORVANE");
    ASSERT_TRUE(touch("KW_BTN_REG_CORVANE"));

    // Who goes back without a name is not told that he has none.
    ASSERT_TRUE(touch("KW_EDIT_REGISTER_NAME"));
    ASSERT_TRUE(touch("KW_BTN_BACK"));
    openLogin("KW_BTN_CORVANE");
    EXPECT_TRUE(DialogHost::openBoxes().empty());
    ASSERT_TRUE(touch("KW_BTN_REG_CORVANE"));

    // Nor does the next form judge a name that he hasn't waited to hear about.
    type("KW_EDIT_REGISTER_NAME", "half");
    // Leaving the name field asks the servers about the name. The silence keeps that question open
    // while he goes back and opens a second form.
    peer.order("silence");
    ASSERT_TRUE(touch("KW_EDIT_REGISTER_PASSWORD"));
    ASSERT_TRUE(shows("KW_LOADING_BACK"));
    ASSERT_TRUE(touch("KW_BTN_BACK"));
    openLogin("KW_BTN_CORVANE");
    ASSERT_TRUE(touch("KW_BTN_SAVE_KEY")); // his password isn't to be remembered
    ASSERT_TRUE(touch("KW_BTN_REG_CORVANE"));
    ASSERT_TRUE(shows("KW_EDIT_REGISTER_NAME"));
    peer.order("no silence");
    ASSERT_TRUE(serversTell("web name check"));
    // That something doesn't appear can't be awaited. So the test waits until the servers have
    // dealt with the name, then gives the late answer half a second to do harm.
    player->wait(0.5);
    EXPECT_FALSE(player->find("KW_REGISTER_NAME_ENABLE"));

    type("KW_EDIT_REGISTER_NAME", "1");
    ASSERT_TRUE(touch("KW_EDIT_REGISTER_PASSWORD"));
    // The box says that the first character must not be a digit.
    EXPECT_EQ("第一位不得为数字", confirm());
    ASSERT_TRUE(touch("KW_EDIT_REGISTER_NAME"));
    engine::TextInput::backspace();
    engine::TextInput::type("half");
    peer.order("silence");
    type("KW_EDIT_REGISTER_PASSWORD", "short");
    ASSERT_TRUE(shows("KW_LOADING_BACK")) << "he waits to hear whether he can have the name";
    peer.order("no silence");
    ASSERT_TRUE(shows("KW_REGISTER_NAME_ENABLE"));
    EXPECT_EQ(0u, at<GUI>("KW_REGISTER_NAME_ENABLE").GetAniFrameFocus()) << "the name is taken";
    EXPECT_EQ("用不了，换一个", textOf("KW_TEXT_REGISTER_NAME_REFUSED"));

    // Typing adds to what the field holds: "half" becomes "halfway".
    type("KW_EDIT_REGISTER_NAME", "way");
    type("KW_EDIT_REGISTER_REPASSWORD", "short");
    // The first form asked about "half", this one about "half" and then "halfway", which makes
    // three. The name "1" is not among them, as it was refused before any question.
    ASSERT_TRUE(serversTell("web name check", 3));
    ASSERT_TRUE(hides("KW_LOADING_BACK")); // it takes all touches
    ASSERT_TRUE(touch("KW_BTN_REGISTER_OK"));
    EXPECT_EQ("密码需大于6个字符", confirm());
    // "short" has 5 characters and the box wants more than 6. Now it is "short-1" with 7, which is
    // long enough but differs from the repeated "short", so the next box says that the two don't
    // match.
    type("KW_EDIT_REGISTER_PASSWORD", "-1");
    ASSERT_TRUE(touch("KW_BTN_REGISTER_OK"));
    EXPECT_EQ("两次输入的密码不一致", confirm());
    ASSERT_TRUE(touch("KW_BTN_REGISTER_OK"));
    EXPECT_EQ("请输入密码", confirm()) << "both have to be typed again";
    type("KW_EDIT_REGISTER_PASSWORD", "long enough");
    type("KW_EDIT_REGISTER_REPASSWORD", "long enough");
    ASSERT_TRUE(touch("KW_BTN_REGISTER_WOMAN"));
    ASSERT_TRUE(touch("KW_BTN_REGISTER_OK"));
    // Waits for the box without answering it, because the stored name has to change while it is
    // open.
    ASSERT_TRUE(comes("answer", [] { return !DialogHost::openBoxes().empty(); }));
    SysFunc::SaveStringData(accounts::kTypedName, "another"); // who has logged in meanwhile
    EXPECT_EQ("现在可以用它登录了。", confirm());
    ASSERT_TRUE(serversTell("lobby login welcome"));
    ASSERT_TRUE(shows("KW_TEXT_NAME", "halfway"));
    // The login must use the name that was registered, not the one stored meanwhile, which mustn't
    // get among the recent names either.
    EXPECT_EQ(0, std::ranges::count(accounts::recentNames(ILobby::USER_PARTNER_100), "another"));
    // The password isn't kept because he touched KW_BTN_SAVE_KEY above.
    EXPECT_EQ("", accounts::password(ILobby::USER_PARTNER_100, "halfway"));
}

TEST_F(AccountScreenTest, WithoutAServiceTheFormStaysAsItIs)
{
    peer.order("status-500");
    openLogin("KW_BTN_CORVANE");
    ASSERT_TRUE(touch("KW_BTN_REG_CORVANE"));
    type("KW_EDIT_REGISTER_NAME", "halfway");
    type("KW_EDIT_REGISTER_PASSWORD", "long enough");
    // The box says that the server hasn't answered. It comes from the question about the name,
    // sent when he went on to the password.
    EXPECT_EQ("服务器没有回应，请稍后再试。", confirm());
    EXPECT_FALSE(player->find("KW_REGISTER_NAME_ENABLE")) << "it may be free";
    type("KW_EDIT_REGISTER_REPASSWORD", "long enough");
    // A name that couldn't be checked doesn't stop him: the registration is tried and fails with
    // the same text.
    ASSERT_TRUE(touch("KW_BTN_REGISTER_OK"));
    EXPECT_EQ("服务器没有回应，请稍后再试。", confirm());
    ASSERT_TRUE(hides("KW_LOADING_BACK"));
    EXPECT_EQ("halfway", textOf("KW_EDIT_REGISTER_NAME"));
}

// The veil keeps fingers away, but not the remote of a TV.
TEST_F(AccountScreenTest, ARegistrationIsSentOnce)
{
    openLogin("KW_BTN_CORVANE");
    layOutForTV();
    ASSERT_TRUE(touch("KW_BTN_REG_CORVANE"));
    type("KW_EDIT_REGISTER_NAME", "Wanga");
    type("KW_EDIT_REGISTER_PASSWORD", "secret-1");
    ASSERT_TRUE(shows("KW_REGISTER_NAME_ENABLE")); // until then the veil takes all touches
    type("KW_EDIT_REGISTER_REPASSWORD", "secret-1");
    peer.order("silence");
    // Four steps down lead from the repeated password to the button that sends the form.
    for (int row = 0; row < 4; ++row)
        press(engine::KeyDown);
    press(engine::KeyCentre);
    ASSERT_TRUE(shows("KW_LOADING_BACK"));
    // Pressed while the first request is still unanswered, this must not send a second one.
    press(engine::KeyCentre);
    peer.order("no silence");
    // The box says that he can log in with the account now. It is declined, since confirming it
    // would go on to the login.
    EXPECT_EQ("现在可以用它登录了。", decline());
}

TEST_F(AccountScreenTest, TheKeyboardGoesWithTheRegistrationsWebPage)
{
    const std::string settings = shell().dataFolder() / "Resources/LobbyData.json";
    std::ifstream written(settings);
    std::string text{std::istreambuf_iterator<char>(written), {}};
    const auto change = [&text](const std::string& from, const std::string& to) {
        // The text has to be there: if find() fails, replace() throws std::out_of_range.
        text.replace(text.find(from), from.size(), to);
    };
    change(R"("REGISTER_TYPE": "0")", R"("REGISTER_TYPE": "1")");
    change(R"("REGISTER_URL": "http)", R"("REGISTER_URL": ")"); // opens no browser
    // The temporary stream is closed at the end of this statement, so the whole text is in the
    // file before the settings are loaded again.
    std::ofstream(settings) << text;
    LobbyData::LoadConfigXml();
    openLogin("KW_BTN_CORVANE");
    ASSERT_TRUE(touch("KW_BTN_REG_CORVANE"));
    ASSERT_TRUE(shows("KW_BTN_REFRESH"));
    engine::TextInput::openKeyboard(); // as a field of the page does
    press(engine::KeyBack);
    ASSERT_TRUE(shows("KW_BTN_CONSOLE"));
    EXPECT_FALSE(engine::TextInput::keyboardOpen());
}

TEST_F(AccountScreenTest, AnAccountWithoutANameGetsOne)
{
    openLogin("KW_BTN_HALVERN");
    type("KW_EDIT_USERNAME", "half");
    type("KW_EDIT_PASSWORD", "secret-2");
    ASSERT_TRUE(touch("KW_BTN_LOGIN_CORVANE"));
    ASSERT_TRUE(shows("KW_TEXT_FILLUP_HALVERN", "half"));
    type("KW_EDIT_FILLUP_NAME", "1");
    // A success that this form hasn't asked for. The form has to stay open, as the next touch
    // needs its button.
    ILobby::CreateLobby()->GetFillUp()->OnRespFillUp(0, ""); // to a form that he had left
    ASSERT_TRUE(touch("KW_BTN_FILLUP_OK"));
    EXPECT_EQ("第一位不得为数字", confirm());
    ASSERT_TRUE(touch("KW_EDIT_FILLUP_NAME"));
    engine::TextInput::backspace();
    engine::TextInput::type("王小明");
    peer.order("silence");
    ASSERT_TRUE(touch("KW_BTN_FILLUP_OK"));
    type("KW_EDIT_FILLUP_NAME", "等太久");
    ASSERT_TRUE(touch("KW_BTN_FILLUP_OK"));
    // Time for a box to appear, if the second name were judged or sent.
    player->wait(0.1);
    EXPECT_TRUE(DialogHost::openBoxes().empty()) << "one name is on its way, another isn't taken";
    peer.order("no silence");
    ASSERT_TRUE(shows("KW_SITE_PANEL_BACK"));
}

TEST_F(AccountScreenTest, AGuestChoosesHisNameAndBuysPoints)
{
    openLogin("KW_BTN_CORVANE");
    ASSERT_TRUE(touch("KW_BTN_LOGIN_ANONYMITY"));
    ASSERT_TRUE(shows("KW_TEXT_SCORE", "10000"));
    ASSERT_TRUE(touch("KW_PLAYER_SEX"));
    ASSERT_TRUE(touch("KW_BTN_RENAME_OK")); // before he has typed: leads to the name
    engine::TextInput::type("王");
    ASSERT_TRUE(touch("KW_BTN_RENAME_OK"));
    EXPECT_EQ("恭喜您修改昵称成功！", confirm());
    EXPECT_FALSE(player->find("KW_BTN_RENAME_OK")) << "only once";
    ASSERT_TRUE(touch("KW_BTN_BACK"));
    ASSERT_TRUE(shows("KW_TEXT_NAME", "游客王"));

    ASSERT_TRUE(touch("KW_BTN_STORE"));
    ASSERT_TRUE(shows("KW_TEXT_STORE_DESCRIPTION", "6000 开心豆"));
    auto& goods = at<uiStorePanel>("KW_STORE_PANEL");
    ASSERT_TRUE(
        comes("picture", [&] { return goods.GetButton(0)->GetChildByCaption("ProductPic"); }));
    // The drag goes 40 to the left, starting at the right edge of the second product. The
    // description then changes from the first product's 6000 to the second's 33000.
    RECT second;
    goods.GetButton(1)->GetWorldRectInScale(second);
    player->drag(second.right, second.top + 20, second.right - 40, second.top + 20);
    ASSERT_TRUE(shows("KW_TEXT_STORE_DESCRIPTION", "33000 开心豆")) << "the first one is cut off";
    player->wait(1);
    player->tap(*goods.GetButton(1));
    EXPECT_EQ("确定用 ￥30.00 购买“33000”吗？", confirm());
    // The guest's 10000 and the 33000 he has bought.
    ASSERT_TRUE(shows("KW_TEXT_SCORE", "43000"));
    confirm();
    ASSERT_TRUE(touch("KW_BTN_BACK"));
    ASSERT_TRUE(shows("KW_SITE_PANEL_BACK"));
    EXPECT_EQ("43000", textOf("KW_TEXT_SCORE"));

    // The server puts him out of the room. His profile keeps what it knows.
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    // Stored by hand, "9 in all, 9 won" can be recognised in the profile after the return to the
    // menu.
    SysFunc::SaveStringData("KW_GUI_USER_INFO_GAME_COUNT", "总 9 胜 9");
    GameDataCache::sharedCache()->dumpAllInfo();
    ISceneFlow::goScene(SCENE_ONLINE_TABLE, SCENE_MAIN_MENU, 0);
    ASSERT_TRUE(touch("KW_PLAYER_SEX"));
    EXPECT_TRUE(shows("KW_USER_INFO_GAME_COUNT", "总 9 胜 9"));
}

TEST_F(AccountScreenTest, APaymentThatCannotBeReportedIsToldOnce)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_STORE"));
    ASSERT_TRUE(shows("KW_TEXT_STORE_DESCRIPTION", "6000 开心豆"));
    // Ordered only after the goods are shown, so that the store opens normally and just the report
    // of the payment fails.
    peer.order("no-session");
    player->wait(1);
    player->tap(*at<uiStorePanel>("KW_STORE_PANEL").GetButton(0));
    confirm(); // the payment
    // The box says that the servers can't be reached for now and that the points will come with
    // the next login.
    EXPECT_EQ("暂时连接不上服务器，开心豆会在下次登录时到账。", confirm());
    player->wait(0.1);
    // The message is evaluated only if the expectation fails, and then there is a box for back()
    // to return.
    EXPECT_TRUE(DialogHost::openBoxes().empty()) << DialogHost::openBoxes().back().message;
}

TEST_F(WithRealShell, NamesHaveRules)
{
    // A Chinese character counts as two: five make 10 and pass, six make 12 and don't. The signs
    // and digits are refused only in first place, so "a1#*_" is a good name. No fault is nullptr,
    // which EXPECT_STREQ tells apart from an empty text.
    constexpr std::pair<const char*, const char*> kCases[] = {
        {"", "用户名不能为空"},       {"1a", "第一位不得为数字"},
        {"#a", "第一位不得为井号"},   {"*a", "第一位不得为星号"},
        {"_a", "第一位不得为下划线"}, {"a1#*_", nullptr},
        {"abcdefghij", nullptr},      {"abcdefghijk", "不得超过5个中文或10个字符"},
        {"一二三四五", nullptr},      {"一二三四五六", "不得超过5个中文或10个字符"},
    };
    for (const auto& [name, fault] : kCases)
        EXPECT_STREQ(fault, accounts::nameFault(name)) << name;
}

} // namespace
