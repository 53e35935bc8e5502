/*
 * Sends commands through the logic and checks the records that travel with them. The first test
 * plays the layout: window.onCommand fills in the record of a query, window.missing names a key
 * without a node, and the getters are read back. The second calls setters and fetches the record
 * last sent for a command and key.
 */
#include "LogicTest.h"

// The commands that nothing else here sends.

namespace {

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;

TEST_F(LogicTest, ALayoutAnswersOrTheCommandsHaveDefaults)
{
    // The record comes as a bare pointer, so each branch must cast to the type that belongs to its
    // command. The answers are written in place, where the getter reads them.
    window.onCommand = [](UINT command, void* record) {
        if (command == EVENT_GET_SCROLL_RANGE) {
            auto& bar = *static_cast<EventScrollRange*>(record);
            bar.range = 100;
            bar.page = 20;
            bar.line = 5;
        } else if (command == EVENT_GET_SCROLL_POS) {
            static_cast<EventScrollPos*>(record)->position = 30;
        } else if (command == EVENT_GET_START_POS) {
            static_cast<EventStartPos*>(record)->x = 7;
            static_cast<EventStartPos*>(record)->y = 8;
        }
    };
    window.missing = {"none"};
    const auto answers = [this](const char* key) {
        // Starting at -1 shows that a failed GetStartPos still writes 0 to both.
        int32_t x = -1;
        int32_t y = -1;
        const bool found = logic->GetStartPos(key, x, y);
        // The bool goes in as 0 or 1, so one list can hold every answer.
        return std::vector<int32_t>{logic->GetScrollBarRange(key),
                                    logic->GetScrollBarPage(key),
                                    logic->GetScrollBarLine(key),
                                    logic->GetScrollBarPos(key),
                                    found,
                                    x,
                                    y};
    };
    EXPECT_THAT(answers("bar"), testing::ElementsAre(100, 20, 5, 30, 1, 7, 8));
    EXPECT_THAT(answers("none"), testing::ElementsAre(1, 1, 1, 1, 0, 0, 0));
}

TEST_F(LogicTest, RecordsHoldWhatWasAskedFor)
{
    EXPECT_TRUE(logic->SetEndPlaneItem("list", "row", {"a", "b", "c", 9}));
    const auto row = window.last<EventEndPlaneUpdateItem>(EVENT_END_PLANE_UPDATE_ITEM, "list");
    EXPECT_STREQ(row.name, "row");
    EXPECT_STREQ(row.item.first, "a");
    EXPECT_STREQ(row.item.second, "b");
    EXPECT_STREQ(row.item.third, "c");
    EXPECT_EQ(row.item.value, 9u);

    EXPECT_TRUE(logic->SetEndPlaneItemRest("list", -1));
    EXPECT_EQ(window.last<EventSetEndPlaneItemRest>(EVENT_SET_END_PLANE_ITEM_REST, "list").value,
              -1);

    EXPECT_TRUE(logic->SetScrollBarRange("bar", 100, 20, 5));
    const auto bar = window.last<EventScrollRange>(EVENT_SET_SCROLL_RANGE, "bar");
    EXPECT_EQ(bar.range, 100);
    EXPECT_EQ(bar.page, 20);
    EXPECT_EQ(bar.line, 5);

    EXPECT_TRUE(logic->SetStartPos("bar", 3, -4));
    // The offset must stay signed on its way through the record.
    EXPECT_EQ(window.last<EventStartPos>(EVENT_SET_START_POS, "bar").y, -4);
}

} // namespace
