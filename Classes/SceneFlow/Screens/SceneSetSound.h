/*
 * Declares the screen that picks a notice sound from the chat phrases; the box's answer reaches it
 * through MsgBoxListern.
 */
#pragma once

#include "SceneCommon.h"
#include "uiRoot.h"

#include "TalkList.h"

class uiSetSoundPanel;

// One of the chat's phrases becomes the phone's sound for notices.
class uiSetSound : public uiRoot, public MsgBoxListern
{
public:
    uiSetSound() : uiRoot(SCENE_SOUND, "KW_SETSOUND") {}

    BOOL OnCreate(LONG width, LONG height) override;
    void goBack() { ISceneFlow::goScene(SCENE_SOUND, SCENE_SETTINGS, 0); }

    void OnMessageBoxNotify(int boxId, int button) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    void choose(int talk);
    void ask();
    const std::string& voice(const Talk& talk) const;

    std::vector<Talk> m_talks;
    uiSetSoundPanel* m_panel = nullptr;
    // Index into m_talks, or -1 until a row is tapped in this visit; a phrase stored earlier
    // doesn't count.
    int m_chosen = -1;
    // True from the question until its answer.
    bool m_asks = false;
    bool m_isMan = false;
};

class SceneSetSound : public SceneOf<uiSetSound, SCENE_SOUND>
{
protected:
    void OnBackKey() override { root()->goBack(); }
};
