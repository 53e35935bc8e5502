#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// The names of the sounds and animations that belong to a tile code or an action (ActPower), for
// men and women. One key may have several; one is drawn each time. False, and an empty name, when
// there is none.
class CCLML
{
public:
    void ClearMahSound() { m_mahSounds = {}; }
    void AppendMahSound(uint8_t mah, bool male, const std::string& name);
    bool GetMahSound(uint8_t mah, bool male, std::string& name) const;
    void ClearActSound() { m_actSounds = {}; }
    void AppendActSound(uint8_t action, bool male, const std::string& name);
    bool GetActSound(uint8_t action, bool male, std::string& name) const;
    void ClearActAni() { m_actAnis = {}; }
    void AppendActAni(uint8_t action, bool male, const std::string& name);
    bool GetActAni(uint8_t action, bool male, std::string& name) const;

private:
    using Names = std::map<uint8_t, std::vector<std::string>>;
    struct NamesBySex
    {
        Names male;
        Names female;
        void append(uint8_t key, bool isMale, const std::string& name);
        bool draw(uint8_t key, bool isMale, std::string& name) const;
    };
    NamesBySex m_mahSounds;
    NamesBySex m_actSounds;
    NamesBySex m_actAnis;
};
