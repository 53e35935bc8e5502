#pragma once

#include <cstdint>

class IConsoleClient;

// The window side of a table that runs in this process.
class IConsoleSender
{
public:
    virtual ~IConsoleSender() = default;
    // A message of the table. The body is gone when the call returns.
    virtual int SendMsg(int id, const char* data, int length) = 0;
    // Null: the console is deleted right after this call.
    virtual void SetConsole(IConsoleClient* console) = 0;
};

// A window's seat at the table that runs in this process.
class IConsoleClient
{
public:
    // A new table, whose other windows lose their consoles; with keep the one that exists. The
    // ordinary window asks for seat 0 and a table of its own, three robots sit down with it.
    static IConsoleClient* CreateConsoleClient(IConsoleSender* sender, int seat, bool robot,
                                               bool keep);
    // Ends the table for all windows. Their consoles stay, silent, until they are released too.
    static void ReleaseConsoleClient(IConsoleClient* console);

    virtual ~IConsoleClient() = default;
    // Sits down. Without noRobots the seats 1 to 3 are filled first.
    virtual void UserEnter(bool noRobots) = 0;
    virtual int32_t GetMyBrandID() const = 0;
    virtual int32_t GetMyNumID() const = 0;
    // A message to the table. Its answers arrive before the call returns.
    virtual int ReceiveMessage(int id, const char* data, int length) = 0;
    // Once a second. Only seat 0 drives the table.
    virtual void OnTimer() = 0;
    // A message of the table, on its way to the window.
    virtual int SendMsg(int id, const char* data, int length) = 0;
};
