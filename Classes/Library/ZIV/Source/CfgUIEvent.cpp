/*
 * Turns a numeric command and an untyped record into a typed call on one named control. Invoke
 * looks the id up in kCommands, and the entry found there hands the record to call(), which checks
 * its length, reads its key, finds the control and casts it to the type that the handler's first
 * parameter asks for. Ids outside the table go on to CCfgUI. The handlers pass the fields of the
 * record to the control; those that fetch something write the answer into the same record.
 */
#include "CfgUIEvent.h"

#include "BMText.h"
#include "Button.h"
#include "GuiSystem.h"
#include "LayoutView.h"
#include "TextCtrl.h"

#include "Files.h"

#include <algorithm>
#include <set>
#include <type_traits>

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;

namespace {

// Given for a null record, a wrong length or a control of the wrong kind. Handlers without an
// answer of their own give 0, so the caller can tell the two apart.
constexpr int kRefused = -1;

// What isn't there need not be hidden.
template <class Event> bool needsControl(const Event& event)
{
    // The test is made at compile time, because records without a show field could not be compiled
    // here otherwise. Hiding an absent control is still refused by call(); it only goes unlogged.
    if constexpr (std::is_same_v<Event, EventSetRender>)
        return event.show;
    else
        return true;
}

// A control that only this layout leaves out is none of its business. One that the whole file lacks
// is a mistake in a name, which is told once.
void nameUnknownControl(const CCfgUI& layout, const std::string& key)
{
    // Shared by all layouts and kept until the program ends. A key goes in at its first miss, so a
    // later miss of the same key is silent, even in a layout from another file.
    static std::set<std::string> asked;
    std::string file;
    // The insertion stands first, so that the file is read at most once for each key. The quotes
    // make it a search for the whole name: "btn" is not found in "btnOk". When the file can't be
    // read, nothing is logged.
    if (asked.insert(key).second && engine::Files::read(layout.GetSource().file, file) &&
        file.find('"' + key + '"') == file.npos)
        WriteLog(0, "No layout has the control %s", key.c_str());
}

// Gives a handler what its parameters ask for.
template <class Answer, class Control, class Event>
int call(CCfgUIEvent& layout, Answer (CCfgUIEvent::*handler)(Control, Event&), void* record,
         UINT length)
{
    // The cast below relies on this check. The length must match exactly, so sender and handler
    // have to agree on the same layout of the record.
    if (!record || length != sizeof(Event))
        return kRefused;
    Event& event = *static_cast<Event*>(record);
    const std::string key = takeText(event.key);
    GUI* found = layout.GetCfgGui(key);

    // Gives both kinds of handler one result type: after a void handler the comma expression
    // yields 0, any other answer is passed on.
    const auto run = [&](Control control) -> int {
        if constexpr (std::is_void_v<Answer>)
            return (layout.*handler)(control, event), 0;
        else
            return (layout.*handler)(control, event);
    };
    // A handler that takes a pointer runs even if the key finds nothing or a control of another
    // type. It must test for null itself, as OnEventFlyCards does.
    if constexpr (std::is_pointer_v<Control>) {
        return run(dynamic_cast<Control>(found));
    } else {
        // The interfaces need not be bases of GUI: the cast looks at the real object and gives
        // null when that object lacks the interface, or when nothing was found.
        auto* control = dynamic_cast<std::remove_reference_t<Control>*>(found);
        if (!control && !key.empty() && needsControl(event))
            nameUnknownControl(layout, key);
        return control ? run(*control) : kRefused;
    }
}

struct Command
{
    UINT id;
    int (*run)(CCfgUIEvent& layout, void* record, UINT length);
};

template <auto handler> constexpr Command on(UINT id)
{
    // The handler is a template argument, so the lambda captures nothing and converts to a plain
    // function pointer. That lets handlers of different signatures share one constant table.
    return {id, [](CCfgUIEvent& layout, void* record, UINT length) {
                return call(layout, handler, record, length);
            }};
}

using Sink = CCfgUIEvent;
// The signature of each handler listed here also fixes the record length and the kind of control
// that call() demands, so changing a parameter type changes what senders must supply. The search
// takes the first match: a second entry with the same id would never run.
constexpr Command kCommands[] = {
    on<&Sink::OnEventSetRender>(EVENT_SET_RENDER),
    on<&Sink::OnEventReStartAni>(EVENT_RESTART_ANI),
    on<&Sink::OnEventSetSize>(EVENT_SET_SIZE),
    on<&Sink::OnEventGetSize>(EVENT_GET_SIZE),
    on<&Sink::OnEventSetStartPos>(EVENT_SET_START_POS),
    on<&Sink::OnEventGetStartPos>(EVENT_GET_START_POS),
    on<&Sink::OnEventSetEnabled>(EVENT_SET_ENABLED),
    on<&Sink::OnEventSetText>(EVENT_SET_TEXT),
    on<&Sink::OnEventSetClock>(EVENT_SET_CLOCK),
    on<&Sink::OnEventKillClock>(EVENT_KILL_CLOCK),
    on<&Sink::OnEventSetCards>(EVENT_SET_CARDS),
    on<&Sink::OnEventGetCards>(EVENT_GET_CARDS),
    on<&Sink::OnEventSetCheckedCards>(EVENT_SET_CHECKED_CARDS),
    on<&Sink::OnEventGetCheckedCards>(EVENT_GET_CHECKED_CARDS),
    on<&Sink::OnEventGetCheckedCardsEx>(EVENT_GET_CHECKED_CARDS_EX),
    on<&Sink::OnEventFlyCards>(EVENT_FLY_CARDS),
    on<&Sink::OnEventFlyCardsEx>(EVENT_FLY_CARDS_EX),
    on<&Sink::OnEventArrangeCards>(EVENT_ARRANGE_CARDS),
    on<&Sink::OnEventFlyDragCards>(EVENT_FLY_DRAG_CARDS),
    on<&Sink::OnEventCardsListClearItem>(EVENT_CARDS_LIST_CLEAR_ITEM),
    on<&Sink::OnEventCardsListAppendItem>(EVENT_CARDS_LIST_APPEND_ITEM),
    on<&Sink::OnEventSetGUIFrame>(EVENT_SET_GUI_FRAME),
    on<&Sink::OnEventSetMovingText>(EVENT_SET_MOVING_TEXT),
    on<&Sink::OnEventSetChipAni>(EVENT_SET_CHIP_ANI),
    on<&Sink::OnEventSetNumberUI>(EVENT_SET_NUMBER_UI),
    on<&Sink::OnEventSetEndPlaneItem>(EVENT_END_PLANE_UPDATE_ITEM),
    on<&Sink::OnEventSetEndPlaneItemRest>(EVENT_SET_END_PLANE_ITEM_REST),
    on<&Sink::OnEventSetAddCombListItem>(EVENT_SET_ADD_COMB_LIST_ITEM),
    on<&Sink::OnEventSetClearCombList>(EVENT_SET_CLEAR_COMB_LIST),
    on<&Sink::OnEventSetOutMahs>(EVENT_SET_OUT_MAHS),
    on<&Sink::OnEventSetHandMahs>(EVENT_SET_HAND_MAHS),
    on<&Sink::OnEventSetCombMahs>(EVENT_SET_COMB_MAHS),
    on<&Sink::OnEventSetPlayerMahs>(EVENT_SET_PLAYER_MAHS),
    on<&Sink::OnEventRequestPlayerMahsData>(EVENT_REQUEST_PLAYER_MAHS_DATA),
    on<&Sink::OnEventSetEnableOut>(EVENT_SET_ENABLE_OUT),
    on<&Sink::OnEventOutChosenMah>(EVENT_OUT_CHOSEN_MAH),
    on<&Sink::OnEventSetMahWalls>(EVENT_SET_WALL_MAHS),
    on<&Sink::OnEventSetShowingMah>(EVENT_SET_SHOWING_MAHS),
    on<&Sink::OnEventFlyShowingMah>(EVENT_FLY_SHOWING_MAH),
    on<&Sink::OnEventSetHintMahsExist>(EVENT_SET_HINT_MAHS_EXIST),
    on<&Sink::OnEventSetHintMahsAlready4>(EVENT_SET_HINT_MAHS_ALREADY4),
    on<&Sink::OnEventSetScrollRange>(EVENT_SET_SCROLL_RANGE),
    on<&Sink::OnEventGetScrollRange>(EVENT_GET_SCROLL_RANGE),
    on<&Sink::OnEventSetScrollPos>(EVENT_SET_SCROLL_POS),
    on<&Sink::OnEventGetScrollPos>(EVENT_GET_SCROLL_POS),
};

} // namespace

