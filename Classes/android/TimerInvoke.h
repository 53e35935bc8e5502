#pragma once

class TimerListern
{
public:
    virtual ~TimerListern() = default;
    virtual void sendHeartBeat() = 0;
};

// The tick, every 10 seconds, that keeps a room connection alive.
class TimerInvoke
{
public:
    static void startHeartBeat();
    static void stopHeartBeat();
    static void setListerner(TimerListern* listener);
    // Forgets the listener, so that a tick which is already on its way finds nobody.
    static void Release();
};
