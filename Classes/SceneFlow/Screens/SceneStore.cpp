/*
 * Shows the goods for sale and follows a purchase through the lobby's callbacks. OnUpdate asks for
 * the product list until OnRespProducts brings one, which rebuilds the panel; from then on each
 * frame describes the first goods in sight and looks for pictures that arrived late. A click
 * orders through the lobby, and the OnReq callbacks change the notice KW_GUI_PAY_BACK. That notice
 * doubles as the lock: while it is shown, clicks on goods are ignored.
 */
#include "SceneStore.h"

#include "DataAcq.h"
#include "DataCollect.h"
#include "DialogHost.h"
#include "HttpInvoke.h"
#include "IStoreInvoke.h"
#include "SceneFlow.h"
#include "ScrollArrows.h"
#include "StorePanel.h"
#include "TickCount.h"

BOOL uiStore::OnCreate(LONG width, LONG height)
{
    m_place.take(this);
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    m_panel = find<uiStorePanel>("KW_STORE_PANEL");
    m_window = GetCfgGui("KW_CROP_STORE");
    SetText("KW_TEXT_SCORE", "正在获取...");
    ShowUser();
    showFetching();
    CDataCollect::sharedData()->pushTimePoint1("进商");
    CDataCollect::sharedData()->pushSceneFlow("商城");
    CDataCollect::sharedData()->pushTimes("进入商城");
    return TRUE;
}

void uiStore::goBack()
{
    ISceneFlow::goScene(SCENE_STORE, CSceneFlow::instance().cameFrom(SCENE_STORE), 0);
}

void uiStore::ShowPayBack(bool show, const std::string& text)
{
    SetRender("KW_GUI_PAY_BACK", show);
    // The order matters: the notice is raised first and the back button after it, so the button
    // ends up above. When hiding, both lookups are skipped.
    for (const char* top : {"KW_GUI_PAY_BACK", "KW_BTN_BACK"}) // the way back stays free
        if (GUI* control = show ? GetCfgGui(top) : nullptr)
            control->BringToTop();
    SetText("KW_TEXT_PAY_HINT", text);
}

// The news of an earlier purchase may come before the goods.
void uiStore::showFetching()
{
    ShowPayBack(m_isFetching, m_isFetching ? "正在获取道具..." : "");
}

// ---- Goods

BOOL uiStore::OnUpdate(FLOAT dt)
{
    constexpr UINT kAgainMs = 30'000;
    // Each refusal says why in a box: the next question waits until he has read that.
    if (!DialogHost::openBoxes().empty())
        m_askedAt = GetTickCount();
    // The first question goes out at once, later ones 30 seconds after the last question or the
    // last frame with an open box. The unsigned difference stays right when the tick count wraps
    // round.
    if (m_isFetching && (!m_hasAsked || GetTickCount() - m_askedAt >= kAgainMs)) {
        m_hasAsked = true;
        m_askedAt = GetTickCount();
        HttpInvoke::ObtainProductsList();
    }
    showNewPictures(dt);
    focusFirstInSight();
    if (m_panel) {
        showArrowsAcross(*this, *m_panel, "KW_BTN_STORE_LEFT", "KW_BTN_STORE_RIGHT");
        // Must follow showArrowsAcross. The widened panel can scroll on after the last goods are
        // fully visible, but there is nothing more to see on the right.
        if (areLastGoodsInSight())
            SetRender("KW_BTN_STORE_RIGHT", false);
        showArrowsDown(*this, *m_panel, "KW_BTN_STORE_TOP", "KW_BTN_STORE_BOTTOM");
    }
    return uiRoot::OnUpdate(dt);
}

int uiStore::OnRespProducts(int count)
{
    // m_isFetching stays true here, which is what makes OnUpdate ask again.
    if (count <= 0) { // asked again later
        ShowPayBack(true, "暂时获取不到商品，稍后会自动重试。");
        return 1;
    }
    m_isFetching = false;
    showFetching();
    if (!m_panel)
        return 1;
    m_focused = -1;
    if (GUI* frame = GetCfgGui("KW_GUI_STORE_FOCUS")) {
        // The frame hangs on one of the old buttons. It is parked on the screen before
        // ClearStoreUI, so that it doesn't go with them and can be used again.
        frame->RemoveSelf(FALSE); // from the goods that go now
        AppendChild(frame, 0, 0);
        frame->SetRender(FALSE);
    }
    m_panel->ClearStoreUI();
    m_panel->SetGoodsCount(count);
    m_withoutPicture.clear();
    for (int i = 0; i < count; ++i)
        showProduct(i);
    // Measures the buttons, so it has to wait until showProduct has arranged each of them.
    widenPanel();
    focus(0);
    SetTVKeyFocus("KW_STORE_PANEL");
    return 1;
}

