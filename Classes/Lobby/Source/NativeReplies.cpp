#include "NativeHttpWrap.h"

#include "BaseFunc.h"
#include "GameDataCache.h"
#include "ILobby.h"
#include "JsonRead.h"
#include "Log.h"
#include "LoginAccount.h"
#include "SysFunc.h"
#include "TextCodes.h"
#include "WebValues.h"

#include <algorithm>

namespace {

ILobby& lobby()
{
    return *ILobby::CreateLobby();
}

void enterSignedRoom()
{
    lobby().EnterRoom(cache().get_signCardIndex());
}

void showSignUp(const std::vector<std::string>& names)
{
    if (ISite* site = lobby().GetSite())
        site->ShowBaoMingPanelEx(names);
}

void takeRoomCounts(const std::string& reply)
{
    cache().setRoomNum(reply.c_str());
    ISite* site = lobby().GetSite();
    for (int room = 0; site && room < lobby().GetRoomCount(); ++room)
        site->OnRoomInfo(room);
}

void takeAnnouncement(const std::string& text)
{
    IAnnounce* screen = lobby().GetAnnounce();
    if (!screen)
        return;
    const char* known = cache().get_Anouncement();
    const bool isNew = !known || known != text;
    if (isNew)
        cache().set_Announcement(text.c_str());
    screen->OnRespAnnounce(isNew, text);
}

// Area 1 answers with a number.
void takeFillUpNumber(int number)
{
    struct Answer
    {
        int number;
        int result; // of the screen: 0 done, 1 the name is taken, 2 refused
        const char* text;
    };
    static constexpr Answer answers[] = {
        {1, 0, "补填成功！"},
        {-8, 1, "用户名已经存在，请更换用户名！"},
        {-2, 2, "Plumhall用户名不能超过10字节！"},
        {-3, 2, "包含不允许注册的词语！"},
        {-6, 2, "Halvern通行证已经存在！"},
        {-10, 2, "必填参数不能为空！"},
        {0, 2, "补填失败，请重试！"}, // and every other number
    };
    const auto known =
        std::ranges::find(answers, std::min(number, 1), [](const Answer& a) { return a.number; });
    const Answer& answer = known == std::end(answers) ? std::end(answers)[-1] : *known;
    if (IFillUp* screen = lobby().GetFillUp())
        screen->OnRespFillUp(answer.result, answer.text);
}

void takeSignCard(const std::string& reply)
{
    if (!_strcmpEx(reply.c_str(), "false"))
        return enterSignedRoom();
    showSignUp({cache().signUp(cache().get_signCardIndex()).matchName});
}

bool tellSignUp(const std::string& reply)
{
    const bool isSigned = _strcmpEx(reply.c_str(), "true");
    MsgBoxInvoke::SysMessageBox(isSigned ? "报名成功" : "报名失败",
                                isSigned ? "恭喜你报名该比赛成功!"
                                         : "对不起，您报名失败！请重新报名！");
    return isSigned;
}

void takeSignUp(const std::string& reply)
{
    if (tellSignUp(reply))
        enterSignedRoom();
}

void takeSecondSignUp(const std::string& reply)
{
    ISite* site = lobby().GetSite();
    if (!tellSignUp(reply) || !site)
        return;
    site->ShowBaoMingPanel(0);
    site->ShowEnter(0);
}

void takeSignedMatches(const std::string& reply)
{
    if (!reply.empty())
        return NativeHttpWrap::ShowWhitchPanel(reply);
    std::vector<std::string> names;
    lobby().GetMatchsNames(names);
    showSignUp(names);
}

void takePartnerStatus(const Json::Value& reply)
{
    ISite* site = lobby().GetSite();
    if (!site)
        return;
    if (site->ShowMustSignNotice(jsonInt(reply, "status")))
        site->ShowBaoMingPanel(1);
    else
        enterSignedRoom();
}

} // namespace

// The matches for which the user hasn't signed up yet, by the list of those for which he has.
void NativeHttpWrap::ShowWhitchPanel(const std::string& signedIds)
{
    std::vector<std::string> known, ids, names;
    CBaseFunc::stovs(signedIds, ",", known);
    lobby().GetMatchsNum(ids);
    for (const std::string& id : ids) {
        if (!std::ranges::count(known, id))
            names.push_back(lobby().GetMatchNameById(id));
    }
    ISite* site = lobby().GetSite();
    if (ids.empty() || !site)
        return;
    if (names.empty())
        site->ShowMatchInfoPanel();
    else
        site->ShowBaoMingPanelEx(names);
}