int CCfgUIEvent::Invoke(UINT id, void* record, UINT length)
{
    // Only an unknown id reaches the base class. A known id with a bad record or control is
    // refused and not offered to it.
    const auto command = std::ranges::find(kCommands, id, &Command::id);
    return command != std::end(kCommands) ? command->run(*this, record, length)
                                          : CCfgUI::Invoke(id, record, length);
}

// ---- Any control

void CCfgUIEvent::OnEventSetRender(GUI& control, const EventSetRender& event)
{
    // Hiding comes first, and the control isn't touched again once AutoReleaseSelf has been given
    // its key.
    control.SetRender(event.show, event.fade);
    if (!event.show)
        AutoReleaseSelf(takeText(event.key));
}

void CCfgUIEvent::OnEventReStartAni(GUI& control, const EventReStartAni& event)
{
    control.ReStartAni(event.repeat, event.step, event.silent, FALSE);
}

void CCfgUIEvent::OnEventSetSize(GUI& control, const EventSize& event)
{
    control.SetSize(event.width, event.height);
}

void CCfgUIEvent::OnEventGetSize(GUI& control, EventSize& event)
{
    // The size goes back in the caller's own record, hence no const here. The result of Invoke
    // only tells whether the record was filled.
    event.width = control.GetGuiW();
    event.height = control.GetGuiH();
}

