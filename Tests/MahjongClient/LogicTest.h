/*
 * Replaces the surroundings of the real game logic, so that tests can play without a server or a
 * layout. Guests are the players, RecordingWindow answers the logic's questions about them and
 * writes down what it asks for, and LogicTable joins both to a logic that has been given a rule.
 * Messages go in through tell and notify; what comes out is read from the window's lists, which
 * grow until forget empties them.
 */
#pragma once

#include "CMahLogicEx.h"
#include "LayoutEvents.h"
#include "LayoutView.h"
#include "PlayerLibrary.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <array>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

// Somebody at the table.
struct Guest : PlayerLibrary
{
    explicit Guest(int16_t place) : name("P" + std::to_string(place)), seat(place) {}

    std::string name;
    bool male = true;
    int16_t seat;
    int16_t state = USER_PLAYING;
    uint8_t playState = 0;
    int64_t score = 0;

    // Follows from the seat: the guest at seat 2 has number 102. Changing the seat changes the id
    // too, and a lookup by the old id then fails.
    uint64_t id() const { return GCFW::MAKEUSERID(getBrandID(), getNumberID()); }
    uint32_t getBrandID() const override { return 1; }
    uint32_t getNumberID() const override { return 100 + seat; }
    const char* getNickName() const override { return name.c_str(); }
    bool IsMale() const override { return male; }
    bool IsFemale() const override { return !male; }
    int64_t getPlayTypeScore() const override { return score; }
    int16_t getState() const override { return state; }
    int16_t getSeat() const override { return seat; }
    uint8_t GetPlayState() const override { return playState; }
};

// A table window without a layout: it keeps what the game tells it. It has every control, but as a
// node only what a test puts into nodes.
class RecordingWindow : public GCFW::uiFrameworkInterface
{
public:
    // The record is kept whole and as raw bytes, because its type depends on the id. The key is
    // the text at its beginning.
    struct Command
    {
        UINT id;
        std::string key;
        std::string record;
    };
    struct Packet
    {
        uint16_t id;
        std::string body;
    };

    std::vector<Command> commands;
    std::vector<Packet> packets;
    std::vector<std::string> sounds;
    // The seconds last set for each timer id. They don't run down, and forget leaves them as they
    // are.
    std::map<uint32_t, uint32_t> timers;
    std::vector<std::string> calls; // the other requests, by name

    std::map<std::string, GUI*> nodes;
    std::set<std::string> missing; // controls that this layout lacks
    std::array<Guest*, 4> guests{};
    Guest* self = nullptr;
    bool online = false;
    std::function<void(const Packet&)> onSend; // answers inside the call, as an offline table does
    std::function<void(UINT command, void* record)> onCommand; // what a layout fills in

    // ---- What a player would see

    // By the last command for the control; empty or false before there was any.
    template <class Record> Record last(UINT id, const std::string& key) const
    {
        // Starts zeroed and goes through the commands from the oldest to the newest, so the last
        // match stays. Record must be the type that belongs to the id, since its full size is
        // copied from the stored bytes.
        Record record{};
        for (const Command& command : commands)
            if (command.id == id && command.key == key)
                std::memcpy(&record, command.record.data(), sizeof record);
        return record;
    }
    bool isShown(const std::string& key) const
    {
        return last<ClientInterface::EVENT::BASIC::EventSetRender>(
                   ClientInterface::EVENT::EVENT_SET_RENDER, key)
            .show;
    }
    std::string text(const std::string& key) const
    {
        return last<ClientInterface::EVENT::BASIC::EventSetText>(
                   ClientInterface::EVENT::EVENT_SET_TEXT, key)
            .text;
    }
    LONG frame(const std::string& key) const
    {
        return last<ClientInterface::EVENT::BASIC::EventSetGUIFrame>(
                   ClientInterface::EVENT::EVENT_SET_GUI_FRAME, key)
            .frame;
    }
    // The shown controls whose keys begin so.
    std::vector<std::string> shown(const std::string& prefix) const
    {
        // A set gives each key once and in alphabetical order. isShown looks at the last command
        // for the key, so a control that was shown and then hidden is left out.
        std::set<std::string> keys;
        for (const Command& command : commands)
            if (command.key.starts_with(prefix) && isShown(command.key))
                keys.insert(command.key);
        return {keys.begin(), keys.end()};
    }
    // Clears the four lists but not timers, nodes or hooks. A control that was shown before counts
    // as not shown afterwards, until a new command comes.
    void forget()
    {
        commands.clear();
        packets.clear();
        sounds.clear();
        calls.clear();
    }