// An optional update is offered once a day.
void NativeHttpWrap::offerUpdate(const Json::Value& update)
{
    enum { OPTIONAL = 1, FORCED = 2 };
    constexpr char dayKey[] = "KW_DATA_UPDATE_TIME";
    cache().set_downURL(jsonText(update, "url").c_str());
    const int type = jsonInt(update, "utype");
    if (type == OPTIONAL) {
        int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
        SysFunc::GetCurCalendar(year, month, day, hour, minute, second);
        const std::string today = fillUrl("%d.%d.%d", {year, month, day});
        std::string last = "0.0.0";
        SysFunc::LoadStringData(dayKey, last);
        if (today == last)
            return;
        SysFunc::SaveStringData(dayKey, today.c_str());
    } else if (type != FORCED) {
        return;
    }
    const std::string text =
        "v" + jsonText(update, "v") + "更新内容 " + jsonText(update, "content");
    MsgBoxInvoke::SysMessageBox("版本更新提醒", text.c_str(), this,
                                type == FORCED ? "更新" : "更新|取消", kUpdateBox);
}

void NativeHttpWrap::parseReadyData(int kind, const std::string& reply)
{
    switch (kind) {
    case EREQ_GAMEINFO:
        return cache().cacheWebData(reply.c_str());
    case EREQ_ROOMINFO:
        return takeRoomCounts(reply);
    case EREQ_ANNOUNCEMENT:
        return takeAnnouncement(reply);
    case EREQ_SIGNCARD:
        return takeSignCard(reply);
    case EREQ_MATCHSIGN:
        return takeSignUp(reply);
    case EREQ_MATCHSIGN2:
        return takeSecondSignUp(reply);
    case EREQ_ISSIGNUP:
        return takeSignedMatches(reply);
    case EREQ_FILLUP:
        if (loginaccount::configuredArea() == 1)
            return takeFillUpNumber(CBaseFunc::ston(reply));
        break;
    case EREQ_SENDMSG:
        return;
    }
    Json::Value object;
    if (readJson(reply, object))
        takeObject(kind, object);
    else
        reportUnreadable(kind);
}

// Nobody waits for the other kinds.
void NativeHttpWrap::reportNoReply(int kind)
{
    switch (kind) {
    case EREQ_FILLUP:
        if (IFillUp* screen = lobby().GetFillUp())
            screen->OnRespFillUp(-1, kNoReply);
        break;
    case EREQ_LOGSUGGESTION:
        if (IHelp* screen = lobby().GetHelp())
            screen->OnRespSuggestion(false);
        break;
    case EREQ_MATCHSIGN:
    case EREQ_MATCHSIGN2:
        tellSignUp("");
        break;
    case EREQ_SIGNCARD:
    case EREQ_ISSIGNUP:
    case EREQ_ASHGROVEISSIGNED:
    case EREQ_CLIENTURLEX:
        MsgBoxInvoke::SysMessageBox("", kNoReply);
        break;
    }
}

// Only the numbers are logged: the log is no place for what a service says to a player.
void NativeHttpWrap::takeObject(int kind, const Json::Value& reply)
{
    const int code = jsonInt(reply, "code"), status = jsonInt(reply, "status");
    switch (kind) {
    case EREQ_FILLUP:
        if (IFillUp* screen = lobby().GetFillUp())
            screen->OnRespFillUp(jsonResult(reply, "errno"), jsonText(reply, "errmsg"));
        break;
    case EREQ_LOGOPENAPP:
        engine::logf("EREQ_LOGOPENAPP: code=%d,status=%d", code, jsonInt(reply, "data"));
        break;
    case EREQ_LOGLOGIN:
        engine::logf("EREQ_LOGLOGIN: code=%d,status=%d", code, jsonInt(reply, "data"));
        break;
    case EREQ_LOGANNOUNCE: {
        engine::logf("EREQ_LOGANNOUNCE: code=%d,status=%d", code, status);
        const Json::Value& tips = jsonList(reply, "content");
        const std::string tip = tips.empty() ? "" : jsonText(tips[0], "tip");
        if (!tip.empty())
            takeAnnouncement(tip);
        break;
    }
    case EREQ_LOGAPPVERSION:
        engine::logf("EREQ_LOGAPPVERSION: code=%d,is_update=%d", code, jsonInt(reply, "is_update"));
        if (jsonInt(reply, "is_update") == 1)
            offerUpdate(jsonObject(reply, "update"));
        break;
    case EREQ_LOGSUGGESTION:
        engine::logf("EREQ_LOGSUGGESTION: code=%d,status=%d,id=%d", code, status,
                     jsonInt(reply, "id"));
        if (IHelp* screen = lobby().GetHelp())
            screen->OnRespSuggestion(true);
        break;
    case EREQ_ASHGROVEISSIGNED:
    case EREQ_CLIENTURLEX:
        takePartnerStatus(reply);
        break;
    }
}
