#pragma once

#include "FrameMessages.h"
#include "ITable.h"

#include <vector>

// The users of a table, and the way to each of them.
//
// Offline, a send runs the receiver's client before it returns, and the client may answer inside
// it. So after every send anything may have changed: players, play states, even whether a game is
// running.
class CFrameworkSender
{
public:
    ITable* GetTable() const { return m_table; }

    std::vector<RefPtr<IUser>> players() const;
    std::vector<RefPtr<IUser>> lookers() const;
    // Empty when there is none.
    RefPtr<IUser> GetPlayerUser(int16_t seat) const;
    RefPtr<IUser> GetPlayerUser(uint32_t brandID, uint32_t numberID) const;
    RefPtr<IUser> GetLookerUser(uint32_t brandID, uint32_t numberID) const;

    // Every send owns the body that it delivers: the next message may be built inside this one's
    // delivery. A record that doesn't fit its own size can't be read by any client and is dropped.
    template <class T> void SendStreamPacket_All(const T& record)
    {
        char body[recordSize<T>()];
        if (const int16_t length = MakeStreamPacket(record, body))
            _SendToAllPlayer(T::ID, body, length);
    }
    template <class T> void SendStreamPacket_AllPlaying(const T& record)
    {
        char body[recordSize<T>()];
        if (const int16_t length = MakeStreamPacket(record, body))
            _SendToAllPlaying(T::ID, body, length);
    }
    template <class T> void SendStreamPacket_OnePlayer(RefPtr<IUser> user, const T& record)
    {
        char body[recordSize<T>()];
        if (const int16_t length = user ? MakeStreamPacket(record, body) : 0)
            _SendToOnePlayer(user, T::ID, body, length);
    }
    template <class T> void SendStreamPacket_NoSelf(RefPtr<IUser> user, const T& record)
    {
        char body[recordSize<T>()];
        if (const int16_t length = user ? MakeStreamPacket(record, body) : 0)
            _SendToNoSelf(user, T::ID, body, length);
    }
    // To one user; an empty one means everyone.
    template <class T> void SendTo(RefPtr<IUser> user, const T& record)
    {
        if (user)
            SendStreamPacket_OnePlayer(user, record);
        else
            SendStreamPacket_All(record);
    }

    // Players first, then onlookers.
    void _SendToAllPlayer(int16_t id, const char* data, int16_t length);
    void _SendToAllPlaying(int16_t id, const char* data, int16_t length);
    void _SendToAllLooker(int16_t id, const char* data, int16_t length);
    void _SendToHisLooker(RefPtr<IUser> user, int16_t id, const char* data, int16_t length);
    void _SendToOnePlayer(RefPtr<IUser> user, int16_t id, const char* data, int16_t length);
    // The user's own kind first.
    void _SendToNoSelf(RefPtr<IUser> user, int16_t id, const char* data, int16_t length);

protected:
    CFrameworkSender() = default;
    ~CFrameworkSender() = default;

    ITable* m_table = nullptr;

private:
    // The length of the body; 0 when the record doesn't fit.
    template <class T>
    static int16_t MakeStreamPacket(const T& record, char (&body)[recordSize<T>()])
    {
        try {
            return static_cast<int16_t>(writeRecord(record, body));
        } catch (const biosexception&) {
            return 0;
        }
    }

    void deliver(const std::vector<RefPtr<IUser>>& receivers, int16_t id, const char* data,
                 int16_t length);
};
