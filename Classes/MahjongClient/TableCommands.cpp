/*
 * Turns operations on the table window into numbered commands with a record each. A method fills
 * the record for its event, copying tile vectors into arrays with a count, and hands it to send
 * together with the control's key. Queries use the same way back: the layout writes its answer
 * into the record, and the method reads it from there. command passes records to the framework's
 * Invoke, and only while check() is true. GetCfgGui asks the framework directly instead.
 */
#include "TableCommands.h"

#include "LayoutView.h"

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;

// A layout that refuses a command leaves its record as it was, so a record starts with the answer
// that stands for a failure.

namespace {

// What jokers in a meld stand for (patmahs) isn't sent: the views don't show it.
EventSetCombMahs recordOf(const TCOMB_C& comb)
{
    // Named initialisers must stand in the order in which the record declares its fields. This
    // holds for the records below as well.
    EventSetCombMahs record{.flag = comb.flag, .local = comb.local};
    ParseMahsTEvent(comb.mahs, record.mahs, record.count);
    ParseMahsTEvent(comb.takemahs, record.takemahs, record.takeCount);
    return record;
}

EventTMahs recordOf(const TMAH_C& mah)
{
    // These values go in by position, so their order has to match the fields of EventTMahs.
    return {mah.mah, mah.chosen, mah.disabled, mah.joker};
}

} // namespace

int TableCommands::command(uint32_t id, void* record, uint32_t length)
{
    // Before the logic is ready the framework isn't called: the answer is -1 and the record keeps
    // its starting values.
    return check() ? getfw()->Invoke("", id, record, length) : -1;
}

// --- Any control -------------------------------------------------------------------------------

GUI* TableCommands::GetCfgGui(const std::string& key)
{
    // Gives null without a framework, so callers have to test the result.
    return getfw() ? getfw()->GetCfgGui("", key) : nullptr;
}

void TableCommands::Show(const std::string& key, bool show)
{
    // Neither answer is passed on, so a caller can't learn from Show whether the layout took the
    // commands. Hiding skips the placing.
    SetRender(key, show);
    if (show)
        Arrange(key);
}

bool TableCommands::SetGUIFrame(const std::string& key, int32_t frame)
{
    return send(EVENT_SET_GUI_FRAME, key, EventSetGUIFrame{.frame = frame});
}

bool TableCommands::SetChipAni(const std::string& key, const std::string& animation, int32_t repeat)
{
    // An empty name is refused here and isn't sent.
    if (animation.empty())
        return false;
    EventSetChipAni record{.repeat = repeat};
    putText(record.resName, animation);
    return send(EVENT_SET_CHIP_ANI, key, record);
}

bool TableCommands::SetSize(const std::string& key, int32_t width, int32_t height)
{
    return send(EVENT_SET_SIZE, key, EventSize{.width = width, .height = height});
}

bool TableCommands::GetSize(const std::string& key, int32_t& width, int32_t& height)
{
    // The outputs are assigned after a failure too, so the caller's earlier values are lost and
    // become 1 and 1.
    EventSize record{.width = 1, .height = 1};
    const bool found = send(EVENT_GET_SIZE, key, record);
    width = record.width;
    height = record.height;
    return found;
}

bool TableCommands::SetStartPos(const std::string& key, int32_t x, int32_t y)
{
    return send(EVENT_SET_START_POS, key, EventStartPos{.x = x, .y = y});
}

bool TableCommands::GetStartPos(const std::string& key, int32_t& x, int32_t& y)
{
    // A control may really stand at 0, 0, so only the returned bool tells that from a failure.
    EventStartPos record{};
    const bool found = send(EVENT_GET_START_POS, key, record);
    x = record.x;
    y = record.y;
    return found;
}

// --- Buttons, texts, numbers -------------------------------------------------------------------

