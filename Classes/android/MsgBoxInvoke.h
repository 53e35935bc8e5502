#pragma once

// Hears which button of a system message box was pressed, counted from 0.
class MsgBoxListern
{
public:
    virtual ~MsgBoxListern(); // releases it
    virtual void OnMessageBoxNotify(int boxId, int buttonIndex) = 0;
};

// Message boxes of the platform. They never block: the answer comes in a later frame. One listener
// belongs to each box id and hears every answer for it until it is released or replaced.
class MsgBoxInvoke
{
public:
    // Captions are joined by "|", as in "重连|取消"; none gives one button "确定". A null listener
    // silences the id.
    static void SysMessageBox(const char* title, const char* message,
                              MsgBoxListern* listener = nullptr, const char* buttons = nullptr,
                              int boxId = 0);
    static void AttachListener(MsgBoxListern* listener, int boxId);
    static void ReleaseListener(MsgBoxListern* listener);
};
