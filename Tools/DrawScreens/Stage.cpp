/*
 * Builds one layout of the game in a window off screen, fills its controls with given values and
 * saves a picture of it. The constructor opens the window, loads the resources and creates the
 * layout; after that the filling methods may be called, then run() and last save(). Most of these
 * methods look a control up by its key, cast it to the class they need and do nothing if either
 * step fails. The window belongs to the one shared Director, so only one Stage should exist at a
 * time.
 */
#include "Stage.h"

#include "ActivityPanel.h"
#include "AnnouncePanel.h"
#include "BMText.h"
#include "BaseScene.h"
#include "Button.h"
#include "ChatPanel.h"
#include "ControlInterfaces.h"
#include "EditCtrl.h"
#include "PlayerFace.h"
#include "PushButton.h"
#include "SitePanel.h"
#include "StorePanel.h"
#include "TextCtrl.h"
#include "TileText.h"
#include "TileViewInterfaces.h"

#include "Director.h"
#include "Files.h"

#include <tinyxml.h>

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace {

const std::string kLayouts = SOURCE_FOLDER "/Resources/FrameworkConfig.xml";
constexpr MahCode kJoker = 0x25; // 五条

// Tiles face down may stand anywhere between the others.
std::vector<TMAH_C> toViews(const std::string& text)
{
    // Splits the text at each 'x' and lets tiles() read the parts between. "xxx4sx5s" gives three
    // hidden tiles, 4s, another hidden one and 5s, six records in all. Neighbouring x's make empty
    // parts, which are passed on too.
    std::vector<TMAH_C> views;
    const auto add = [&views](const std::string& part) {
        // The joker mark depends on the code alone, so a tile spelled by its own name is marked as
        // well if its code is kJoker.
        for (const MahCode mah : ::tiles(part, kJoker))
            views.push_back({.mah = mah, .joker = BYTE(mah == kJoker)});
    };
    size_t begin = 0;
    for (size_t end; (end = text.find('x', begin)) != std::string::npos; begin = end + 1) {
        add(text.substr(begin, end - begin));
        views.push_back({.mah = MAH_HIDDEN});
    }
    // What follows the last 'x', or the whole text if there is none.
    add(text.substr(begin));
    return views;
}

// Turns the readable form of a meld into the record that the views take. from and flag are
// narrowed to 16 and 8 bits, so larger values would be cut.
TCOMB_C toView(const Stage::Meld& meld)
{
    return {.mahs = toViews(meld.tiles),
            .takemahs = toViews(meld.taken),
            .local = static_cast<int16_t>(meld.from),
            .flag = static_cast<BYTE>(meld.flag)};
}

} // namespace

Stage::Stage(int width, int height, const std::vector<std::string>& resources,
             const std::string& layout)
    : m_layout(CCfgUI::CreateOneCfgUI())
{
    engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    auto& director = engine::Director::instance();
    if (!director.openWindow(width, height, engine::Director::Display::OffScreen))
        throw std::runtime_error("no window");
    CBaseScene* screen = CBaseScene::node();
    const auto scene = engine::Ref<engine::Scene>::adopt(new engine::Scene);
    scene->addChild(screen);
    director.runScene(scene.get());
    // One frame passes with the new scene in place before the screen's root GUI is used as the
    // parent of the layout.
    run(1);
    for (const std::string& file : resources)
        GUI::LoadRes(file);
    // Creating and updating must both succeed; when the first fails, the second isn't tried. Both
    // read the same file and the same section, named by layout.
    if (!m_layout->CreateCfgUI(kLayouts, layout, screen->GetRootGui()) ||
        !m_layout->UpdateCfgUI(kLayouts, layout, ""))
        throw std::runtime_error("the layout " + layout + " can't be built");
}

Stage::~Stage()
{
    // The controls go while the window is still open. Left to the member's own destructor, they
    // would go only after closeWindow().
    m_layout.reset();
    engine::Director::instance().closeWindow();
}

void Stage::arrange(const std::string& key)
{
    // Places a control again according to its binder. Controls without one keep their position.
    if (CBinder* binder = m_layout->GetBinder()->FindBinderFromRoot(key))
        binder->Arrange();
}

void Stage::show(const std::string& keys, bool show)
{
    // Each word is looked up by itself, so one unknown key doesn't stop the rest. The control is
    // arranged after its visibility has changed, when hiding as well as when showing.
    std::istringstream words(keys);
    for (std::string key; words >> key;)
        if (GUI* control = m_layout->FindGui(key)) {
            control->SetRender(show);
            arrange(key);
        }
}

