#pragma once

#include "MahTypes.h"
#include "TableCommands.h"

#include <map>
#include <string>
#include <vector>

// What the table logic remembers beside the game itself: hints, what it waits for, and which sounds
// and animations belong to a tile or an action.
class CCLML
{
public:
    // Names by tile code or by action (ActPower). A key may have several; one is drawn each time.
    // False, and an empty name, when there is none.
    void ClearMahSound() { m_mahSounds = {}; }
    void AppendMahSound(uint8_t mah, bool male, const std::string& name);
    bool GetMahSound(uint8_t mah, bool male, std::string& name) const;
    void ClearActSound() { m_actSounds = {}; }
    void AppendActSound(uint8_t action, bool male, const std::string& name);
    bool GetActSound(uint8_t action, bool male, std::string& name) const;
    void ClearActAni() { m_actAnis = {}; }
    void AppendActAni(uint8_t action, bool male, const std::string& name);
    bool GetActAni(uint8_t action, bool male, std::string& name) const;

    MahList toSpecfMahs; // offered while tiles are arranged
    MahList specfMahs;   // chosen from them
    MahCode hintMah = 0; // all copies of this tile are marked
    std::vector<ALREADY4DATA> already4;
    std::string waitAniKey; // the table waits until this animation is over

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