bool TableCommands::SetMovingText(const std::string& key, const std::string& text)
{
    // An empty text is refused, so this can't be used to clear a text. PushMovingMsg, which calls
    // this, refuses it too.
    if (text.empty())
        return false;
    EventSetMovingText record{};
    putText(record.text, text);
    return send(EVENT_SET_MOVING_TEXT, key, record);
}

bool TableCommands::PushMovingMsg(const std::string& text)
{
    return SetMovingText("KW_MATCH_MOVING_TEXT", text);
}

bool TableCommands::SetNumberUI(const std::string& key, int32_t number, bool isSigned,
                                uint8_t group)
{
    return send(EVENT_SET_NUMBER_UI, key,
                EventSetNumberUI{.number = number, .isSigned = isSigned, .group = group});
}

bool TableCommands::SetClock(const std::string& key, int16_t local, uint32_t mark, uint32_t seconds)
{
    // The mark goes into the id field, as does the value that KillClock is given.
    return send(EVENT_SET_CLOCK, key,
                EventSetClock{.id = mark, .seconds = seconds, .local = local});
}

bool TableCommands::KillClock(const std::string& key, uint32_t value)
{
    return send(EVENT_KILL_CLOCK, key, EventKillClock{.id = value});
}

bool TableCommands::SetScrollBarRange(const std::string& key, int32_t range, int32_t page,
                                      int32_t line)
{
    return send(EVENT_SET_SCROLL_RANGE, key,
                EventScrollRange{.range = range, .page = page, .line = line});
}

EventScrollRange TableCommands::scrollRange(const std::string& key)
{
    // The answer of send is dropped, so a missing bar looks like one with a range, page and line
    // of 1.
    EventScrollRange record{.range = 1, .page = 1, .line = 1};
    send(EVENT_GET_SCROLL_RANGE, key, record);
    return record;
}

int32_t TableCommands::GetScrollBarRange(const std::string& key)
{
    // Each of the three getters sends a query of its own and keeps one field of it, so reading all
    // three takes three commands.
    return scrollRange(key).range;
}

int32_t TableCommands::GetScrollBarPage(const std::string& key)
{
    return scrollRange(key).page;
}

int32_t TableCommands::GetScrollBarLine(const std::string& key)
{
    return scrollRange(key).line;
}

bool TableCommands::SetScrollBarPos(const std::string& key, int32_t position)
{
    return send(EVENT_SET_SCROLL_POS, key, EventScrollPos{.position = position});
}

int32_t TableCommands::GetScrollBarPos(const std::string& key)
{
    // A bar that really stands at 1 gives the same result as a failed query.
    EventScrollPos record{.position = 1};
    send(EVENT_GET_SCROLL_POS, key, record);
    return record.position;
}

bool TableCommands::SetEndPlaneItem(const std::string& key, const std::string& name,
                                    const TTextListItem& item)
{
    EventEndPlaneUpdateItem record{};
    putText(record.name, name);
    putText(record.item.first, item.first);
    putText(record.item.second, item.second);
    putText(record.item.third, item.third);
    record.item.value = item.value;
    return send(EVENT_END_PLANE_UPDATE_ITEM, key, record);
}

bool TableCommands::SetEndPlaneItemRest(const std::string& key, int8_t value)
{
    return send(EVENT_SET_END_PLANE_ITEM_REST, key, EventSetEndPlaneItemRest{.value = value});
}

// --- Tiles -------------------------------------------------------------------------------------

bool TableCommands::SetPlayerMahs(const std::string& key, const std::vector<TCOMB_C>& combs,
                                  const std::vector<TMAH_C>& hand,
                                  const std::vector<TMAH_C>& single, uint8_t mode)
{
    EventSetPlayerMahs record{.mode = mode};
    // combCount is both the next free slot and the final count. Melds beyond kMaxCombs are left
    // out, and the caller isn't told: with two too many, the last two are missing.
    for (const TCOMB_C& comb : combs)
        if (record.combCount < kMaxCombs)
            record.combs[record.combCount++] = recordOf(comb);
    ParseMahsTEvent(hand, record.hand.mahs, record.hand.count);
    ParseMahsTEvent(single, record.single.mahs, record.single.count);
    return send(EVENT_SET_PLAYER_MAHS, key, record);
}

