/*
 * Tests PlayerMahUI, which holds the melds, the hand and the single tile of one seat. Seats are
 * put on a Table that logs their commands and may answer them at once, as a game would. Tests hand
 * over the three parts together with a mode, let frames pass, and check places, sizes, tiles and
 * the order of commands. The last test mixes random modes, replacements and pauses, keeps its own
 * record of the tiles, and expects the seat to end like a fresh one.
 */
#include "TileTest.h"

#include "PlayerMahUI.h"

#include "MahTypes.h"

#include <random>

namespace {

// Hears a seat and may answer at once.
class Table : public GUI
{
public:
    // Only a reference is kept, so the log has to outlive the table.
    explicit Table(Log& log) : m_log(log) {}
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM, LPARAM) override
    {
        // Lower commands are left out of the log but still reach onCommand.
        if (id >= GCMD_MAH_OUT)
            m_log.push_back(id == GCMD_DEAL_END      ? "dealt"
                            : id == GCMD_SORT_END    ? "sorted"
                            : id == GCMD_MAH_FLY_END ? "landed"
                                                     : "command " + std::to_string(id));
        // The handler runs after the logging, so commands it causes stand behind the one it
        // answers. It is called through a copy, so it may replace onCommand while it runs. The
        // cast holds because only seats are put on this table.
        if (const auto action = onCommand)
            action(static_cast<PlayerMahUI*>(sender), id);
        return 0;
    }
    std::function<void(PlayerMahUI* seat, UINT id)> onCommand;

private:
    Log& m_log;
};

} // namespace

class PlayerMahTest : public TileTest
{
protected:
    struct Tiles
    {
        std::vector<TCOMB_C> combs;
        std::vector<TMAH_C> hand;
        std::vector<TMAH_C> single;
    };

    void SetUp() override
    {
        TileTest::SetUp();
        table = new Table(log);
        table->Create("table", 960, 640, nullptr, nullptr);
        root->AppendChild(table, 0, 0);
    }
    // The seat is created without a size and takes it from its tiles. The gather 14 is the one its
    // hand lies in between a deal and a sort.
    PlayerMahUI* addSeat(BYTE local)
    {
        auto* seat = new PlayerMahUI;
        seat->Create("seat", 0, 0, nullptr, nullptr);
        table->AppendChild(seat, 100, 100);
        seat->SetParam(1, local);
        seat->SetStandLyingID(14);
        seat->SetCombFromStyle(CombMahUI::FROM_TURNED);
        return seat;
    }
    // The tiles are taken by value, so whatever SetMahs does to its arguments does not reach the
    // record of the caller.
    static void set(PlayerMahUI* seat, Tiles tiles, BYTE mode)
    {
        seat->SetMahs(tiles.combs, tiles.hand, tiles.single, mode);
    }
    // A from of -1 names no seat. Otherwise it is the seat that the claimed tile came from.
    static TCOMB_C pung(BYTE code, int16_t from)
    {
        return {mahs({code, code, code}), {}, one(code), from, COMB_PUNG};
    }
    // What stands where, from the left or the top.
    static Log places(PlayerMahUI* seat)
    {
        Log places;
        for (GUI* child = seat->GetNextChild(nullptr); child; child = seat->GetNextChild(child))
            places.push_back(child->GetCaption() + " " + std::to_string(child->GetStartPosX()) +
                             "," + std::to_string(child->GetStartPosY()));
        return places;
    }

    Table* table = nullptr;
};

