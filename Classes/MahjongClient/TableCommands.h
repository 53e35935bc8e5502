#pragma once

#include "GamePact.h"
#include "LayoutCommands.h"
#include "TileRecords.h"

#include <string>
#include <vector>

// The view of the own seat's tiles.
inline constexpr char kOwnMahs[] = "KW_PLAYER_MAH_1";

// A hint that all four copies of a tile are in sight, and where the last of them lies.
struct ALREADY4DATA
{
    int16_t local = 0;
    uint8_t view = 0; // 0 a meld, 1 the discards
    int16_t mahIndex = 0;
    int16_t combIndex = 0;
    uint8_t mah = 0;
};

// The numbered commands of the table window's layout (LayoutEvents.h) as operations: this is how
// the game's logic changes the screen. The first argument is the control's key. True: the layout
// took the command. Nothing is sent before the logic is ready.
class TableCommands : public LayoutCommands
{
public:
    virtual ~TableCommands() = default;

    virtual bool check() const = 0; // ready
    virtual GCFW::uiFrameworkInterface* getfw() const = 0;

    // ---- Any control
    GUI* GetCfgGui(const std::string& key); // also before the logic is ready
    // What is shown is placed anew: it may have got another size, or its neighbours have.
    void Show(const std::string& key, bool show = true);
    bool SetGUIFrame(const std::string& key, int32_t frame);
    bool SetChipAni(const std::string& key, const std::string& animation, int32_t repeat);
    bool SetSize(const std::string& key, int32_t width, int32_t height);
    bool GetSize(const std::string& key, int32_t& width, int32_t& height); // 1, 1 when it fails
    bool SetStartPos(const std::string& key, int32_t x, int32_t y);
    bool GetStartPos(const std::string& key, int32_t& x, int32_t& y); // 0, 0 when it fails
    bool Arrange(const std::string& key) { return ArrangeCfgGui(key); }
    bool ArrangeEx(const std::string& key) { return ArrangeCfgGuiEx(key); }

    // ---- Buttons, texts, numbers
    bool SetMovingText(const std::string& key, const std::string& text);
    bool PushMovingMsg(const std::string& text); // runs over the table
    bool SetNumberUI(const std::string& key, int32_t number, bool isSigned, uint8_t group);
    bool SetClock(const std::string& key, int16_t local, uint32_t mark, uint32_t seconds);
    bool KillClock(const std::string& key, uint32_t value);
    // The getters give 1 when there is no such bar.
    bool SetScrollBarRange(const std::string& key, int32_t range, int32_t page, int32_t line);
    int32_t GetScrollBarRange(const std::string& key);
    int32_t GetScrollBarPage(const std::string& key);
    int32_t GetScrollBarLine(const std::string& key);
    bool SetScrollBarPos(const std::string& key, int32_t position);
    int32_t GetScrollBarPos(const std::string& key);
    // A list of results
    bool SetEndPlaneItem(const std::string& key, const std::string& name,
                         const TTextListItem& item);
    bool SetEndPlaneItemRest(const std::string& key, int8_t value);

    // ---- Tiles. The modes are those of the views.
    bool SetPlayerMahs(const std::string& key, const std::vector<TCOMB_C>& combs,
                       const std::vector<TMAH_C>& hand, const std::vector<TMAH_C>& single,
                       uint8_t mode);
    bool RequestPlayerMahsData(const std::string& key,
                               ClientInterface::EVENT::BASIC::EventRequestPlayerMahsData& record);
    bool SetOutMahs(const std::string& key, const std::vector<TMAH_C>& mahs, uint8_t mode);
    bool SetHandMahs(const std::string& key, const std::vector<TMAH_C>& mahs);
    bool SetMahWalls(const std::string& key, const std::vector<TMAH_C>& mahs);
    bool SetShowingMah(const std::string& key, const TMAH_C& mah);
    bool FlyShowingMah(const std::string& key, const std::string& target, uint8_t mode);
    bool SetEnableOut(const std::string& key, bool enable);
    bool OutChosenMahs(); // plays the raised tile of the own hand
    bool SetClearCombList(const std::string& key);
    bool SetAddCombListItem(const std::string& key, const TCOMB_C& comb, uint32_t value);
    bool SetHintMahExist(const std::string& key, uint8_t mah, bool show, uint8_t view);
    bool SetHintMahAlready4(const std::string& key, const ALREADY4DATA& data, uint8_t view);

private:
    ClientInterface::EVENT::BASIC::EventScrollRange scrollRange(const std::string& key);
    int command(uint32_t id, void* record, uint32_t length) override;
};