bool TableCommands::RequestPlayerMahsData(const std::string& key,
                                          EventRequestPlayerMahsData& record)
{
    // The caller's own record is sent, so the answer lands in it. Clearing it first keeps data
    // from an earlier request out of a failed one.
    record = {};
    return send(EVENT_REQUEST_PLAYER_MAHS_DATA, key, record);
}

bool TableCommands::SetOutMahs(const std::string& key, const std::vector<TMAH_C>& mahs,
                               uint8_t mode)
{
    EventSetOutMahs record{.mode = mode};
    // An empty vector is not refused, unlike the empty texts above; the command is sent all the
    // same. SetHandMahs and SetMahWalls do likewise.
    ParseMahsTEvent(mahs, record.mahs, record.count);
    return send(EVENT_SET_OUT_MAHS, key, record);
}

bool TableCommands::SetHandMahs(const std::string& key, const std::vector<TMAH_C>& mahs)
{
    EventSetHandMahs record{};
    ParseMahsTEvent(mahs, record.mahs, record.count);
    return send(EVENT_SET_HAND_MAHS, key, record);
}

bool TableCommands::SetMahWalls(const std::string& key, const std::vector<TMAH_C>& mahs)
{
    EventSetWallMahs record{};
    ParseMahsTEvent(mahs, record.mahs, record.count);
    return send(EVENT_SET_WALL_MAHS, key, record);
}

bool TableCommands::SetShowingMah(const std::string& key, const TMAH_C& mah)
{
    return send(EVENT_SET_SHOWING_MAHS, key, EventSetShowingMahs{.mah = recordOf(mah)});
}

bool TableCommands::FlyShowingMah(const std::string& key, const std::string& target, uint8_t mode)
{
    // The key names the control that gets the command, while the target travels as text inside the
    // record.
    EventFlyShowingMah record{.mode = mode};
    putText(record.target, target);
    return send(EVENT_FLY_SHOWING_MAH, key, record);
}

bool TableCommands::SetEnableOut(const std::string& key, bool enable)
{
    return send(EVENT_SET_ENABLE_OUT, key, EventSetEnableOut{.enable = enable});
}

bool TableCommands::OutChosenMahs()
{
    // The record names no tile, so the view of the own seat has to know which one is raised.
    return send(EVENT_OUT_CHOSEN_MAH, kOwnMahs, EventOutChosenMah{});
}

bool TableCommands::SetClearCombList(const std::string& key)
{
    return send(EVENT_SET_CLEAR_COMB_LIST, key, EventSetClearCombList{});
}

bool TableCommands::SetAddCombListItem(const std::string& key, const TCOMB_C& comb, uint32_t value)
{
    // One meld for each call, so a list is built by repeated calls. The value travels beside the
    // meld in the same record.
    return send(EVENT_SET_ADD_COMB_LIST_ITEM, key,
                EventSetAddCombListItem{.value = value, .comb = recordOf(comb)});
}

bool TableCommands::SetHintMahExist(const std::string& key, uint8_t mah, bool show, uint8_t view)
{
    return send(EVENT_SET_HINT_MAHS_EXIST, key,
                EventSetHintMahsExist{.mah = mah, .show = show, .view = view});
}

bool TableCommands::SetHintMahAlready4(const std::string& key, const ALREADY4DATA& data, uint8_t)
{
    // The view is taken from the data and not from the last argument, which has no name and no
    // effect. data.local isn't sent: the key alone decides which control gets the hint.
    return send(
        EVENT_SET_HINT_MAHS_ALREADY4, key,
        EventSetHintMahsAlready4{
            .view = data.view, .mah = data.mah, .index = data.mahIndex, .comb = data.combIndex});
}
