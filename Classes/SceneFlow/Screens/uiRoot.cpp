/*
 * Builds a screen's controls from its layout file and passes on what they report. OnCreate makes
 * the view, finds the layout and creates the controls; later the view calls Invoke, which unpacks
 * a control's event for the derived screen, while command carries calls the other way. The rest
 * shows the stored user and keeps the score the same on the screens that are open.
 */
#include "uiRoot.h"

#include "Accounts.h"
#include "GuiSystem.h"
#include "ILobby.h"
#include "LayoutEvents.h"
#include "SysFunc.h"
#include "WebValues.h"

#include <cstdlib>

using namespace ClientInterface::EVENT;

uiRoot::~uiRoot()
{
    if (m_view)
        m_view->Release();
}

int uiRoot::Invoke(IClientUnknown* /*from*/, UINT id, void* record, UINT length)
{
    // The length is checked before the cast, so a record too short for the event is never read.
    if (id == EVENT_CHILD_CMD && record && length >= sizeof(BASIC::EventChildCmd)) {
        const auto& event = *static_cast<const BASIC::EventChildCmd*>(record);
        OnEventChildCommand(takeText(event.key), event.command, event.wparam, event.lparam);
    }
    return -1;
}

BOOL uiRoot::OnCreate(LONG /*width*/, LONG /*height*/)
{
    if (CreateClientInterfaceEx(&m_view) != 0)
        return FALSE;
    m_view->Create(this);

    // The node starts as the one from the constructor, which getSceneNode may replace.
    std::string file, node = m_node, folder;
    ISceneFlow::getSceneNode(m_sceneId, file, node, folder);
    if (!CreateCfgGui(file, node)) {
        WriteLog(0, "[CreateCfgGui] Fail! File = %s, Node = %s", file.c_str(), node.c_str());
        return FALSE;
    }
    UpdateCfgGui(file, node, folder);
    return TRUE;
}

void uiRoot::OnSize(LONG /*width*/, LONG /*height*/)
{
    ArrangeCfgGui("");
}

void uiRoot::OnBeforeRender(LONG x, LONG y, LONG w, LONG h)
{
    SetClipBound(nullptr, nullptr);
    GUI::OnBeforeRender(x, y, w, h);
}

void uiRoot::ShowUser()
{
    const std::string name = web::stored(accounts::kCurrentName),
                      score = web::stored(accounts::kCurrentScore),
                      sex = web::stored(accounts::kCurrentSex);
    if (!name.empty()) {
        SetText("KW_TEXT_NAME", name);
        SetText("KW_TEXT_CHANGE_USER", "换账号");
    }
    if (!score.empty())
        SetText("KW_TEXT_SCORE", score);
    GUI* portrait = GetCfgGui("KW_PLAYER_SEX");
    if (portrait) // before the first login that of the offline table
        portrait->GoAniFrame(sex.empty() ? 1 : std::atoi(sex.c_str()), TRUE, FALSE);
}

void uiRoot::addToScore(int amount)
{
    const std::string score = web::stored(accounts::kCurrentScore);
    if (score.empty())
        return;
    // Added in 64 bits: a stored 3000000000 and 500 give 3000000500, which an int couldn't hold.
    SysFunc::SaveStringData(accounts::kCurrentScore,
                            std::to_string(std::atoll(score.c_str()) + amount).c_str());
    showNewScore();
}

// By now he may be looking at the store or at his profile.
void uiRoot::showNewScore()
{
    ShowUser();
    ILobby* lobby = ILobby::CreateLobby();
    // The cast gives null for a screen that isn't there, and the loop skips it.
    for (uiRoot* open : {dynamic_cast<uiRoot*>(lobby->GetStore()),
                         dynamic_cast<uiRoot*>(lobby->GetSceneUserInfo())})
        if (open)
            open->ShowUser();
}

void uiRoot::addPurchase(int value, int type)
{
    constexpr int kPoints = 8, kOtherPoints = 9; // the numbers of the store's service
    if (type == kPoints || type == kOtherPoints)
        addToScore(value);
}

int uiRoot::command(uint32_t id, void* record, uint32_t length)
{
    // Answers -1 until OnCreate has made the view, so early calls do no harm.
    return m_view ? m_view->Invoke(this, id, record, length) : -1;
}