// Two pungs, four tiles and the one just drawn; then the same without that.
TEST_F(PlayerMahTest, StandsFromLeftToRightAsItsPlayerSeesIt)
{
    using testing::ElementsAre;
    const Tiles tiles{{pung(17, -1), pung(18, -1)}, mahs(4), mahs(1)};
    // At seat 1 a meld takes 3 * 30 and a gap of 6, so the next part begins 96 further. The hand
    // takes 4 * 40 + 6 = 166, which puts the single tile at 192 + 166 = 358 and the end at 398.
    // Seats 2 and 3 run the other way, so their single tile comes first and the melds last.
    const struct
    {
        BYTE local;
        Log places;
        tagSIZE size;
    } cases[] = {
        {0, {"麻将 0,0", "麻将 0,70", "手牌 0,140", "单放 0,218"}, {12, 248}},
        {1, {"麻将 0,0", "麻将 96,0", "手牌 192,0", "单放 358,0"}, {398, 74}},
        {2, {"单放 0,0", "手牌 0,36", "麻将 0,114", "麻将 0,184"}, {12, 248}},
        {3, {"单放 0,0", "手牌 24,0", "麻将 102,0", "麻将 168,0"}, {228, 44}},
    };
    for (const auto& [local, expected, size] : cases) {
        PlayerMahUI* seat = addSeat(local);
        set(seat, tiles, PLAYER_MAHS_SHOW);
        frame();
        EXPECT_EQ(places(seat), expected);
        EXPECT_EQ(seat->GetSize(), size);
        set(seat, {tiles.combs, tiles.hand, {}}, PLAYER_MAHS_SHOW);
        // The empty part for the single tile keeps its place and its room, so places and size have
        // to be the same as before.
        frame();
        EXPECT_EQ(places(seat), expected) << "a tile that comes moves the others";
        EXPECT_EQ(seat->GetSize(), size);
    }
}

TEST_F(PlayerMahTest, ShrinksToItsRoom)
{
    const LONG height = table->GetGuiH();
    // The column is 248 high, so a room of 124 halves it. A negative room is counted from the
    // height of the table: 124 - 640 = -516 means the same 124.
    for (const LONG room : {LONG{124}, 124 - height}) {
        PlayerMahUI* seat = addSeat(0);
        seat->SetRoom(room);
        set(seat, {{pung(17, -1), pung(18, -1)}, mahs(4), mahs(1)}, PLAYER_MAHS_SHOW);
        frame();
        EXPECT_EQ(seat->GetScaleY(), 0.5f);
        set(seat, {{}, mahs(4), mahs(1)}, PLAYER_MAHS_SHOW);
        frame();
        // Without melds the column is 78 + 30 = 108 high. That fits into 124, so the seat must go
        // back to full size.
        EXPECT_EQ(seat->GetScaleY(), 1);
    }
}

// The own tiles stand in the middle of the screen: without that room they would move aside.
TEST_F(PlayerMahTest, AnOpenHandKeepsTheRoomOfTheLastTile)
{
    PlayerMahUI* seat = addSeat(1);
    // The whole hand is passed as one special comb, with no hand and no single tile beside it.
    const auto widthOf = [&](int count) {
        set(seat, {{{mahs(count), {}, {}, -1, COMB_SEP_SPECIAL}}, {}, {}}, PLAYER_MAHS_END);
        frame();
        return seat->GetGuiW();
    };
    EXPECT_EQ(widthOf(14), 14 * 30);
    // With 13 tiles the gap of 6 and the 40 of a standing tile are kept free, while 14 already
    // include the last one.
    EXPECT_EQ(widthOf(13), 13 * 30 + 6 + 40);
}

