#pragma once

#include "ILobby.h"
#include "SceneCommon.h"
#include "uiRoot.h"

// The rules in the game's own panel and on web pages, and a form for suggestions. On a TV the texts
// are pages to turn.
class uiHelp : public uiRoot, public IHelp
{
public:
    uiHelp() : uiRoot(SCENE_HELP) {}
    ~uiHelp() override;

    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;
    void goBack();

    int OnRespSuggestion(bool ok) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    void fillTexts();
    void measurePage();
    void showPage(const char* file, const std::string& name = "");
    void showSuggestionPage();
    void submitSuggestion();
    int suggestionKind();
    void showSending(bool sends);
    void turnPage(int step);
    void openPage(int page);
    void showTopic(int page, const char* file);

    GUI* m_texts = nullptr;
    POINT m_textsAt; // where they last rested
    bool m_textsMove = false;
    SIZE m_page{400, 300}; // of a web page
    POINT m_pageAt;
    int m_tvPages = 0;
    int m_tvPage = 0;
};

class SceneHelp : public SceneOf<uiHelp, SCENE_HELP>
{
protected:
    void OnBackKey() override { root()->goBack(); }
};
