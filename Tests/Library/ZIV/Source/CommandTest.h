#pragma once

#include "LayoutTest.h"

#include "CfgUIEvent.h"
#include "ControlBinder.h"

#include <map>

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;

// Sends commands to a layout, which finds stand-ins by their keys beside its own controls.
class CommandTest : public LayoutTest
{
protected:
    void SetUp() override
    {
        LayoutTest::SetUp();
        layout = std::make_unique<Layout>(standIns);
    }

    template <class Event> static Event to(const char* key)
    {
        Event event{};
        putText(event.key, key);
        return event;
    }
    template <class Event> int send(UINT id, Event&& event)
    {
        return layout->Invoke(id, &event, sizeof event);
    }

    std::map<std::string, GUI*> standIns;

private:
    struct Layout : CCfgUIEvent
    {
        explicit Layout(const std::map<std::string, GUI*>& standIns) : m_standIns(standIns) {}
        GUI* GetCfgGui(const std::string& key) override
        {
            const auto found = m_standIns.find(key);
            return found != m_standIns.end() ? found->second : CCfgUIEvent::GetCfgGui(key);
        }
        const std::map<std::string, GUI*>& m_standIns;
    };
};

struct RowControl : GUI, IPlayCards
{
    MOCK_METHOD(UINT, SetCards, (const std::vector<BYTE>&, BOOL), (override));
    MOCK_METHOD(UINT, SetCards, (const BYTE*, UINT, BOOL), (override));
    MOCK_METHOD(UINT, GetCards, (std::vector<BYTE>&), (override));
    MOCK_METHOD(UINT, GetCheckedCards, (std::vector<BYTE>&), (override));
    MOCK_METHOD(UINT, GetCheckedCardsEx, (std::vector<BYTE>&), (override));
    MOCK_METHOD(UINT, SetCheckedCards, (const BYTE*, UINT), (override));
    MOCK_METHOD(BOOL, FlyCards, (const std::vector<TFLYCARDDATA>&, BYTE), (override));
    MOCK_METHOD(BOOL, FlyDragCards, (BYTE), (override));
    MOCK_METHOD(void, SendAllCardFlyEnd, (LONG), (override));
    MOCK_METHOD(BOOL, SortUpCards, (const TSORTUPCARDDATA&), (override));
};
// As a layout makes it.
struct Row : ControlBinder<RowControl, Record<CCfg, kNoAttributes>>
{
    MOCK_METHOD(BOOL, Arrange, (), (override));
};
struct CardsList : GUI, ICardsList
{
    MOCK_METHOD(void, ClearItems, (), (override));
    MOCK_METHOD(BOOL, AppendOneItem, (const std::vector<BYTE>&, const std::string&, LONG),
                (override));
};
struct Clock : GUI, IClock
{
    MOCK_METHOD(void, SetClock, (UINT, UINT), (override));
    MOCK_METHOD(void, SetLocal, (int16_t), (override));
    MOCK_METHOD(void, KillClock, (UINT), (override));
};
struct MovingText : GUI, IMovingText
{
    MOCK_METHOD(BOOL, PushOneText, (const std::string&), (override));
};
struct Number : GUI, INumber
{
    MOCK_METHOD(void, SetGroupType, (BYTE), (override));
    MOCK_METHOD(BOOL, SetNumber, (LONG, BOOL), (override));
};
struct ScrollBar : GUI, IScrollBar
{
    MOCK_METHOD(BOOL, SetScrollRange, (LONG, LONG, LONG), (override));
    MOCK_METHOD(BOOL, SetScrollPos, (LONG), (override));
    MOCK_METHOD(LONG, GetScrollRange, (), (const, override));
    MOCK_METHOD(LONG, GetScrollPage, (), (const, override));
    MOCK_METHOD(LONG, GetScrollLine, (), (const, override));
    MOCK_METHOD(LONG, GetScrollPos, (), (const, override));
};

struct Hand : GUI, IHandMahUI
{
    MOCK_METHOD(BYTE, SetMahs, (const std::vector<TMAH_C>&), (override));
    MOCK_METHOD(void, GetMahs, (std::vector<TMAH_C>&), (override));
    MOCK_METHOD(void, SetEnableOut, (BOOL), (override));
    MOCK_METHOD(MahUI*, GetChosenMahUI, (), (override));
    MOCK_METHOD(BOOL, OutMah, (MahUI*, BYTE), (override));
};
struct Comb : GUI, ICombMahUI
{
    MOCK_METHOD(void, SetComb, (const TCOMB_C&), (override));
};
struct CombList : GUI, ICombMahListUI
{
    MOCK_METHOD(void, AddListItem, (TCOMB_C, DWORD), (override));
    MOCK_METHOD(void, ClearList, (), (override));
};
struct Discards : GUI, IOutMahUI
{
    MOCK_METHOD(void, SetMahs, (const std::vector<TMAH_C>&, BYTE), (override));
    MOCK_METHOD(void, SetSubUIEnableOut, (BOOL), (override));
    MOCK_METHOD(void, ShowExist, (BYTE, BOOL), (override));
    MOCK_METHOD(void, ShowAlready4, (int16_t, BYTE, BOOL), (override));
};
struct Seat : GUI, IPlayerMahUI
{
    MOCK_METHOD(void, SetMahs,
                (std::vector<TCOMB_C>&, std::vector<TMAH_C>&, std::vector<TMAH_C>&, BYTE),
                (override));
    MOCK_METHOD(IHandMahUI*, GetHandMahUI, (), (override));
    MOCK_METHOD(IHandMahUI*, GetDanFangUI, (), (override));
    MOCK_METHOD(void, ShowExist, (BYTE, BOOL), (override));
    MOCK_METHOD(void, ShowAlready4, (int16_t, int16_t, BYTE, BOOL), (override));
};
struct Wall : GUI, IWallMahUI
{
    MOCK_METHOD(void, SetMahs, (const std::vector<TMAH_C>&), (override));
};
struct Shown : GUI, IShowingMahjong
{
    MOCK_METHOD(BOOL, SetMahjong, (TMAH_C), (override));
    MOCK_METHOD(void, FlyMahjong, (PlayerMahUI*, BYTE), (override));
    MOCK_METHOD(void, FlyMahjong, (OutMahUI*, BYTE), (override));
};