TEST_F(PlayerMahTest, TellsWhatItHolds)
{
    PlayerMahUI* seat = addSeat(1);
    set(seat, {{pung(49, 0), pung(50, 0)}, mahs(4), one(33)}, PLAYER_MAHS_SHOW);
    std::vector<TMAH_C> tiles = mahs(4);
    tiles.push_back(one(33).front());
    std::vector<TMAH_C> found;
    // The melds don't count as standing tiles: the hand comes first and the single tile last.
    seat->GetStandMahs(found);
    EXPECT_EQ(found, tiles);
    EXPECT_EQ(seat->GetStandMahCount(), 5);
    TMAH_C single;
    EXPECT_TRUE(seat->GetDanFang(single));
    EXPECT_EQ(single, tiles.back());

    // The single tile has a hand view of its own, so choosing and disabling must work across both.
    for (HandMahUI* hand : {seat->GetHandMahUI(), seat->GetDanFangUI()}) {
        hand->SetChooseMahUI(hand->GetMahUI(0), TRUE);
        hand->GetMahUI(0)->SetDisable(TRUE);
    }
    // The list still holds the five tiles from above. A size of 2 shows that it is replaced and
    // not added to.
    seat->GetChosenMahs(found);
    EXPECT_EQ(found.size(), 2u);
    seat->ClearChosenMah();
    seat->ClearDisabledMahs();
    // Clearing the choice and the disabled state brings back records equal to the ones that were
    // set.
    seat->GetStandMahs(found);
    EXPECT_EQ(found, tiles);

    EXPECT_EQ(seat->GetCombMahUI(1), seat->GetLastCombMah());
    EXPECT_EQ(seat->GetCombMahUI(2), nullptr);
    seat->DeleteDanFang();
    EXPECT_FALSE(seat->GetDanFang(single));
    seat->DeleteAllMahjongs();
    EXPECT_EQ(seat->GetStandMahCount(), 0);
    EXPECT_EQ(seat->GetLastCombMah(), nullptr);
}

TEST_F(PlayerMahTest, AnUnknownPositionKeepsTheAppearance)
{
    PlayerMahUI* seat = addSeat(2);
    // Position 7 is remembered, but the parameters of seat 2 in group 1 stay in use, as there are
    // none to replace them.
    seat->SetParam(3, 7);
    set(seat, {{}, mahs(4), mahs(1)}, PLAYER_MAHS_SHOW);
    frame();
    EXPECT_EQ(seat->GetLocal(), 7);
    EXPECT_EQ(seat->GetCombMahParam(), (tagMahParam{1, 9, 1, 1}));
    EXPECT_EQ(seat->GetStandMahParam(), (tagMahParam{1, 8, 1, 1}));
    // The tiles needn't be set again: a known position is enough to lay them out.
    seat->SetParam(1, 2); // now its tiles have a place
    frame();
    EXPECT_EQ(places(seat), (Log{"单放 0,0", "手牌 0,36"}));
}

// Only a meld that was taken from somebody else has a mark.
TEST_F(PlayerMahTest, OwnMeldsHaveNoMark)
{
    PlayerMahUI* seat = addSeat(1);
    seat->SetCombFromStyle(CombMahUI::FROM_MARKED);
    // The seat itself is 1. It comes between two others, so a mark left by the round before would
    // be noticed.
    for (const int16_t from : {0, 1, 2}) {
        set(seat, {{pung(18, from)}, mahs(4), {}}, PLAYER_MAHS_SHOW);
        frame();
        const GUI* mark = seat->GetLastCombMah()->GetChildByCaption("From");
        // A mark that was never made and one that is hidden count the same.
        EXPECT_EQ(mark && mark->IsVisible(), from != 1) << from;
    }
}

TEST_F(PlayerMahTest, PairsOfAnOpenHandStandLast)
{
    PlayerMahUI* seat = addSeat(1);
    const TCOMB_C pair{mahs({33, 33}), {}, {}, -1, COMB_SEP_PAIR};
    set(seat, {{pung(17, 0), pair, pung(18, 2)}, {}, {}}, PLAYER_MAHS_END);
    // The pair was handed over between the two pungs, yet it has to be the last meld.
    EXPECT_EQ(seat->GetLastCombMah()->GetComb(), pair);
}

