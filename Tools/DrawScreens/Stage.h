#pragma once

#include "CfgUI.h"

#include "TileRecords.h"

#include <memory>
#include <string>
#include <vector>

// One layout in a window off screen. Its controls are filled as the game fills them; what the
// layout lacks is skipped.
class Stage
{
public:
    Stage(int width, int height, const std::vector<std::string>& resources,
          const std::string& layout);
    ~Stage();

    void show(const std::string& keys, bool show = true); // separated by blanks
    void text(const std::string& key, const std::string& text);
    void textColour(const std::string& key, DWORD colour);
    void number(const std::string& key, int value);
    void frame(const std::string& key, int frame); // and shows the control
    void enable(const std::string& key);
    void check(const std::string& key);
    void sex(int seat, bool male);
    // A bar that runs to 100, with the part of the fill picture that it uncovers.
    void scroll(const std::string& bar, const std::string& crop, const std::string& fill,
                int position);
    void cut(const std::string& crop, const std::string& fill, int percent);
    void clock(int seat, int seconds);
    void say(int seat, const std::string& text);
    void say(int seat, int emotion);
    void lines(const std::string& key, const std::vector<std::string>& lines); // of a chat panel
    void news(const std::string& head, const std::string& text, const std::string& end);
    struct Room
    {
        const char* name;
        const char* terms;
        int players;
    };
    void rooms(const std::vector<Room>& rooms); // of the first page
    // Names with their times.
    void activities(const std::vector<std::pair<const char*, const char*>>& activities);
    void goods(const std::vector<std::pair<const char*, const char*>>& goods); // with prices
    void sounds(const std::vector<const char*>& phrases); // the third is chosen
    void tables(int count);                               // of a room, some with players
    void type(const std::string& edit, const std::string& text);
    void helpTexts(); // of SceneData.xml
    void scrollToEnd(const std::string& panel);
    // Lines up those of the panel's buttons that are shown.
    void lineUp(const std::string& panel);

    // Tiles as in TileText.h; "x" is one face down, "*" the joker.
    struct Meld
    {
        std::string tiles;
        std::string taken;
        int from = -1;
        int flag = 2;
    };
    void seat(int seat, const std::vector<Meld>& melds, const std::string& hand,
              const std::string& drawn = "");
    void tiles(const std::string& key, const std::string& tiles); // discards, set aside, wall
    void played(int seat, const std::string& tile);
    void choices(const std::vector<Meld>& melds);

    void run(int frames);
    bool save(const std::string& file);

private:
    template <class Control> Control* find(const std::string& key)
    {
        return dynamic_cast<Control*>(m_layout->FindGui(key));
    }
    void arrange(const std::string& key);
    void fitBubble(int seat, const std::string& content);

    std::unique_ptr<CCfgUI> m_layout;
};
