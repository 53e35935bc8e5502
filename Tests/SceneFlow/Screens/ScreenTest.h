/*
 * Starts the whole game against a server process of its own and gives tests the means to play it:
 * wait for a control, touch it, type, answer a box. The waiting goes through comes(), which runs
 * frames until a condition holds, the peer complains or a minute of real time is over, and then
 * reports what stood on the screen instead. Addresses meant for the browser end up in a file that
 * browserGets() searches.
 */
#pragma once

#include "BMText.h"
#include "CalledFrom.h"
#include "DialogHost.h"
#include "Files.h"
#include "GameDataCache.h"
#include "GamePlayer.h"
#include "ILobby.h"
#include "LobbyData.h"
#include "PeerProcess.h"
#include "StartedLobby.h"
#include "SysFunc.h"
#include "TextCtrl.h"

#include <memory>

// The whole game, played by touches, with the platform's servers in another process.
class ScreenTest : public WithRealShell
{
protected:
    ScreenTest()
    {
        shell().registerClass("com/cv/vodariro/OnlineShell");
        // The settings and the resource path have to be in place before the lobby starts.
        peer.writeSettings(shell().dataFolder());
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        startedLobby();
        replaceBrowser();
        player = std::make_unique<GamePlayer>(1280, 800);
        // The servers answer in real time from another process, so each frame gives up a
        // millisecond rather than keeping a processor busy.
        player->onFrame = [] { std::this_thread::sleep_for(std::chrono::milliseconds(1)); };
    }
    ~ScreenTest() override
    {
        // Removes the whole folder of the layout, so that a TV layout doesn't reach the next test.
        remove_all(ownLayout().parent_path());
        // The player goes while the peer still runs, since members outlive this body.
        player.reset();
        ILobby::CreateLobby()->CancelLogin();
        ILobby::CreateLobby()->LeaveRoom();
    }

    // The screens that open from now on can be played with the remote of a TV.
    void layOutForTV()
    {
        std::ifstream shipped(SOURCE_FOLDER "/Resources/FrameworkConfig.xml");
        std::string text{std::istreambuf_iterator<char>(shipped), {}};
        const std::string root = "<Screens";
        // Inserted right behind the tag's name, with a space of its own: "<Screens" becomes
        // "<Screens TVMode="1"". The shipped file has to contain that tag.
        text.insert(text.find(root) + root.size(), R"( TVMode="1")");
        std::ofstream(ownLayout()) << text;
    }

    testing::AssertionResult comes(const std::string& what, const std::function<bool()>& condition)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        // Tested before each frame, so a condition that holds already costs no frame.
        while (!condition()) {
            if (peer.hasComplained() || std::chrono::steady_clock::now() > end)
                return testing::AssertionFailure() << "no " << what << " but" << shownKeys();
            player->frame();
        }
        return testing::AssertionSuccess();
    }
    testing::AssertionResult shows(const std::string& key)
    {
        return comes(key, [&] { return player->find(key); });
    }
    // Holds at once for a key that was never there; make sure first that it was shown.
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
        // At least that many: an event told more often passes, too.
        return comes(event, [&] { return peer.timesTold(event) >= times; });
    }
    testing::AssertionResult browserGets(const std::string& endOfAddress)
    {
        return comes("page " + endOfAddress, [&] {
            // Opened anew for each test of the condition, because another process appends to it.
            // As long as there is no file, nothing is read and the wait goes on.
            std::ifstream pages(m_pages);
            std::string address;
            while (std::getline(pages, address))
                if (address.ends_with(endOfAddress))
                    return true;
            return false;
        });
    }
    template <class Control> Control& at(const std::string& key)
    {
        return player->at<Control>(key);
    }
    // Two kinds of control carry text. A missing key or another kind gives "", so waiting for an
    // empty text also succeeds without the control.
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
        // Tells only that the key came into sight, not whether the tap had an effect.
        return found;
    }
    // A failed ASSERT leaves only this function; the caller goes on.
    void type(const std::string& key, const std::string& text, const CalledFrom& = {})
    {
        ASSERT_TRUE(touch(key));
        engine::TextInput::type(text);
    }
    void press(engine::Key key) { player->press(key); }
    // Both return the text of the message or question.
    std::string confirm(const CalledFrom& = {}) { return answer(engine::KeyEnter); }
    std::string decline(const CalledFrom& = {}) { return answer(engine::KeyBack); }

    PeerProcess peer;
    std::unique_ptr<GamePlayer> player;

private:
    std::string answer(engine::Key key)
    {
        EXPECT_TRUE(comes("box", [] { return !DialogHost::openBoxes().empty(); }));
        // The EXPECT above doesn't stop the test, and back() must not be called on an empty list.
        if (DialogHost::openBoxes().empty())
            return "";
        // Copied before the key is pressed, as the box may be gone afterwards.
        const std::string text = DialogHost::openBoxes().back().message;
        press(key);
        return text;
    }
    static std::filesystem::path ownLayout()
    {
        return shell().dataFolder() / "Resources/FrameworkConfig.xml";
    }
    // That of whoever runs the tests stays closed.
    void replaceBrowser()
    {
        const auto program = shell().programFolder() / "xdg-open";
        std::filesystem::create_directories(shell().programFolder());
        std::filesystem::remove(m_pages);
        // A path is streamed in quotes, so the script also works when the folder's name has
        // spaces. It adds one address a line, as browserGets() reads them.
        std::ofstream(program) << "#!/bin/sh\necho \"$1\" >> " << m_pages << '\n';
        std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    }
    std::string shownKeys() const
    {
        std::string keys;
        for (const GUI* control : player->shown())
            keys += " " + GamePlayer::keyOf(*control);
        for (const DialogBox& box : DialogHost::openBoxes())
            keys += " \"" + box.message + "\"";
        return keys;
    }

    const std::filesystem::path m_pages = shell().dataFolder() / "pages";
};