TEST_F(PlayerMahTest, DealsAndSorts)
{
    PlayerMahUI* seat = addSeat(1);
    // The sort is started from within the command that ends the deal, so the seat has to cope with
    // new tiles while it is still sending.
    table->onCommand = [&](PlayerMahUI* sender, UINT id) {
        if (id == GCMD_DEAL_END) {
            // The deal is over before it is reported: the seat takes touches again at this moment,
            // until the sort locks it.
            EXPECT_TRUE(sender->IsCapture());
            set(sender, {{}, mahs(13), mahs(1)}, PLAYER_MAHS_SORT);
        }
    };
    set(seat, {{}, mahs(13), mahs(1)}, PLAYER_MAHS_DEAL);
    EXPECT_FALSE(seat->IsCapture());
    EXPECT_FALSE(seat->GetDanFangUI()->IsVisible());
    // Runs frame by frame up to the first command, so the checks below see the very start of the
    // sort.
    while (log.empty())
        frame();
    // heard also empties the log, so the lists further down hold only what has come since.
    EXPECT_EQ(heard(), (Log{"dealt", "landed"}));
    EXPECT_FALSE(seat->IsCapture());
    // While sorting, the hand first lies with its backs up in gather 14. Within the next 35 frames
    // it stands up in gather 1, and the single tile appears.
    EXPECT_EQ(seat->GetHandMahUI()->GetMahUI(12)->GetMah().mah, kBack);
    EXPECT_EQ(seat->GetHandMahUI()->GetGatherID(), 14);
    frame(35);
    EXPECT_EQ(heard(), (Log{"landed"}));
    EXPECT_EQ(seat->GetHandMahUI()->GetGatherID(), 1);
    EXPECT_TRUE(seat->GetDanFangUI()->IsVisible());
    frame(60);
    EXPECT_EQ(heard(), (Log{"sorted", "landed", "landed"})); // also the tile beside the hand
    EXPECT_TRUE(seat->IsCapture());
}

TEST_F(PlayerMahTest, ARaisedTileStaysUpWhenThePlayerDraws)
{
    PlayerMahUI* seat = addSeat(1);
    set(seat, {{pung(49, 0)}, mahs(10), {}}, PLAYER_MAHS_SHOW);
    HandMahUI* hand = seat->GetHandMahUI();
    hand->SetChooseMahUI(hand->GetMahUI(3), TRUE);
    set(seat, {{pung(49, 0)}, mahs(10), mahs(1)}, PLAYER_MAHS_DRAW);
    // Melds and hand are as before, so drawing only adds the single tile and the raised one keeps
    // its place.
    EXPECT_EQ(hand->GetChosenMahUI(), hand->GetMahUI(3));
    EXPECT_EQ(seat->GetDanFangUI()->GetMahCount(), 1);
    set(seat, {{}, mahs(13), mahs(1)}, PLAYER_MAHS_DRAW);
    // Here the hand itself is another one, so the old choice would point at a tile that was never
    // raised.
    EXPECT_FALSE(hand->GetChosenMahUI());
}