void Stage::text(const std::string& key, const std::string& text)
{
    // A key may name either kind of text control, and the cast that doesn't fit gives null.
    // Callers thus need not know which kind a layout uses.
    if (auto* control = find<uiTextCtrl>(key))
        control->SetText(text.c_str(), 0);
    if (auto* control = find<uiBMText>(key))
        control->SetText(text.c_str(), 0);
    show(key);
}

// Unlike text(), this doesn't show the control, and it reaches only uiTextCtrl, not uiBMText.
void Stage::textColour(const std::string& key, DWORD colour)
{
    if (auto* control = find<uiTextCtrl>(key))
        control->SetTextColor(colour);
}

void Stage::number(const std::string& key, int value)
{
    if (auto* control = find<INumber>(key))
        control->SetNumber(value, FALSE);
    show(key);
}

void Stage::frame(const std::string& key, int frame)
{
    if (GUI* control = m_layout->FindGui(key))
        control->GoAniFrame(frame, TRUE, FALSE);
    show(key);
}

void Stage::enable(const std::string& key)
{
    if (auto* button = find<uiButton>(key))
        button->SetEnabled(TRUE);
}

void Stage::check(const std::string& key)
{
    if (auto* button = find<uiPushButton>(key))
        button->SetCheck(1, TRUE);
}

void Stage::sex(int seat, bool male)
{
    if (auto* face = find<uiPlayerFace>("KW_PLAYER_FACE_" + std::to_string(seat)))
        face->SetSex(male);
}

void Stage::scroll(const std::string& bar, const std::string& crop, const std::string& fill,
                   int position)
{
    if (auto* control = find<IScrollBar>(bar))
        control->SetScrollPos(position);
    cut(crop, fill, position);
}

// Uncovers a part of a picture by resizing the crop control, counted from the fill picture's size
// and not from the crop's own, so repeated calls don't add up. The division drops fractions: 33
// percent of 250 is 82.
void Stage::cut(const std::string& crop, const std::string& fill, int percent)
{
    GUI* seen = m_layout->FindGui(crop);
    const GUI* whole = m_layout->FindGui(fill);
    if (seen && whole)
        seen->SetSize(whole->GetGuiW() * percent / 100, whole->GetGuiH());
}

void Stage::clock(int seat, int seconds)
{
    if (auto* clock = find<IClock>("KW_MAH_CLOCK")) {
        clock->SetClock(1, seconds);
        clock->SetLocal(static_cast<int16_t>(seat));
    }
    // Shows the clock and the turn mark of this seat only. Marks of other seats aren't hidden, so
    // a second call for another seat leaves both visible.
    show("KW_MAH_CLOCK KW_TURN_" + std::to_string(seat));
}

void Stage::say(int seat, const std::string& text)
{
    const std::string key = "KW_TEXT_CHAT_BUBBLE_" + std::to_string(seat);
    // The parameter hides the method of the same name, hence this->. The text has to be in place
    // before fitBubble() measures it.
    this->text(key, text);
    fitBubble(seat, key);
}

void Stage::say(int seat, int emotion)
{
    const std::string key = "KW_EMOTION_CHAT_BUBBLE_" + std::to_string(seat);
    frame(key, emotion);
    fitBubble(seat, key);
}

// Sizes the back of a speech bubble to its content, with 60 added to the width and nothing to the
// height: content 140 wide gets a back of 200. It must run after the content is set.
void Stage::fitBubble(int seat, const std::string& content)
{
    const std::string key = "KW_CHAT_BUBBLE_BACK_" + std::to_string(seat);
    GUI* inside = m_layout->FindGui(content);
    m_layout->FindGui(key)->SetSize(inside->GetGuiW() + 60, inside->GetGuiH());
    show(key);
}

void Stage::lines(const std::string& key, const std::vector<std::string>& lines)
{
    if (auto* panel = find<uiChatPanel>(key)) {
        // The limit is raised to the number of lines before they go in, so that the panel has room
        // for all of them.
        panel->SetChatMaxCount(static_cast<UINT>(lines.size()));
        for (const std::string& line : lines)
            panel->InsertChat(line.c_str());
    }
}

void Stage::news(const std::string& head, const std::string& text, const std::string& end)
{
    if (auto* panel = find<uiAnnouncePanel>("KW_ANNOUNCE_PANEL"))
        panel->InsertAnnounce(head.c_str(), text.c_str(), end.c_str());
}

