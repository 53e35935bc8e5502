#pragma once

#include "FrameMessages.h"

#include <string>

class CFrameworkLogic;

// What the table itself tells its users, in UTF-8. What is too long is cut.
msgMessageBox noticeBox(const std::string& text, NoticeMethod method);

// A player's chat goes through the host as text of the form key='value';key='value';
std::string textOfBox(const msgMessageBox& box);
msgMessageBox boxOfText(const CFrameworkLogic& table, const std::string& text);
