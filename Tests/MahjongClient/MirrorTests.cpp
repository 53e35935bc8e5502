/*
 * Plays whole hands on a real table and checks that a client's data say just what its player may
 * know. The table's messages reach a Client, which hands them to the logic of its LogicTable and
 * answers by the controls of that view; what the view sends goes straight back to the table. Sight
 * turns both sides into text, with hidden tiles masked on the table's side, so a plain comparison
 * finds a difference. Mirror drives the rounds with seeded chance, and the last test checks a
 * watcher in the same way.
 */
#include "LogicTest.h"

#include "GameLogic.h"
#include "TableClock.h"
#include "TableHost.h"
#include "TestServer.h"

#include <random>

// Whole hands between the real table and the real logic of its players, who play by the controls
// that they would touch. At every moment the client knows what its player may know.

namespace {

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;

// What a player may know of a game, in words. forSeat: whose eyes see it.
class Sight
{
public:
    // isTable marks the data that know everything. They are masked for forSeat, while a client's
    // data are written as they are, so a tile that it shouldn't know shows up as a difference.
    Sight(const CMahDataEx& data, int16_t forSeat, bool isTable)
    {
        add("step", data.get_game_step_id());
        if (data.get_game_step_id() != STEP_NONE)
            addTurn(data);
        for (int16_t seat = 0; seat < 4; ++seat)
            if (const TPLAYERMAHDATA* const player = data.player(seat)) {
                m_text += "\nseat " + std::to_string(seat);
                addSeat(*player, isTable && seat != forSeat,
                        isTable && data.get_game_step_id() == STEP_NONE);
            }
    }
    const std::string& text() const { return m_text; }

private:
    void addTurn(const CMahDataEx& data)
    {
        add("wall", data.countwalls());
        add("asc", data.getasc());
        add("desc", data.getdesc());
        add("jokers", data.getgdd().jokerdata.jokers);
        if (!data.getgdd().jokerdata.jokers.empty()) // else they are those of the last hand
            add("laizi-pi", data.lzps);
        for (const TWALLMAH& open : data.getgdd().opens) {
            add("opened", open.index);
            add("opened tile", open.mah);
        }
        add("turn", data.getstate(0));
        add("who plays", data.get_who_play());
        add("who played", data.get_just_seat());
        add("played", data.get_just_played());
    }
    // When the hand is over everybody lays his tiles open, in groups.
    void addSeat(const TPLAYERMAHDATA& player, bool isHidden, bool isOver)
    {
        // Once a hand is over the table's side is written with empty hands and with hu_combs in
        // place of combs, because the client holds the tiles as open groups by then.
        addHand("hand", isOver ? MahList() : player.hands, isHidden);
        addHand("drawn", isOver ? MahList() : player.danfang, isHidden);
        for (const TCOMB& comb : isOver ? player.hu_combs : player.combs) {
            add(" meld", comb.flag);
            // That somebody else has a COMB_CKONG is known, but not its tiles, so only their
            // number counts until the hand is over.
            addHand("of", comb.mahs, !isOver && isHidden && comb.flag == COMB_CKONG);
            add("taken", comb.takemahs);
            add("from", static_cast<uint8_t>(comb.seat));
        }
        add("outs", player.outs);
        add("flowers", player.flowers);
        add("won", player.hu_type);
        add("place", player.hu_idx);
        add("on the tile of", player.discard);
        if (player.hu_idx) {
            // One number for both: id 12 with a count of 3 gives 1203.
            for (const TFANCNT& fan : player.hu_fancnts)
                add("fan", fan.id * 100 + fan.count);
            for (const int16_t liable : player.cbseats)
                add("paid by", liable);
        }
        add("points", player.hu_ftpoint);
        add("score", player.win_lost);
    }
    void add(const char* name, int value)
    {
        m_text.append(" ").append(name).append(" ").append(std::to_string(value));
    }
    // A tile becomes a digit for the suit and a hexadecimal one for the rank: suit 2 with rank 11
    // reads 2b. The modulo keeps the suit within the eight digits.
    void add(const char* name, const MahList& mahs)
    {
        m_text.append(" ").append(name).append(" [");
        for (const MahCode mah : mahs)
            m_text.append({' ', "01234567"[suitOf(mah) % 8], "0123456789abcdef"[rankOf(mah)]});
        m_text.append("]");
    }
    // Its order is the player's own affair.
    void addHand(const char* name, MahList mahs, bool isHidden)
    {
        // Sorts a copy, as the parameter is passed by value. A hidden hand becomes as many
        // MAH_HIDDEN as it has tiles, so a wrong number is still found.
        std::sort(mahs.begin(), mahs.end());
        add(name, isHidden ? MahList(mahs.size(), MAH_HIDDEN) : mahs);
    }