    // ---- GCFW::uiFrameworkInterface

    using uiFrameworkInterface::SetRender;
    int Invoke(const std::string&, uint32_t command, void* record, uint32_t length) override
    {
        // Copied before onCommand runs, because that may fill in the caller's record. The key is
        // read up to the first zero, so a record has to begin with it.
        const std::string bytes(static_cast<const char*>(record), length);
        const std::string key = bytes.c_str();
        // A missing control fails with -1 and leaves no command behind.
        if (missing.count(key))
            return -1;
        commands.push_back({command, key, bytes});
        if (onCommand)
            onCommand(command, record);
        return 0;
    }
    GUI* GetCfgGui(const std::string&, const std::string& key) override
    {
        const auto found = nodes.find(key);
        return found == nodes.end() ? nullptr : found->second;
    }
    UINT PlayEffect(const char* name, BOOL) override
    {
        sounds.push_back(name);
        return 0; // nothing plays
    }
    int SendPacket(uint16_t id, const char* data, uint16_t length) override
    {
        // A copy of its own, not a reference into packets: onSend can lead to more packets or to
        // forget, and either could make such a reference invalid.
        const Packet packet{id, std::string(data, length)};
        packets.push_back(packet);
        if (onSend)
            onSend(packet);
        return 0;
    }
    bool IsOnlineGame() override { return online; }
    bool SetReadyStart() override { return call("SetReadyStart"); }
    int GameClientClose(uint32_t) override { return call("GameClientClose"); }
    int ReqSignup() override { return call("ReqSignup"); }

    bool GetPlayerByFilter(uint32_t, uint32_t seat, uint32_t, GCFW::IPLAYER*& player) override
    {
        return GetPlayingPlayerBySeat(static_cast<int16_t>(seat), player);
    }
    bool GetPlayerData(uint64_t userId, GCFW::IPLAYER*& player) override
    {
        player = nullptr;
        for (Guest* guest : guests)
            if (guest && guest->id() == userId)
                player = guest;
        // The own player is found even if he has no seat in guests.
        if (self && self->id() == userId)
            player = self;
        return player;
    }
    bool GetSelfPlayer(GCFW::IPLAYER*& player) override
    {
        player = self;
        return player;
    }
    bool GetPlayingPlayerBySeat(int16_t seat, GCFW::IPLAYER*& player) override
    {
        // The range is checked before the seat is used as an index. An empty seat and a watcher
        // both give null and false.
        const bool sits = seat >= 0 && seat < 4 && guests[seat];
        player = sits && guests[seat]->state != USER_WATCHER ? guests[seat] : nullptr;
        return player;
    }
    bool GetSelfUserID(uint64_t& userId) override
    {
        userId = self ? self->id() : 0;
        return self;
    }
    bool GetPlayingUserIDBySeat(int16_t seat, uint64_t& userId) override
    {
        GCFW::IPLAYER* player = nullptr;
        const bool found = GetPlayingPlayerBySeat(seat, player);
        userId = found ? guests[seat]->id() : 0;
        return found;
    }

