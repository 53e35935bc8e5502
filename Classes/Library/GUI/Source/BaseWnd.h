#pragma once

#include "GuiTypes.h"

class CBaseScene;
class GUI;

// Puts a complete GUI scene under a node of the engine, for a framework that hosts windows.
class BaseWnd
{
public:
    BaseWnd() = default;
    BaseWnd(const BaseWnd&) = delete;
    BaseWnd& operator=(const BaseWnd&) = delete;

    static RuntimeClassInfo* GetThisClassInfo();
    virtual RuntimeClassInfo* GetRuntimeClassInfo() const { return GetThisClassInfo(); }
    virtual ~BaseWnd() = default;
    virtual const char* GetWindowClassName() const { return nullptr; }
    // For the framework to call; Create itself calls only OnFrameworkInit.
    virtual BOOL OnFrameworkLoad(GUI* /*root*/) { return TRUE; }
    virtual BOOL OnFrameworkInit(GUI* /*root*/) { return TRUE; }
    virtual BOOL OnFrameworkShow(GUI* /*root*/) { return TRUE; }
    virtual BOOL OnFrameworkExit(GUI* /*root*/) { return TRUE; }

    // host: an engine::Node. Null when there is none or the scene cannot be made.
    CBaseScene* Create(void* host);
    BOOL Resize(LONG, LONG, LONG, LONG, BOOL, BOOL) { return TRUE; }
    BOOL Destroy() { return TRUE; }
};
