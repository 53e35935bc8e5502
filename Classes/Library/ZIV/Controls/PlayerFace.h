#pragma once

#include "BMText.h"
#include "Part.h"
#include "StyleCtrl.h"
#include "TickTimer.h"

#include <string>

// The avatar of a player at the table. A tap shows a card with what is known of him, and the info
// panel of the layout if there is one; both go after a while, or with a touch elsewhere. All parts
// belong to the layout; any may be missing.
class uiPlayerFace : public GUI
{
public:
    // Null keeps the present part. All parts but the face are hidden until a tap.
    void SetLPDefFace(GUI* face);
    void SetLPInfo(uiStyleCtrl* card) { setPart(m_card, card); }
    void SetLPTextName(uiBMText* text) { setPart(m_name, text); }
    void SetLPTextID(uiBMText* text) { setPart(m_id, text); }
    void SetLPTextScore(uiBMText* text) { setPart(m_score, text); }
    void SetLPTextRank(uiBMText* text) { setPart(m_rank, text); }
    void SetLPTextBlog(uiBMText* text) { setPart(m_blog, text); }
    void SetLPTextWinlost(uiBMText* text) { setPart(m_winlost, text); }
    void SetLPTextEscape(uiBMText* text) { setPart(m_escape, text); }

    // These texts stand on the card.
    void SetNameText(const char* text) { setText(m_name, text); }
    void SetIDText(const char* text) { setText(m_id, text); }
    void SetScoreText(const char* text) { setText(m_score, text); }
    void SetRankText(const char* text) { setText(m_rank, text); }
    void SetBlogText(const char* text) { setText(m_blog, text); }
    void SetWinlostText(const char* text) { setText(m_winlost, text); }
    void SetEscapeText(const char* text) { setText(m_escape, text); }
    // These texts stand on the info panel. They are cut after 31 bytes.
    void SetPlayerInfo(LONG frame, const char* name, const char* id, const char* score, LONG wins,
                       LONG losses, LONG draws, LONG escapes);

    void SetSex(int8_t sex); // 0, or any other
    // A picture that the app stored, over the face and as large. FALSE when there is none.
    BOOL SetFace(const char* file);
    void ShowFace(BOOL show);

    void SetElapseTime(UINT ms) { m_elapse = ms; } // until card and panel go
    void RenderInfo(BOOL show);
    bool CloseInfo(); // before its time; true when it was open

    BOOL OnCreate(LONG parentW, LONG parentH) override;
    BOOL OnUpdate(FLOAT dt) override;
    void OnCursorDown(UINT button, LONG x, LONG y) override;
    void OnMouseLButton(LONG x, LONG y, UINT state) override;

protected:
    struct PlayerInfo
    {
        LONG frame = 0; // of the panel's face
        std::string name;
        std::string id;
        std::string score;
        LONG wins = 0;
        LONG losses = 0;
        LONG draws = 0;
        LONG escapes = 0;
    };
    const PlayerInfo& GetPlayerInfo() const { return m_info; }
    // The layout's info panel, filled with it. Null when there is none.
    virtual GUI* FillInfoPanel() { return nullptr; }

private:
    template <class Control> static void setPart(Part<Control>& part, Control* control)
    {
        if (!control)
            return;
        part = control;
        control->SetRender(FALSE);
    }
    static void setText(const Part<uiBMText>& part, const char* text)
    {
        if (part)
            part->SetText(text, 0);
    }

    Part<GUI> m_face;
    Part<GUI> m_picture;
    Part<uiStyleCtrl> m_card;
    Part<uiBMText> m_name;
    Part<uiBMText> m_id;
    Part<uiBMText> m_score;
    Part<uiBMText> m_rank;
    Part<uiBMText> m_blog;
    Part<uiBMText> m_winlost;
    Part<uiBMText> m_escape;
    Part<GUI> m_panel;
    PlayerInfo m_info;
    CTickTimer m_timer;
    UINT m_elapse = 0;
    bool m_infoShown = false;
};
