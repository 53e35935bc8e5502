/*
 * Checks where a wall view puts the tiles that are left, for each of the four seats. A short
 * string describes the wall and becomes a list of tile records; after a frame the world positions
 * of the visible tiles are read back and compared with computed ones. Both lists are sorted, so
 * the order in which the view keeps its tiles doesn't matter.
 */
#include "WallMahUI.h"

#include "TileTest.h"

// Tiles of 30 x 40, or of 40 x 34 at the sides. The upper layer lies 6 higher.
class WallMahTest : public TileTest
{
protected:
    // Seven stacks; of each "2" both tiles are there, "1" the lower one, "'" the upper one, "-"
    // none.
    static std::vector<TMAH_C> wall(const std::string& stacks)
    {
        std::vector<TMAH_C> tiles;
        for (const char stack : stacks) {
            // The lower tile comes first, then the upper, and a missing one still takes its place
            // with code 0. So "2-'" becomes 114, 114, 0, 0, 0, 114, and stack n starts at index
            // 2n.
            tiles.push_back(
                {static_cast<BYTE>(stack == '2' || stack == '1' ? kBack : 0), 0, 0, 0, {}});
            tiles.push_back(
                {static_cast<BYTE>(stack == '2' || stack == '\'' ? kBack : 0), 0, 0, 0, {}});
        }
        return tiles;
    }
    // The places of the tiles that are to be seen, from below.
    static std::vector<POINT> places(WallMahUI* view)
    {
        std::vector<POINT> found;
        // The cast relies on every child of the wall being a hand view, one for each unbroken run
        // of stacks.
        for (GUI* run = view->GetNextChild(nullptr); run; run = view->GetNextChild(run))
            for (const MahUI* mah : static_cast<HandMahUI*>(run)->GetMahUIs())
                if (run->IsVisible())
                    found.push_back(mah->GetWorldPos());
        std::ranges::sort(found, {},
                          [](const POINT& place) { return std::pair(place.x, place.y); });
        return found;
    }
};

TEST_F(WallMahTest, ShowsWhatIsLeft)
{
    struct Stack
    {
        int place;
        int tiles;
    };
    struct Wall
    {
        // The stacks as wall() reads them, and beside them what should be seen, with places
        // counted from the start of the string.
        const char* stacks;
        std::vector<Stack> shown;
    };
    const Wall walls[] = {
        {"222", {{0, 2}, {1, 2}, {2, 2}}},
        {"--221", {{2, 2}, {3, 2}, {4, 1}}},
        {"-2-'2-", {{1, 2}, {3, 1}, {4, 2}}}, // what has nothing below it falls
        {"2-2-2", {{0, 2}, {2, 2}}},          // a third run is left out
        {"---", {}},
        {"", {}},
    };
    // Indexed by seat: the walls of 0 and 2 run downwards, those of 1 and 3 to the right.
    const POINT steps[] = {{0, 30}, {30, 0}, {0, 30}, {30, 0}};
    for (int16_t local = 0; local < 4; ++local) {
        auto* view = addView<WallMahUI>(100, 100, {1, 0});
        view->SetLocal(local);
        for (const Wall& wall : walls) {
            const int count = static_cast<int>(std::string(wall.stacks).size());
            view->SetMahs(this->wall(wall.stacks));
            frame();
            std::vector<POINT> expected;
            for (const Stack& stack : wall.shown) {
                // Seats 2 and 3 see the wall from its other end. Of the five stacks in "--221" the
                // last one, stack 4, then stands at place 0.
                const int place = local < 2 ? stack.place : count - 1 - stack.place;
                // The first tile of a stack is the lower one and lies 6 further down, also when it
                // is the only one.
                for (int tile = 0; tile < stack.tiles; ++tile)
                    expected.push_back({100 + place * steps[local].x,
                                        100 + place * steps[local].y + (tile == 0 ? 6 : 0)});
            }
            std::ranges::sort(expected, {},
                              [](const POINT& place) { return std::pair(place.x, place.y); });
            EXPECT_EQ(places(view), expected) << local << " " << wall.stacks;
        }
        view->SetMahs(this->wall("2222"));
        frame();
        // Four stacks at a step of 30 take 120. Where they run downwards, the 6 of the raised
        // layer add to that length and make it 126.
        EXPECT_EQ(view->GetSize(), local % 2 ? (SIZE{120, 40}) : (SIZE{40, 126}));
        view->SetMahParam({});
        // With the parameters cleared, the values handed over along with the tiles have to lead to
        // the same size.
        view->SetMahs(this->wall("2222"), 1, static_cast<BYTE>(local));
        frame();
        EXPECT_EQ(view->GetSize(), local % 2 ? (SIZE{120, 40}) : (SIZE{40, 126}));
        view->RemoveSelf(TRUE);
    }
}
