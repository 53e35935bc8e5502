#pragma once

#include "NullableText.h"

#include <array>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

// Who is logged in: his ids, his sessions at the servers, and what he owns. Texts are kept as
// received, in the servers' encoding.
class LobbyUser
{
public:
    void set_userID(const char* text) { m_userId.set(text); }
    const char* get_userID() const { return m_userId.get(); }
    void set_ptID(const char* text) { m_platformId.set(text); }
    const char* get_ptID() const { return m_platformId.get(); }
    void set_ptNumID(const char* text) { m_platformNumber.set(text); }
    const char* get_ptNumID() const { return m_platformNumber.get(); }
    void set_brandID(uint32_t area) { m_areaId = area; }
    uint32_t get_brandID() const { return m_areaId; }
    void set_numericID(uint32_t id) { m_numberId = id; }
    uint32_t get_numericID() const { return m_numberId; }
    void set_areaTypeID(int32_t id) { m_areaTypeId = id; }
    int32_t get_areaTypeID() const { return m_areaTypeId; }
    void set_isAnony(bool anonymous) { m_isAnonymous = anonymous; }
    bool get_isAnony() const { return m_isAnonymous; }
    void set_identify(const char* text) { m_identity.set(text); }
    const char* get_identify() const { return m_identity.get(); }
    void set_nickname(const char* text) { m_nickname.set(text); }
    const char* get_nickname() const { return m_nickname.get(); }
    void set_sex(int32_t sex) { m_sex = sex; }
    int32_t get_sex() const { return m_sex; }
    void set_head(int32_t head) { m_head = head; }
    void set_right(int32_t right) { m_right = right; }
    void set_vipID(int32_t id) { m_vipId = id; }
    void set_elimited(int32_t value) { m_limited = value; }
    void set_eprotected(int32_t value) { m_protected = value; }
    void set_eUsedTime(int32_t value) { m_usedTime = value; }
    void set_eUsedDays(int32_t value) { m_usedDays = value; }
    void set_eLevel(int32_t value) { m_level = value; }

    // 16, 32 and 16 bytes: enters rooms, enters a table, opens the web services. A shorter id is
    // filled up with zeros.
    void setRoomSession(const void* source, uint32_t length);
    void getRoomSession(void* target, uint32_t& length) const;
    void setGameSession(const void* source, uint32_t length);
    void getGameSession(void* target, uint32_t& length) const;
    void setTempSession(const void* source, uint32_t length);
    void getTempSession(void* target, uint32_t& length) const;

    // The user's own attributes and props.
    void set_money(int32_t value) { m_money = value; }
    void set_charm(int32_t value) { m_charm = value; }
    void set_contribution(int32_t value) { m_contribution = value; }
    void setExpandAttribute(const int32_t* values, uint8_t count);
    void getExpandAttribute(int32_t* values, uint8_t& count) const;
    void setPropsIDs(const int32_t* ids, const int32_t* counts, uint8_t count);
    void getPropsIDs(int32_t* ids, int32_t* counts, uint8_t& count) const;
    void setTimePropsID(const int32_t* ids, const uint32_t* ends, uint8_t count);
    void getTimePropsID(int32_t* ids, uint32_t* ends, uint8_t& count) const;

    // How often players start a game with others and alone, and click on it; kept over runs.
    void add_netCount();
    int32_t get_netCount() const;
    void add_singleCount();
    int32_t get_singleCount() const;
    void add_netClick();
    int32_t get_netClick() const;
    void add_singleClick();
    int32_t get_singleClick() const;

    // "A.12345678" is a mobile number whose first three digits are hidden: brings them back.
    static void GetRealNickName(std::string& name);

    // To the log, without anything that tells who he is.
    void printUserData() const;
    void printPropsData() const;

private:
    NullableText m_userId;
    NullableText m_platformId;
    NullableText m_platformNumber;
    uint32_t m_areaId = 0;
    uint32_t m_numberId = 0;
    int32_t m_areaTypeId = 0;
    bool m_isAnonymous = false;
    NullableText m_identity;
    NullableText m_nickname;
    int32_t m_sex = 0;
    int32_t m_head = 0;
    int32_t m_right = 0;
    int32_t m_vipId = 0;
    int32_t m_limited = 0;
    int32_t m_protected = 0;
    int32_t m_usedTime = 0;
    int32_t m_usedDays = 0;
    int32_t m_level = 0;

    std::array<uint8_t, 16> m_roomSession{};
    std::array<uint8_t, 32> m_gameSession{};
    std::array<uint8_t, 16> m_tempSession{};

    int32_t m_money = 0;
    int32_t m_charm = 0;
    int32_t m_contribution = 0;
    std::vector<int32_t> m_attributes;
    std::vector<std::pair<int32_t, int32_t>> m_props;       // id, count
    std::vector<std::pair<int32_t, uint32_t>> m_timedProps; // id, end
};