    std::string m_text;
};

// The winner has been celebrated: now the panel finds out who has paid for all.
void openEndPanel(LogicTable& view)
{
    for (int position = 0; position < 4; ++position)
        view.notify(GCMD_ANI_FRAME, "ANITYPE_MJJ_" + std::to_string(position));
}

// One person at the table. SendMsg takes in what the table says and notes what is to be done; act
// does it later, when the round comes to him. Both sides are compared after messages in the middle
// of a hand and again at the end of a round.
class Client : public IConsoleSender
{
public:
    Client(CTestServer& table, int16_t seat, uint32_t seed)
        : m_table(table), m_seat(seat), m_random(seed)
    {
        restart();
        m_console = table.CreateConsole(this, seat, false);
    }
    ~Client() override { IConsoleClient::ReleaseConsoleClient(m_console); }

    void sitDown()
    {
        // While he enters, a hand that is already running is told to him piece by piece. Until
        // that is finished his picture is incomplete, so SendMsg doesn't compare.
        m_isBehind = true;
        m_console->UserEnter(true);
        m_isBehind = false;
    }
    // Like a player whose phone was off.
    void restart()
    {
        // A new view knows neither the last hand nor the screen, so what was remembered of them
        // goes too. The console stays, and with it his seat at the table.
        m_hasSeenHand = false;
        m_screen.clear();
        view = std::make_unique<LogicTable>(m_seat);
        // Belongs to the new window, so it has to be set at each restart. The packet is delivered
        // within the call, so the table's replies can arrive before the click that caused them
        // returns.
        view->window.onSend = [this](const RecordingWindow::Packet& packet) {
            m_hasAnswered |= packet.id != msgEndWait::ID;
            m_console->ReceiveMessage(packet.id, packet.body.data(),
                                      static_cast<int>(packet.body.size()));
        };
    }
    void tick() { m_console->OnTimer(); }

    int SendMsg(int id, const char* data, int length) override
    {
        if (id == msgShowBtn::ID)
            m_mayStart = readRecord<msgShowBtn>(data, length).buttons & 1;
        // Automatic start: the hand may begin before he knows the rules of the table.
        if (id == msgPlayerEnter::ID && m_isBehind && m_random() % 2)
            start();
        if (id < 256)
            return 0;
        // Kept for the first start after a forged message. It's told again before msgStartGame,
        // because a forged rule would otherwise last into that hand.
        if (id == msgGameRule::ID)
            m_rule.assign(data, length);
        if (id == msgStartGame::ID && std::exchange(m_isMisled, false))
            tell(msgGameRule::ID, m_rule); // nothing else would mend it
        tell(id, {data, static_cast<std::size_t>(length)});
        // Noted after the tell. Even if the view has sent something while it was told, msgPower
        // still counts as a new and unanswered question.
        m_hasSeenDice |= id == msgThrowChip::ID;
        m_hasSeenDeal |= id == msgTakeFirst::ID;
        m_hasSeenHand |= id == msgStartGame::ID;
        m_isAsked |= id == msgPower::ID;
        m_hasAnswered &= id != msgPower::ID;
        if (id == msgEndGame::ID) {
            ++ended;
            openEndPanel(*view);
        }
        // Steps before and after, and a win, are told in several messages.
        if (!m_isBehind && truth().get_game_step_id() == STEP_PLAY_MAH &&
            view->logic->IsGameing() && truth().counthu() == 0)
            compare();
        return 0;
    }
    void SetConsole(IConsoleClient*) override {}
    void tell(int id, const std::string& body)
    {
        view->logic->OnReceivePacket(static_cast<uint16_t>(id), body.data(),
                                     static_cast<uint16_t>(body.size()));
        look();
        m_lastId = id;
        m_lastBody = body;
    }
    // What the table has never said: the last message cut short or with a wrong byte, or anything.
    void mislead()
    {
        std::string body = m_lastBody;
        int id = m_lastId;
        switch (m_random() % 4) {
        case 0:
            body.resize(m_random() % (body.size() + 1));
            break;
        case 1:
            if (!body.empty())
                body[m_random() % body.size()] = static_cast<char>(m_random());
            break;
        default:
            id = static_cast<int>(m_random() % 8 ? 513 + m_random() % 45
                                                 : std::array{766, 1026, 1031}[m_random() % 3]);
            body.resize(m_random() % 60);
            for (char& byte : body)
                byte = static_cast<char>(m_random() % 4 ? m_random() % 6 : m_random());
        }
        // Set before the tell, since a packet that the view sends in answer can bring messages
        // back through SendMsg, which compares.
        m_isMisled = true;
        tell(id, body);
    }

