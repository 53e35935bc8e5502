#include "NoticeBox.h"

#include "BaseFunc.h"
#include "FrameworkLogic.h"
#include "ServerText.h"

namespace {

constexpr const char* NOTICE_TITLE = "【系统提示】";

// A text of 255 bytes takes two more bytes on its way than its field has.
constexpr std::size_t LONGEST_BOX_TEXT = 254;

// What a player has written may hold a "=", at which the host's look-up ends a value. A ";" ends it
// here, too, and then the closing quote is missing.
std::string writtenValue(const std::string& text, const std::string& key)
{
    const std::size_t item = (";" + text).find(";" + key + "=");
    if (item == text.npos)
        return "";
    const std::size_t begin = item + key.size() + 1;
    std::string value = text.substr(begin, text.find(';', begin) - begin);
    if (value.starts_with('\'')) {
        value.erase(0, 1);
        if (value.ends_with('\''))
            value.pop_back();
    }
    return value;
}

} // namespace

msgMessageBox noticeBox(const std::string& text, NoticeMethod method)
{
    msgMessageBox box;
    box.Method = method;
    box.Color = CFrameworkLogic::GetTalkColor();
    setText(box.Title, toServerText(NOTICE_TITLE));
    setText(box.Text, cutServerText(toServerText(text), LONGEST_BOX_TEXT));
    return box;
}

std::string textOfBox(const msgMessageBox& box)
{
    return GetFormatString(
        "BrandID='%d';NumberID='%d';Method='%d';Style='%d';Action='%d';Delay='%d';Color='%d';"
        "Title='%s';Text='%s';",
        box.BrandID, box.NumberID, box.Method, box.Style, box.Action, box.Delay, box.Color,
        box.Title, box.Text);
}

msgMessageBox boxOfText(const CFrameworkLogic& table, const std::string& text)
{
    const std::string title = writtenValue(text, "Title");
    const std::string line = writtenValue(text, "Text");

    msgMessageBox box;
    box.BrandID = table.GetLuaValue(text, "BrandID", 0);
    box.NumberID = table.GetLuaValue(text, "NumberID", 0);
    box.Method = static_cast<uint8_t>(table.GetLuaValue(text, "Method", 0));
    box.Style = static_cast<uint8_t>(table.GetLuaValue(text, "Style", 0));
    box.Action = static_cast<uint8_t>(table.GetLuaValue(text, "Action", 0));
    box.Delay = table.GetLuaValue(text, "Delay", 0);
    box.Color = table.GetLuaValue(text, "Color", 0);
    if (title.size() < sizeof box.Title)
        setText(box.Title, title);
    if (line.size() < sizeof box.Text)
        setText(box.Text, cutServerText(line, LONGEST_BOX_TEXT));
    return box;
}
