#pragma once

#include "MahLogicEx.h"

#include <memory>

// Holds the client's table logic for whoever hosts a table.
class CCMahLogicSwitch
{
public:
    virtual ~CCMahLogicSwitch();
    virtual int16_t GetMaxPlayerCount() = 0;
    virtual GCFW::uiFrameworkInterface* GetFrameworkInterface() = 0;

    bool CreateGameLogic(); // true also when there is one
    bool ReleaseGameLogic();
    // Null without a logic.
    CCMahLogicEx* GetLpLogic() const { return static_cast<CCMahLogicEx*>(m_logic.get()); }

private:
    std::unique_ptr<CCMahLogic, void (*)(CCMahLogic*)> m_logic{nullptr,
                                                               &CCMahLogic::release_mah_logic};
};