    void act()
    {
        // Each note is cleared before it's acted on. The action can bring new messages within the
        // call, and a note that they set must not be wiped out afterwards.
        if (std::exchange(m_mayStart, false))
            start();
        // Without a layout no animation runs, so the ends of the dice, the dealing and the sorting
        // are reported by hand.
        if (std::exchange(m_hasSeenDice, false))
            view->notify(GCMD_ANI_FRAME, "KW_CHIP_0");
        if (std::exchange(m_hasSeenDeal, false)) {
            view->notify(GCMD_DEAL_END, "KW_PLAYER_MAH_1");
            view->notify(GCMD_SORT_END, "KW_PLAYER_MAH_1");
        }
        if (truth().istrust(m_seat))
            click("KW_BTN_NOT_TRUST");
        if (std::exchange(m_isAsked, false))
            answer();
        look();
    }

    void compare()
    {
        const int32_t step = truth().get_game_step_id();
        if (m_isMisled || (!m_hasSeenHand && step == STEP_NONE))
            return; // nobody has told him how the last one has ended
        // ASSERT leaves just this function. The callers go on until they look at HasFatalFailure.
        ASSERT_EQ(Sight(truth(), m_seat, true).text(), Sight(view->data(), m_seat, false).text())
            << "at seat " << m_seat;
        if (step == STEP_PLAY_MAH)
            compareScreen();
    }
    // While the table waits.
    void comparePowers()
    {
        int32_t theirs = 0;
        int32_t ours = 0;
        truth().get_act_power(m_seat, theirs);
        view->data().get_act_power(m_seat, ours);
        // Once he has answered, the two sides may differ, so the check rests until the next
        // msgPower.
        if (!m_isMisled && !m_hasAnswered && truth().get_game_step_id() == STEP_PLAY_MAH) {
            ASSERT_EQ(theirs, ours) << "at seat " << m_seat;
        }
    }

    std::unique_ptr<LogicTable> view;
    int ended = 0;

private:
    const CMahDataEx& truth() const
    {
        return *static_cast<CGameLogic*>(m_table.gameLogic())->getmdx();
    }
    void start()
    {
        const std::string body = TableHost::bodyOf(msgPlayerStart());
        m_console->ReceiveMessage(msgPlayerStart::ID, body.data(), static_cast<int>(body.size()));
    }
    // Keeps the last command of each kind for each control.
    void look()
    {
        for (const RecordingWindow::Command& command : view->window.commands)
            m_screen[{command.id, command.key}] = command.record;
        view->window.forget();
    }
    template <class Record> Record shown(UINT command, const std::string& key, int position)
    {
        Record record{};
        const std::string& last = m_screen[{command, key + std::to_string(position)}];
        std::memcpy(&record, last.data(), last.size());
        return record;
    }
    static MahList codes(std::span<const EventTMahs> entries, int count)
    {
        MahList mahs;
        for (const EventTMahs& entry : entries.first(count))
            mahs.push_back(entry.mah);
        return mahs;
    }
    MahList tilesIn(const std::string& key, int position)
    {
        // The last command for a control can still hold old tiles while the control is hidden.
        // That and mode 2 both count as no tiles.
        constexpr BYTE EMPTIED = 2;
        const auto mahs = shown<EventSetOutMahs>(EVENT_SET_OUT_MAHS, key, position);
        const bool isShown = shown<EventSetRender>(EVENT_SET_RENDER, key, position).show;
        return isShown && mahs.mode != EMPTIED ? codes(mahs.mahs, mahs.count) : MahList();
    }
    // The data have just been compared with the table, so here the drawing is checked against the
    // data. The order of the tiles in a hand counts here, while Sight sorts it away.
    void compareScreen()
    {
        const CMahDataEx& data = view->data();
        for (int16_t seat = 0; seat < 4; ++seat) {
            const int position = view->logic->GetLocalBySeat(seat);
            const TPLAYERMAHDATA& player = *data.player(seat);
            const auto own =
                shown<EventSetPlayerMahs>(EVENT_SET_PLAYER_MAHS, "KW_PLAYER_MAH_", position);
            ASSERT_EQ(codes(own.hand.mahs, own.hand.count), player.hands) << "at " << position;
            ASSERT_EQ(codes(own.single.mahs, own.single.count), player.danfang);
            ASSERT_EQ(own.combCount, player.combs.size());
            ASSERT_EQ(tilesIn("KW_OUT_MAH_", position), player.outs) << "at " << position;
            ASSERT_EQ(tilesIn("KW_FLOWER_", position), player.flowers) << "at " << position;
        }
    }

