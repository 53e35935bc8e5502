/*
 * Keeps names for tile sounds, action sounds and action animations, and draws one of those that
 * fit at random. The public methods pass key and sex on to the NamesBySex of their group, where
 * append creates a list at its first name and draw picks from it.
 */
#include "CCLML.h"

#include <cstdlib>

void CCLML::NamesBySex::append(uint8_t key, bool isMale, const std::string& name)
{
    (isMale ? male : female)[key].push_back(name);
}

bool CCLML::NamesBySex::draw(uint8_t key, bool isMale, std::string& name) const
{
    const Names& names = isMale ? male : female;
    const auto found = names.find(key);
    name.clear();
    if (found == names.end())
        return false;
    // A list exists only once append has put a name into it, so the divisor is never 0. A name
    // that was appended twice is drawn twice as often.
    name = found->second[lrand48() % found->second.size()];
    return true;
}

void CCLML::AppendMahSound(uint8_t mah, bool male, const std::string& name)
{
    m_mahSounds.append(mah, male, name);
}

bool CCLML::GetMahSound(uint8_t mah, bool male, std::string& name) const
{
    return m_mahSounds.draw(mah, male, name);
}

void CCLML::AppendActSound(uint8_t action, bool male, const std::string& name)
{
    m_actSounds.append(action, male, name);
}

bool CCLML::GetActSound(uint8_t action, bool male, std::string& name) const
{
    return m_actSounds.draw(action, male, name);
}

void CCLML::AppendActAni(uint8_t action, bool male, const std::string& name)
{
    m_actAnis.append(action, male, name);
}

bool CCLML::GetActAni(uint8_t action, bool male, std::string& name) const
{
    return m_actAnis.draw(action, male, name);
}
