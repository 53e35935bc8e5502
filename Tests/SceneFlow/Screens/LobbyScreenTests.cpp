#include "BMText.h"
#include "DialogHost.h"
#include "Files.h"
#include "GamePlayer.h"
#include "ILobby.h"
#include "LobbyData.h"
#include "PeerProcess.h"
#include "SitePanel.h"
#include "SysFunc.h"
#include "TextCtrl.h"

#include <memory>

namespace {

// The whole game with the platform's servers, played by touches.
class LobbyScreenTest : public WithRealShell
{
protected:
    LobbyScreenTest()
    {
        shell().registerClass("com/cv/vodariro/OnlineShell");
        peer.writeSettings(shell().dataFolder());
        LobbyData::LoadConfigXml();
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        player = std::make_unique<GamePlayer>(1280, 800);
        player->onFrame = [] { std::this_thread::sleep_for(std::chrono::milliseconds(1)); };
    }
    ~LobbyScreenTest() override
    {
        player.reset();
        ILobby::CreateLobby()->CancelLogin();
        ILobby::CreateLobby()->LeaveRoom();
    }

    testing::AssertionResult comes(const std::string& what, const std::function<bool()>& condition)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition()) {
            if (peer.hasComplained() || std::chrono::steady_clock::now() > end)
                return testing::AssertionFailure() << "no " << what;
            player->frame();
        }
        return testing::AssertionSuccess();
    }
    testing::AssertionResult shows(const std::string& key)
    {
        return comes(key, [&] { return player->find(key); });
    }
    testing::AssertionResult hides(const std::string& key)
    {
        return comes("end of " + key, [&] { return !player->find(key); });
    }
    testing::AssertionResult shows(const std::string& key, const std::string& text)
    {
        return comes(key + " with " + text, [&] { return textOf(key) == text; });
    }
    testing::AssertionResult serversTell(const std::string& event, int times = 1)
    {
        return comes(event, [&] { return peer.timesTold(event) >= times; });
    }
    std::string textOf(const std::string& key)
    {
        GUI* control = player->find(key);
        if (auto* text = dynamic_cast<uiTextCtrl*>(control))
            return text->GetText();
        auto* text = dynamic_cast<uiBMText*>(control);
        return text ? text->GetText() : "";
    }

    testing::AssertionResult touch(const std::string& key)
    {
        const auto found = shows(key);
        if (found) {
            player->wait(0.5); // panels slide and fade
            player->tap(key);
        }
        return found;
    }
    void touchRoom(int page, int entry)
    {
        const std::string key = "KW_SITE_PANEL_" + std::to_string(page);
        ASSERT_TRUE(shows(key));
        auto* panel = dynamic_cast<uiSitePanel*>(player->find(key));
        ASSERT_TRUE(panel && panel->GetTextCaption(entry));
        player->tap(*panel->GetTextCaption(entry));
    }
    void pressBack()
    {
        player->wait(0.1);
        engine::Input::keyPressed(engine::KeyBack);
        engine::Input::keyReleased(engine::KeyBack);
        player->frame();
    }
    // Text of the question, which is answered with this button.
    std::string answerBox(int button)
    {
        EXPECT_TRUE(comes("box", [] { return !DialogHost::openBoxes().empty(); }));
        if (DialogHost::openBoxes().empty())
            return "";
        const DialogBox box = DialogHost::openBoxes().back();
        DialogHost::answer(box.number, button);
        player->frame();
        return box.message;
    }

    PeerProcess peer;
    std::unique_ptr<GamePlayer> player;
};

TEST_F(LobbyScreenTest, AGuestPlaysInTheRoomOfHisChoiceAndComesBack)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_TEXT_SCORE", "1000"));
    ASSERT_TRUE(touch("KW_BTN_PANEL_1"));
    touchRoom(1, 0);
    ASSERT_TRUE(serversTell("room 201 entered"));
    ASSERT_TRUE(touch("KW_BTN_START_GAME"));
    ASSERT_TRUE(hides("KW_BTN_START_GAME"));

    // Back to the rooms, where the page is still open, and in again.
    pressBack();
    ASSERT_TRUE(touch("KW_MESSAGE_BOX_OK"));
    touchRoom(1, 0);
    ASSERT_TRUE(serversTell("room 201 entered", 2));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    pressBack();
    ASSERT_TRUE(touch("KW_BTN_BACK"));

    // The next login makes its own room list.
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_SITE_PANEL_1"));
}

} // namespace