    bool GetTableData(GCFW::TTABLEDATA&) override { return false; }
    bool SetGameTimer(uint32_t id, uint32_t seconds) override
    {
        // Noted, but nothing counts down. A test that needs a tick has to call the timer handler
        // itself.
        timers[id] = seconds;
        return true;
    }
    bool EnableAccelerometer() override { return false; }
    int ReqConsoleToOnline() override { return 0; }
    int ReqConsoleResetGame() override { return 0; }
    bool SendQueryAction(uint64_t, uint64_t, int32_t, int32_t) override { return false; }
    bool SendReplyAction(uint64_t, uint64_t, int32_t, int32_t) override { return false; }
    bool SendReplyActionSetup(int32_t, int32_t) override { return false; }
    bool SetChatLimit(int32_t, int16_t) override { return false; }
    bool SendChat(uint32_t, const std::string&) override { return false; }
    bool ShowChat(uint32_t, const std::string& text, uint64_t) override
    {
        return call("ShowChat " + text);
    }
    bool SendTalk(uint32_t, int16_t) override { return false; }
    bool ShowTalk(uint32_t, int16_t, uint64_t) override { return false; }
    bool ResetChatTo(uint64_t) override { return false; }
    int SendNotifyMessage(uint32_t, uint32_t, uint32_t, const std::string&, int32_t,
                          const std::string&) override
    {
        return 0;
    }
    bool UpdateCfgGui(const std::string&, const std::string&, const std::string&,
                      const std::string&) override
    {
        return false;
    }
    bool ArrangeCfgGui(const std::string&, const std::string&) override { return true; }
    bool ArrangeCfgGuiEx(const std::string&, const std::string&) override { return true; }
    bool SetRender(const std::string&, const std::string& key, bool show, bool fade) override
    {
        // Goes through Invoke like other commands, so isShown sees it, and a missing control gives
        // false.
        ClientInterface::EVENT::BASIC::EventSetRender record{.show = show, .fade = fade};
        putText(record.key, key);
        return !Invoke("", ClientInterface::EVENT::EVENT_SET_RENDER, &record, sizeof record);
    }
    // Keeps nothing, so text() knows only what came through Invoke as EVENT_SET_TEXT.
    bool SetText(const std::string&, const std::string&, const std::string&, uint32_t) override
    {
        return false;
    }
    void ClosePanels() override { call("ClosePanels"); }
    void SetOffering(bool isOffering) override { call(isOffering ? "offer" : "no offer"); }

private:
    bool call(const std::string& name)
    {
        calls.push_back(name);
        return true;
    }
};

// The game of the player at seat 0, with three others around him: seat 1 at screen position 2, seat
// 2 at 3, seat 3 at 0. For tests that need nodes or a shell: put one into a fixture of those.
struct LogicTable
{
    // The players are seated before init and the rule, so that the logic finds them if it asks.
    // The default rule comes last and its commands are forgotten, so a test begins with empty
    // lists.
    explicit LogicTable(int16_t ownSeat = 0)
    {
        for (Guest& guest : guests)
            window.guests[guest.seat] = &guest;
        window.self = &guests[ownSeat];
        logic->set_max_player(4);
        logic->init();
        tell(msgGameRule());
        window.forget();
    }

    // Writes the record into a buffer of its full size and passes on the length that was written,
    // so the logic has to read it from bytes, as it does with a message from the server.
    template <IsRecord Message> void tell(const Message& message)
    {
        char body[recordSize<Message>()];
        const auto length = static_cast<uint16_t>(writeRecord(message, body));
        logic->OnReceivePacket(Message::ID, body, length);
    }
    void notify(uint32_t command, const std::string& key, uint32_t wparam = 0, uint32_t lparam = 0)
    {
        logic->OnNotifyMessage(command, wparam, lparam, key);
    }
    CMahDataEx& data() { return *logic->getmdx(); }

    std::array<Guest, 4> guests{Guest(0), Guest(1), Guest(2), Guest(3)};
    RecordingWindow window;
    // Declared last: the window has to exist when the logic is made, and the logic is released
    // before the window it was given.
    std::unique_ptr<CCMahLogicEx, void (*)(CCMahLogicEx*)> logic{
        static_cast<CCMahLogicEx*>(CCMahLogic::create_mah_logic(&window)),
        [](CCMahLogicEx* made) { CCMahLogic::release_mah_logic(made); }};
};

// gtest makes a new object for each test, so each begins with a new table.
class LogicTest : public testing::Test, protected LogicTable
{
};