// The goods at the left edge are the ones that are described. So the panel is made wide enough to
// scroll the last ones there. Few goods stand in the middle: then the window is as wide as they
// are.
void uiStore::widenPanel()
{
    const UINT count = m_panel->GetButtonCount();
    if (!m_window || !m_panel->IsHorScroll() || count == 0)
        return;
    const LONG first = m_panel->GetButton(0)->GetStartPosX();
    const GUI& last = *m_panel->GetButton(count - 1);
    // The room left over when the right margin equals the left one. With a window of 1000 and
    // three goods 200 wide at 20, 240 and 460, it is 1000 - 460 - 200 - 20 = 320: the window
    // shrinks to 680 and moves 160 to the right, which keeps its middle.
    const LONG free = m_window->GetGuiW() - last.GetStartPosX() - last.GetGuiW() - first;
    if (free > 0) {
        const POINT place = m_window->GetStartPos();
        m_window->SetSize(m_window->GetGuiW() - free, m_window->GetGuiH());
        m_window->SetStartPos(place.x + free / 2, place.y);
    }
    // Leaves a scrolling range equal to the distance between the first and the last goods. In the
    // example above the panel becomes 460 - 20 + 680 = 1120 wide, and 1120 - 680 = 440 brings the
    // goods at 460 to where the first stood.
    m_panel->SetSize(last.GetStartPosX() - first + m_window->GetGuiW(), m_panel->GetGuiH());
}

bool uiStore::areLastGoodsInSight() const
{
    const GUI* last = m_panel->GetButton(m_panel->GetButtonCount() - 1);
    if (!last || !m_window)
        return false;
    RECT window, place;
    m_window->GetWorldRectInScale(window);
    last->GetWorldRectInScale(place);
    return place.right <= window.right;
}

void uiStore::showProduct(int index)
{
    ProductInfoX product;
    if (!ILobby::CreateLobby()->GetProductInfo(index, product))
        return;
    // A panel that scrolls down has a price field of its own; in one that scrolls across, the info
    // line carries the price and the price field is emptied.
    const bool isList = !m_panel->IsHorScroll();
    const std::pair<uiBMText*, std::string> texts[] = {
        {m_panel->GetTextName(index), product.name},
        {m_panel->GetTextInfo(index), (isList ? "价格：" : "") + product.priceText},
        {m_panel->GetTextPrice(index), isList ? product.priceText : ""}};
    for (const auto& [control, text] : texts)
        if (control)
            control->SetText(text.c_str(), 0);
    if (!showPicture(index))
        m_withoutPicture.push_back(index);
    m_panel->ArrangeButton(index);
}

bool uiStore::showPicture(int index)
{
    ProductInfoX product;
    return ILobby::CreateLobby()->GetProductInfo(index, product) &&
           CreateProductPic(product.productId, m_panel->IsHorScroll()
                                                   ? m_panel->GetButton(index)
                                                   : m_panel->GetStoreGoodsBacks(index));
}

// The lobby fetches them into the writable folder while the goods are shown already.
void uiStore::showNewPictures(FLOAT dt)
{
    constexpr FLOAT kLookAgain = 0.5f;
    m_sincePictures += dt;
    if (m_sincePictures < kLookAgain)
        return;
    m_sincePictures = 0;
    // The test does the work: showPicture tries to attach the picture, and an index whose picture
    // is now in place leaves the list. The others are tried again half a second later.
    std::erase_if(m_withoutPicture, [this](int index) { return showPicture(index); });
}