    void click(const char* button) { view->notify(GCMD_BUTTON_CLICK, button); }
    void claim(const char* button, int32_t action)
    {
        std::vector<TCOMB> combs;
        // Collected before the click, which may send the claim and change the hand. With one
        // possibility the click is enough; with more, one has to be chosen from the list.
        view->logic->getmj()->test_act_power(m_seat, action, combs);
        ASSERT_TRUE(m_isMisled || !combs.empty()) << button;
        click(button);
        if (combs.size() < 2)
            return;
        TCOMB_C chosen = view->logic->tiles().COMB_COMBC(combs[m_random() % combs.size()]);
        view->notify(GCMD_COMB_CHOSEN, "KW_COMB_LIST", GCMD_MOUSE_LBUTTON, PointerToId(&chosen));
    }
    void answer()
    {
        const CCMahLogicEx& logic = *view->logic;
        // Takes an offer three times in four, and draws a number only if there is one. Offers are
        // tried from ACT_HU down to ACT_REPLACE. Chow has to pass a second draw and is taken three
        // times in eight. When nothing is taken he discards if he may, otherwise he cancels.
        const auto wants = [&](int32_t action) {
            return logic.HaveActionPower(action) && m_random() % 4;
        };
        if (wants(ACT_HU))
            click("KW_ACT_BTN_HU");
        else if (wants(ACT_KONG))
            claim("KW_ACT_BTN_KONG", ACT_KONG);
        else if (wants(ACT_PUNG))
            claim("KW_ACT_BTN_PUNG", ACT_PUNG);
        else if (m_random() % 2 && wants(ACT_CHOW))
            claim("KW_ACT_BTN_CHOW", ACT_CHOW);
        else if (wants(ACT_REPLACE))
            click("KW_ACT_BTN_REPLACE");
        else if (logic.HaveActionPower(ACT_PLAY))
            discard();
        else if (logic.HaveActionPower(ACT_CANCEL))
            click("KW_ACT_BTN_CANCEL");
    }
    void discard()
    {
        MahList mahs;
        MahList limits;
        view->data().getstands(m_seat, mahs);
        view->data().get_play_lmts(m_seat, limits);
        // Tiles that may not be played now are taken out first. After a forged message nothing may
        // be left, and then he sends no discard.
        std::erase_if(mahs, [&](MahCode mah) { return CMahBaseFunc::is_sub_mah(limits, mah); });
        ASSERT_TRUE(m_isMisled || !mahs.empty());
        if (mahs.empty())
            return;
        MahCode mah = 0;
        if (m_random() % 8 == 0 || !view->logic->getmr()->get_ai_auto_play(mahs, mah))
            mah = mahs[m_random() % mahs.size()];
        view->notify(GCMD_MAH_OUT, "KW_PLAYER_MAH_1", 0, mah);
    }

    CTestServer& m_table;
    int16_t m_seat;
    std::minstd_rand m_random;
    IConsoleClient* m_console = nullptr;
    bool m_mayStart = false;
    bool m_hasSeenDice = false;
    bool m_hasSeenDeal = false;
    bool m_isAsked = false;
    bool m_hasAnswered = false;
    bool m_hasSeenHand = false;
    bool m_isBehind = false; // of a hand that has begun without him
    bool m_isMisled = false;
    std::string m_rule;
    int m_lastId = 0;
    std::string m_lastBody;
    std::map<std::pair<UINT, std::string>, std::string> m_screen;
};

struct Table
{
    const char* name;
    const char* rule;
    int people;
    int hands;

    friend void PrintTo(const Table& table, std::ostream* out) { *out << table.name; }
};

class Mirror : public testing::TestWithParam<Table>
{
protected:
    Mirror()
    {
        // Set before the table exists, so that its first shuffle can use it. Seed 0 gives 5000
        // here and 1 for the generator, seed 7 gives 5014 and 8.
        setTableTime(5000 + 2 * seed()); // the tiles are shuffled by it
        table->CreateTable(std::make_unique<CGameLogic>(), GetParam().rule);
        for (int16_t seat = 0; seat < GetParam().people; ++seat)
            clients.push_back(std::make_unique<Client>(*table, seat, random()));
        table->EnterRobots();
        for (const auto& client : clients)
            client->sitDown();
    }

