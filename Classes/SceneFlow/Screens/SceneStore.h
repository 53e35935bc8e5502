#pragma once

#include "ILobby.h"
#include "SceneCommon.h"
#include "uiRoot.h"

class uiStorePanel;

// The goods, and how a purchase goes on.
//
// A purchase goes this way: PayProduct has the web service number the order, and the phone's shop
// takes the payment (StoreOrders). From then on the lobby sees to the points, also when this screen
// has gone. OnReqServerTransaction hears that they have come.
class uiStore : public uiRoot, public IStore
{
public:
    uiStore() : uiRoot(SCENE_STORE) {}

    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;
    void goBack();
    using uiRoot::ShowUser; // the profile may have changed it

    // IStore
    int OnRespProducts(int count) override;
    int OnReqTransaction(int state) override;
    int OnReqServerTransaction(bool ok, int value, int type) override;
    int OnReqTempSession(bool ok) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    void ShowPayBack(bool show, const std::string& text);
    void showFetching();
    void showProduct(int index);
    void widenPanel();
    bool areLastGoodsInSight() const;
    bool showPicture(int index);
    bool CreateProductPic(const std::string& productId, GUI* host);
    void showNewPictures(FLOAT dt);
    void focusFirstInSight();
    void focus(int index);

    uiStorePanel* m_panel = nullptr;
    GUI* m_window = nullptr; // in which the panel scrolls
    int m_focused = -1;
    std::vector<int> m_withoutPicture; // goods whose pictures haven't come yet
    FLOAT m_sincePictures = 0;         // seconds
    bool m_isFetching = true;
    bool m_hasAsked = false;
    UINT m_askedAt = 0; // milliseconds
    LobbyPlace<IStore, &ILobby::SetStore, &ILobby::GetStore> m_place;
};

class SceneStore : public SceneOf<uiStore, SCENE_STORE>
{
public:
    void onEnter() override
    {
        SceneOf::onEnter();
        root()->ShowUser();
    }

protected:
    void OnBackKey() override { root()->goBack(); }
};