// Whatever a seat was told and however it was interrupted, it ends like a new one that is shown the
// same tiles at once.
TEST_F(PlayerMahTest, EndsLikeANewOne)
{
    std::mt19937 random(414);
    const auto below = [&](size_t limit) { return static_cast<int>(random() % limit); };
    // Gives up to four melds. Codes start between 17 and 23, so a chow reaches 25 at the most.
    // Kind 0 leaves the pung as it was made.
    const auto anyMelds = [&] {
        std::vector<TCOMB_C> combs(static_cast<size_t>(below(5)));
        for (TCOMB_C& comb : combs) {
            const auto code = static_cast<BYTE>(17 + below(7));
            const auto from = static_cast<int16_t>(below(4));
            const int kind = below(3);
            comb = pung(code, from);
            if (kind == 1)
                comb = {mahs({code, BYTE(code + 1), BYTE(code + 2)}),
                        {},
                        one(static_cast<BYTE>(code + below(3))),
                        from,
                        COMB_CHOW};
            else if (kind == 2)
                comb = {mahs({code, code, code, code}), {}, {}, -1, COMB_CKONG};
        }
        return combs;
    };
    // Writes the flag of each tile anew, so marks from an earlier step are taken away too. About
    // one in four is disabled.
    const auto mark = [&](std::vector<TMAH_C>& hand) {
        for (TMAH_C& mah : hand)
            mah.disabled = below(4) == 0;
    };
    for (int round = 0; round < 200; ++round) {
        const auto local = static_cast<BYTE>(below(4));
        PlayerMahUI* seat = addSeat(local);
        // Holds what the seat should show. Each step that changes the seat must change this in the
        // same way, or the comparison at the end means nothing.
        Tiles tiles;
        for (int step = below(10); step >= 0; --step) {
            const int mode = below(10);
            if (mode == PLAYER_MAHS_JOKERS && local != 1)
                continue;        // the own hand alone is sorted anew
            if (below(5) == 0) { // parts are only replaced between a deal or a sort
                // A seat that takes no touches is in the middle of a deal or sort. Then only all
                // parts may be replaced together.
                const bool rests = seat->IsCapture();
                if (!rests || below(4) == 0) {
                    tiles = {anyMelds(), mahs(below(14)), mahs(below(2))};
                    seat->ReSetMahs(tiles.combs, tiles.hand, tiles.single);
                } else if (below(3) == 0) {
                    // The assignment within the call gives the seat and the record the same tiles.
                    seat->ReSetHandMahs(tiles.hand = mahs(below(14)));
                } else if (below(2)) {
                    seat->ReSetCombMahs(tiles.combs = anyMelds());
                } else {
                    seat->ReSetDanFang(tiles.single = mahs(below(2)));
                }
                // Modes from 10 to 209 are unknown and must leave the seat alone, so these tiles
                // don't enter the record.
                Tiles ignored{{}, mahs(9), {}};
                set(seat, ignored, static_cast<BYTE>(10 + below(200)));
                continue;
            }
            if (mode == PLAYER_MAHS_DISABLED) {
                mark(tiles.hand);
                mark(tiles.single);
            } else if (mode == PLAYER_MAHS_JOKERS) {
                for (auto* hand : {&tiles.hand, &tiles.single})
                    for (TMAH_C& mah : *hand)
                        mah.joker = mah.mah % 5 == 0;
                // Jokers go to the front and the others keep their order. The seat is given its
                // tiles already sorted like this.
                std::ranges::stable_partition(tiles.hand,
                                              [](const TMAH_C& mah) { return mah.joker == 1; });
            } else if (mode == PLAYER_MAHS_DRAW && below(2)) {
                tiles.single = mahs(1);
            } else if (mode == PLAYER_MAHS_CLEAR) {
                tiles = {};
            } else {
                // There are at least four tiles in the hand, so a claim can take its last one
                // below.
                tiles = {anyMelds(), mahs(4 + below(11)), mahs(below(2))};
                std::ranges::shuffle(tiles.hand, random);
            }
            set(seat, tiles, static_cast<BYTE>(mode));
            // After a claim without a single tile the seat puts the last tile of the hand there,
            // and the record has to follow.
            if (mode == PLAYER_MAHS_CLAIM && tiles.single.empty()) {
                tiles.single.push_back(tiles.hand.back());
                tiles.hand.pop_back();
            }
            // In a third of the steps no frame passes at all, and otherwise up to 199, so the next
            // step may hit an animation at any point.
            frame(below(3) ? below(200) : 0);
        }
        // Long enough for a deal or sort to end, so that only its final state is compared.
        frame(400);

        PlayerMahUI* fresh = addSeat(local);
        set(fresh, tiles, PLAYER_MAHS_SHOW);
        frame();
        ASSERT_EQ(picture(seat), picture(fresh)) << "round " << round;
        ASSERT_EQ(seat->GetSize(), fresh->GetSize()) << "round " << round;
        ASSERT_TRUE(seat->IsCapture());
        seat->RemoveSelf(TRUE);
        fresh->RemoveSelf(TRUE);
    }
}