    // One round. Three times in four a client acts, otherwise its answer has to wait. The table is
    // ticked once, through the first client, since a tick from each one would make time run faster
    // with more people.
    template <class Disturb> void play(Disturb disturb)
    {
        for (const auto& client : clients) {
            disturb(*client);
            if (random() % 4)
                client->act();
        }
        clients[0]->tick();
        for (const auto& client : clients) {
            client->compare();
            client->comparePowers();
        }
        // A failure in a called function returns from that function alone. This one ends the
        // round, and the loops of the tests stop by the same question.
        ASSERT_FALSE(HasFatalFailure());
    }

    // Other hands: --gtest_random_seed=7
    static int seed() { return GTEST_FLAG_GET(random_seed); }

    std::minstd_rand random{1u + seed()};
    std::shared_ptr<CTestServer> table = std::make_shared<CTestServer>();
    // Declared after the table, so the clients release their consoles while this reference still
    // holds it.
    std::vector<std::unique_ptr<Client>> clients;
};

} // namespace

TEST_P(Mirror, ShowsWhatTheTableKnows)
{
    while (!HasFatalFailure() && clients[0]->ended < GetParam().hands)
        play([this](Client& client) {
            if (random() % 200 == 0) {
                client.restart();
                client.sitDown();
            }
        });
}

// A wrong message may spoil the picture of a hand, never the next one.
TEST_P(Mirror, SurvivesForgedMessages)
{
    while (!HasFatalFailure() && clients[0]->ended < GetParam().hands / 2)
        play([this](Client& client) {
            // In one round of forty up to 29 forged messages come. They stop the comparison until
            // the next start, so it's the following hand that shows whether something stuck.
            for (int count = random() % 40 ? 0 : random() % 30; count > 0; --count)
                client.mislead();
        });
}

// He comes in the middle of a hand.
TEST(Watcher, SeesTheTableButNoHand)
{
    // No seat is equal to it, so the tiles of all four are masked.
    constexpr int16_t NOBODY = -1;
    TableHost table(std::make_unique<CGameLogic>(), "FanHu='1'");
    const CMahDataEx& truth = *static_cast<CGameLogic*>(table.gameLogic())->getmdx();
    for (int16_t seat = 0; seat < 4; ++seat)
        table.enter(seat, seat != 0); // the person lets the table play for him
    const auto startsHand = [&] {
        if (truth.get_game_step_id() == STEP_NONE)
            table.request(table.player(0), msgPlayerStart());
    };
    startsHand();
    // Runs until seat 0 has three discards, so the watcher finds a table with a past.
    while (truth.get_game_step_id() != STEP_PLAY_MAH || truth.countouts(0) < 3)
        table.tick();

    LogicTable view(2);
    // Set before watch is called, as is onDelivery, so that what he is told on entering already
    // reaches the view and finds him watching.
    view.guests[2].state = USER_WATCHER;
    table.onDelivery = [&](const RefPtr<CPlayer>& receiver, const TableHost::Message& message) {
        if (receiver->getState() != USER_WATCHER)
            return;
        view.logic->OnReceivePacket(static_cast<uint16_t>(message.id), message.body.data(),
                                    static_cast<uint16_t>(message.body.size()));
        if (message.id == msgEndGame::ID)
            openEndPanel(view);
    };
    table.watch(2);
    for (int second = 0; second < 3000; ++second) {
        ASSERT_EQ(Sight(truth, NOBODY, true).text(), Sight(view.data(), NOBODY, false).text());
        startsHand();
        table.tick();
        table.messages.clear();
        view.window.forget();
    }
}

// gtest builds the test names from the last argument, so they must be unique and consist of
// letters, digits or underscores. The forged messages run for half of the hands given here: 300,
// 50 and 50.
INSTANTIATE_TEST_SUITE_P(
    At, Mirror,
    testing::Values(Table{"TheOfflineTable",
                          "FaCaiGang='1';QiPi='0';FengDing='500';JinDing='600';"
                          "GuangMingDing='700';ZuanShiDing='800';FanHu='16'",
                          1, 600},
                    Table{"FourPeople", "FanHu='1'", 4, 100},
                    Table{"FourPeopleWithoutSetAsideDragons", "HongZhongGang='0';FanHu='4'", 4,
                          100}),
    [](const auto& info) { return std::string(info.param.name); });