void Stage::rooms(const std::vector<Room>& rooms)
{
    constexpr int kFull = 200;
    auto* panel = find<uiSitePanel>("KW_SITE_PANEL_0");
    if (!panel)
        return;
    // The count comes first, because the loop then asks the panel for the parts of each entry by
    // index.
    panel->SetRoomCount(static_cast<UINT>(rooms.size()));
    for (UINT i = 0; i < rooms.size(); ++i) {
        panel->GetTextCaption(i)->SetText(rooms[i].name, 0);
        panel->GetTextName(i)->SetText(rooms[i].terms, 0);
        panel->GetTextInfo(i)->Format("(%d 人)", rooms[i].players);
        panel->GetMaxLogo(i)->SetRender(rooms[i].players >= kFull);
        panel->ArrangeButton(i);
    }
    panel->CentreEntries();
    // Centres the tabs in their parent but never moves them left of where they stand. In a parent
    // 1000 wide, tabs of 400 go to 300; tabs of 1200 would give -100, so a start of 20 is kept.
    if (GUI* tabs = m_layout->FindGui("KW_SITE_TABS")) // as RoomPages does
        tabs->SetStartPos(
            std::max(tabs->GetStartPosX(), (tabs->GetParent()->GetGuiW() - tabs->GetGuiW()) / 2),
            tabs->GetStartPosY());
}

void Stage::activities(const std::vector<std::pair<const char*, const char*>>& activities)
{
    auto* panel = find<uiActivityPanel>("KW_ACTIVITY_PANEL");
    if (!panel)
        return;
    panel->SetActivityCount(static_cast<UINT>(activities.size()));
    for (UINT i = 0; i < activities.size(); ++i) {
        panel->GetTextName(i)->SetText(activities[i].first, 0);
        panel->GetTextTime(i)->SetText(activities[i].second, 0);
        panel->ArrangeButton(i);
    }
}

void Stage::goods(const std::vector<std::pair<const char*, const char*>>& goods)
{
    auto* panel = find<uiStorePanel>("KW_STORE_PANEL");
    GUI* focus = m_layout->FindGui("KW_GUI_STORE_FOCUS");
    if (!panel || !focus)
        return;
    panel->SetGoodsCount(static_cast<UINT>(goods.size()));
    for (UINT i = 0; i < goods.size(); ++i) {
        panel->GetTextName(i)->SetText(goods[i].first, 0);
        panel->GetTextInfo(i)->SetText(goods[i].second, 0);
        panel->ArrangeButton(i);
    }
    // The focus frame is taken from its old parent and hung on the first button, centred both
    // ways, so it moves along with that button. This needs at least one item in goods.
    focus->RemoveSelf(FALSE);
    panel->GetButton(0)->AppendChild(focus, 0, 0);
    focus->SetReference(panel->GetButton(0), HOR_CENTER_CENTER, VER_CENTER_CENTER, {});
    focus->SetRender(TRUE);
}

void Stage::sounds(const std::vector<const char*>& phrases)
{
    auto* panel = find<uiSetSoundPanel>("KW_SET_SOUND_PANEL");
    if (!panel)
        return;
    panel->SetSoundCount(static_cast<UINT>(phrases.size()));
    for (UINT i = 0; i < phrases.size(); ++i)
        panel->GetTextInfo(i)->SetText(phrases[i], 0);
    // The choice is set on the button and on the panel; both must name the same index.
    static_cast<uiPushButton*>(panel->GetButton(2))->SetCheck(1, TRUE);
    panel->SetCheckSound(2);
}

void Stage::tables(int count)
{
    constexpr int kSeats = 4, kPlays = 2, kPlayingFaces = 10;
    constexpr const char* kNames[] = {"老周", "小雨", "阿德", "名字特别长的玲玲"};
    auto* panel = find<uiRoomPanel>("KW_ROOM_PANEL");
    if (!panel)
        return;
    panel->SetTableCount(kSeats, count);
    for (int table = 0; table < count; ++table) {
        // Every third table from number 1 on is in play: 1, 4 and 7 out of ten. There all seats
        // are taken; elsewhere a seat is taken if table and seat add up to a multiple of three, as
        // seats 0 and 3 at table 0 or seat 1 at table 2.
        const bool plays = table % 3 == 1;
        panel->GetTable(table)->GoAniFrame(plays ? kPlays : 0, TRUE, FALSE);
        for (int seat = 0; seat < kSeats; ++seat) {
            const bool taken = plays || (table + seat) % 3 == 0;
            panel->GetTextCtrl(seat, table)->SetText(taken ? kNames[seat] : "", 0);
            // Frame 0 is a free seat; taken ones alternate between 1 and 2, and play adds 10. Seat
            // 1 has 2 at a waiting table and 12 at a playing one.
            panel->GetFace(seat, table)
                ->GoAniFrame((taken ? 1 + seat % 2 : 0) + (plays ? kPlayingFaces : 0), TRUE, FALSE);
        }
    }
}