void CCfgUIEvent::OnEventSetStartPos(GUI& control, const EventStartPos& event)
{
    control.SetStartPos(event.x, event.y);
}

void CCfgUIEvent::OnEventGetStartPos(GUI& control, EventStartPos& event)
{
    event.x = control.GetStartPosX();
    event.y = control.GetStartPosY();
}

void CCfgUIEvent::OnEventSetGUIFrame(GUI& control, const EventSetGUIFrame& event)
{
    control.GoAniFrame(event.frame, FALSE, FALSE);
}

void CCfgUIEvent::OnEventSetChipAni(GUI& control, const EventSetChipAni& event)
{
    // The text made by takeText lives until the end of this statement, so the pointer is good for
    // this call only. The new animation is attached before the control is shown and restarted; the
    // step is always 1, while OnEventReStartAni takes it from the record.
    control.AttachAnimate(takeText(event.resName).c_str(), TRUE);
    control.SetRender(TRUE);
    control.ReStartAni(event.repeat, 1, FALSE, FALSE);
}

// ---- Texts, buttons, numbers

void CCfgUIEvent::OnEventSetEnabled(uiButton& button, const EventSetEnabled& event)
{
    button.SetEnabled(event.enabled);
}

int CCfgUIEvent::OnEventSetText(GUI& text, const EventSetText& event)
{
    const std::string words = takeText(event.text);
    // Two control types take text, so the handler asks for any GUI and chooses here. Another kind
    // of control is refused, but not logged as unknown, because its key was found.
    if (auto* control = dynamic_cast<uiTextCtrl*>(&text))
        control->SetText(words.c_str(), event.length);
    else if (auto* control = dynamic_cast<uiBMText*>(&text))
        control->SetText(words.c_str(), event.length);
    else
        return kRefused;
    return 0;
}

void CCfgUIEvent::OnEventSetMovingText(IMovingText& text, const EventSetMovingText& event)
{
    text.PushOneText(takeText(event.text));
}

void CCfgUIEvent::OnEventSetNumberUI(INumber& number, const EventSetNumberUI& event)
{
    number.SetGroupType(event.group);
    number.SetNumber(event.number, event.isSigned);
}

void CCfgUIEvent::OnEventSetClock(IClock& clock, const EventSetClock& event)
{
    clock.SetClock(event.id, event.seconds);
    clock.SetLocal(event.local);
}

void CCfgUIEvent::OnEventKillClock(IClock& clock, const EventKillClock& event)
{
    clock.KillClock(event.id);
}

void CCfgUIEvent::OnEventSetScrollRange(IScrollBar& bar, const EventScrollRange& event)
{
    bar.SetScrollRange(event.range, event.page, event.line);
}

void CCfgUIEvent::OnEventGetScrollRange(IScrollBar& bar, EventScrollRange& event)
{
    // Reading and setting use the same record type, so a caller can fetch the three values, change
    // one and send the record back.
    event.range = bar.GetScrollRange();
    event.page = bar.GetScrollPage();
    event.line = bar.GetScrollLine();
}

void CCfgUIEvent::OnEventSetScrollPos(IScrollBar& bar, const EventScrollPos& event)
{
    bar.SetScrollPos(event.position);
}

void CCfgUIEvent::OnEventGetScrollPos(IScrollBar& bar, EventScrollPos& event)
{
    event.position = bar.GetScrollPos();
}