// Returns false while the file can't be loaded, which keeps the goods on the waiting list. Until
// the picture is attached the unique_ptr frees it on such an exit; after AppendChild it is
// released to the host.
bool uiStore::CreateProductPic(const std::string& productId, GUI* host)
{
    auto picture = std::make_unique<GUI>();
    if (!host ||
        !picture->FromTextureEx("ProductPic", (productId + ".png").c_str(), nullptr, nullptr))
        return false;
    POINT offset;
    if (const GUI* model = GetCfgGui("KW_STORE_GOODS")) {
        picture->SetScaleX(model->GetScaleX());
        picture->SetScaleY(model->GetScaleY());
        offset = model->GetStartPos();
    }
    picture->SetCapture(FALSE);
    host->AppendChild(picture.get(), 0, 0);
    picture.release()->SetReference(host, HOR_CENTER_CENTER, VER_CENTER_CENTER, offset);
    return true;
}

// Describes the first of the goods that is in sight.
void uiStore::focusFirstInSight()
{
    if (!m_panel || !m_window)
        return;
    RECT window, place;
    m_window->GetWorldRectInScale(window);
    for (UINT i = 0; i < m_panel->GetButtonCount(); ++i) {
        m_panel->GetButton(i)->GetWorldRectInScale(place);
        // Goods cut off by the leading edge don't count. With the window's left at 100 and goods
        // at 60 and 280, the second is described. If none qualifies, the focus stays where it was.
        if (m_panel->IsHorScroll() ? place.left < window.left : place.top < window.top)
            continue;
        // Without this check the sound would play in every frame. OnRespProducts calls focus(0)
        // itself, so the first goods get the frame silently.
        if (static_cast<int>(i) != m_focused) {
            m_panel->GetButton(i)->PlayEffect("Store.Pop", FALSE);
            focus(static_cast<int>(i));
        }
        return;
    }
}

void uiStore::focus(int index)
{
    GUI* button = m_panel->GetButton(index);
    ProductInfoX product;
    if (!button || !ILobby::CreateLobby()->GetProductInfo(index, product))
        return;
    m_focused = index;
    SetText("KW_TEXT_STORE_DESCRIPTION", product.description);
    GUI* frame = GetCfgGui("KW_GUI_STORE_FOCUS");
    if (!frame)
        return;
    // One frame serves all goods, so it leaves its old parent before it joins the new button.
    frame->RemoveSelf(FALSE);
    button->AppendChild(frame, 0, 0);
    frame->SetReference(button, HOR_CENTER_CENTER, VER_CENTER_CENTER, {});
    frame->SetRender(TRUE);
}

// ---- A purchase

void uiStore::OnEventChildCommand(const std::string& key, UINT command, UINT /*wparam*/,
                                  UINT lparam)
{
    // Sixteen signed bits: 0xFFFF becomes -1, which the test below refuses as no goods.
    const auto product = static_cast<int16_t>(lparam);
    if (command != GCMD_BUTTON_CLICK)
        return;
    if (key == "KW_BTN_BACK") {
        goBack();
    } else if (key == "KW_STORE_PANEL" && product >= 0 && !isShown("KW_GUI_PAY_BACK")) {
        // One purchase at a time: a second order would make the first one worthless.
        ILobby::CreateLobby()->PayProduct(product);
        DataAcq::add_dataacq(12, 2);
        CDataCollect::sharedData()->pushTimePoint1("点道");
        CDataCollect::sharedData()->pushTimes("点商品");
    }
}

int uiStore::OnReqTransaction(int state)
{
    // The state is the index, so the rows must keep the order of the state values. The flag tells
    // whether the notice stays up; false takes it away and lets the player buy again.
    static constexpr std::pair<bool, const char*> kNotes[] = {
        {true, "支付中..."},       {true, "支付验证成功!正在添加分值..."},
        {false, "支付验证失败!"},  {true, "支付验证恢复!"},
        {true, "正在生成订单..."}, {false, "生成订单失败"}};
    if (state < 0 || state > IStoreListener::NO_ORDER)
        return 1;
    ShowPayBack(kNotes[state].first, kNotes[state].second);
    if (state == IStoreListener::NO_ORDER)
        MsgBoxInvoke::SysMessageBox("商城获取错误", "生成订单号失败！");
    return 1;
}

int uiStore::OnReqTempSession(bool ok)
{
    // No session means no payment, so the notice goes, unless the goods themselves are still being
    // fetched.
    if (!ok)
        showFetching();
    return 1;
}

int uiStore::OnReqServerTransaction(bool ok, int value, int type)
{
    showFetching();
    if (ok) {
        addPurchase(value, type);
        DataAcq::add_dataacq(12, 3);
    }
    return 1;
}