void Stage::type(const std::string& edit, const std::string& text)
{
    if (auto* control = find<uiEditCtrl>(edit))
        control->SetText(text.c_str(), 0);
}

void Stage::helpTexts()
{
    TiXmlDocument settings;
    settings.LoadFile(SOURCE_FOLDER "/Resources/SceneData.xml");
    for (const TiXmlElement* setting = settings.FirstChildElement("Setting"); setting;
         setting = setting->NextSiblingElement("Setting")) {
        // The std::string makes this compare the characters and not the two pointers.
        if (setting->Attribute("key") != std::string("HELP_TEXT"))
            continue;
        int number = 0;
        // The order of the elements in the file decides the control: the first value goes to
        // KW_TEXT_HELP_0, the next to KW_TEXT_HELP_1.
        for (const TiXmlElement* text = setting->FirstChildElement(); text;
             text = text->NextSiblingElement())
            this->text("KW_TEXT_HELP_" + std::to_string(number++), text->Attribute("value"));
    }
}

void Stage::scrollToEnd(const std::string& panel)
{
    // Moves the panel up until its lower edge meets that of its parent: a panel 1500 high in a
    // parent of 600 starts at -900.
    if (GUI* control = m_layout->FindGui(panel))
        control->SetStartPos(0, control->GetParent()->GetGuiH() - control->GetGuiH());
}

void Stage::lineUp(const std::string& panel)
{
    constexpr LONG kGap = 6, kAfterPass = 40, kHeight = 182;
    GUI* row = m_layout->FindGui(panel);
    LONG x = 0;
    // Places the visible children from left to right; hidden ones take no room, so visibility must
    // be settled before. While x is 0 the wider gap is added, which happens after the first button
    // only. Three buttons 100 wide stand at 0, 146 and 252.
    for (GUI* button = row->GetNextChild(nullptr); button; button = row->GetNextChild(button))
        if (button->IsRender()) {
            button->SetStartPos(x, 0);
            x += button->GetGuiW() + kGap + (x ? 0 : kAfterPass);
        }
    // The last gap is taken off again: in the example x ends at 358 and the row is 352 wide.
    row->SetSize(x - kGap, kHeight);
    show(panel);
}

// Sets everything a seat holds in one call, so what is left out is passed as empty: without drawn,
// the view gets no single tile.
void Stage::seat(int seat, const std::vector<Meld>& melds, const std::string& hand,
                 const std::string& drawn)
{
    constexpr BYTE kAtOnce = 4;
    const std::string key = "KW_PLAYER_MAH_" + std::to_string(seat);
    std::vector<TCOMB_C> combs;
    std::transform(melds.begin(), melds.end(), std::back_inserter(combs), toView);
    std::vector<TMAH_C> standing = toViews(hand), single = toViews(drawn);
    if (auto* view = find<IPlayerMahUI>(key))
        view->SetMahs(combs, standing, single, kAtOnce);
    show(key);
}

void Stage::tiles(const std::string& key, const std::string& tiles)
{
    // The key may name a discard area or a wall. The two classes have different SetMahs() calls,
    // and only the cast that fits is used.
    if (auto* discards = find<IOutMahUI>(key))
        discards->SetMahs(toViews(tiles), 1);
    if (auto* wall = find<IWallMahUI>(key))
        wall->SetMahs(toViews(tiles));
    show(key);
}

void Stage::played(int seat, const std::string& tile)
{
    const std::string key = "KW_SHOWING_MAH_" + std::to_string(seat);
    if (auto* view = find<IShowingMahjong>(key))
        view->SetMahjong(toViews(tile).front());
    show(key);
}

void Stage::choices(const std::vector<Meld>& melds)
{
    if (auto* list = find<ICombMahListUI>("KW_COMB_LIST")) {
        // Clears the list first, so a second call replaces the choices and doesn't add to them.
        list->ClearList();
        for (const Meld& meld : melds)
            list->AddListItem(toView(meld), 0);
    }
    show("KW_COMB_LIST");
}

void Stage::run(int frames)
{
    // Time advances by a fixed 1/60 second a frame, whatever the real clock says, so 30 frames are
    // always half a second for the game.
    for (; frames > 0; --frames)
        engine::Director::instance().frame(1.0f / 60);
}

bool Stage::save(const std::string& file)
{
    return engine::Director::instance().savePicture(file);
}
