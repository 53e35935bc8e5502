#include "Dialogs.h"

#include "BaseScene.h"
#include "Button.h"
#include "LayoutState.h"
#include "ResMgr.h"
#include "StyleCtrl.h"
#include "TextCtrl.h"

#include "Action.h"
#include "Director.h"
#include "Sprite.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>
#include <utility>

using engine::Director;
using engine::Input;
using engine::Node;
using engine::Ref;

namespace {

// Lengths are those of a window of this size, for which the pictures are drawn. A box is laid out
// in them and then scaled as a whole.
constexpr engine::Size kDesign{1920, 1080};
constexpr LONG kPanelWidth = 1312;
constexpr LONG kMargin = 80;
constexpr LONG kGap = 48;
constexpr SIZE kButton{336, 124};
constexpr LONG kButtonMargin = 24;
constexpr float kButtonEnd = 44;  // as far as its picture is round
constexpr LONG kCaptionRise = 10; // a button's face lies above its edge
constexpr LONG kRingWidth = 12;
constexpr SIZE kShadow{48, 56}; // around a panel: both sides together, top and bottom together
constexpr LONG kShadowFall = 8;
constexpr LONG kTitleSize = 60;
constexpr LONG kTextSize = 52;
constexpr float kSmallestText = 12; // in any window
constexpr float kMostOfTheWindow = 0.94f;

constexpr DWORD kGold = 0xf3c765;
constexpr DWORD kIvory = 0xfffaeb;
constexpr DWORD kDarkOnGold = 0x3b2408;
constexpr const char* kTitleFont = "Serif Bold";
constexpr const char* kTextFont = "";
constexpr const char* kCaptionFont = "Bold";

float scale()
{
    const engine::Size window = Director::instance().windowSize();
    const float fit = std::min(window.width / kDesign.width, window.height / kDesign.height);
    return std::clamp(fit, 0.2f, 1.5f);
}

// The newest of its class on the overlay; null without one.
template <class Kind> Kind* newest()
{
    Kind* found = nullptr;
    if (const Node* overlay = Director::instance().overlay())
        for (Node* child : overlay->children())
            if (auto* node = dynamic_cast<Kind*>(child))
                found = node;
    return found;
}

// ---- Parts of a box. A box without its pictures can still be read and answered.

uiStyleCtrl* skin(const char* key, SIZE size)
{
    auto* control = new uiStyleCtrl;
    if (!control->FromAnimate("", key, 0, 0, nullptr, nullptr))
        control->Create("", 0, 0, nullptr, nullptr);
    control->SetCapture(FALSE);
    control->SetSize(size.cx, size.cy);
    return control;
}

uiTextCtrl* words(const std::string& text, LONG width, const char* font, LONG size, DWORD colour)
{
    auto* control = new uiTextCtrl;
    control->Create("", width, 0, nullptr, nullptr);
    control->SetCapture(FALSE);
    control->SetLineLimit(static_cast<UINT>(text.size()));
    control->SetFontName(font);
    control->SetFontSize(static_cast<UINT>(size));
    control->SetTextColor(colour);
    control->SetText(text.c_str(), 0);
    return control;
}

LONG smallestText()
{
    return static_cast<LONG>(std::ceil(kSmallestText / scale()));
}

LONG largestText()
{
    return std::max(kTextSize, smallestText());
}

// A line that is a little too long is set smaller, so that no last word stands alone below it.
LONG sizeForOneLine(const std::string& text, LONG room, const char* font)
{
    constexpr float kSlightly = 0.85f;
    const LONG size = largestText();
    const float fit =
        static_cast<float>(room) / engine::Text::measure(text, font, static_cast<int>(size)).width;
    return fit < 1 && fit > kSlightly ? std::max(static_cast<LONG>(size * fit), smallestText())
                                      : size;
}

// As large as this room allows. What no size brings in is cut at the end.
uiTextCtrl* fittingWords(const std::string& text, SIZE room, const char* font, DWORD colour)
{
    LONG size = sizeForOneLine(text, room.cx, font);
    uiTextCtrl* control = words(text, room.cx, font, size, colour);
    while (control->GetGuiH() > room.cy && size > smallestText()) {
        size = std::max(size - 2, smallestText());
        control->SetFontSize(static_cast<UINT>(size));
        control->SetText(text.c_str(), 0);
    }
    if (control->GetGuiH() > room.cy) {
        control->SetDimensions(room);
        control->SetText(text.c_str(), 0);
    }
    return control;
}

class AnswerButton : public uiButton
{
public:
    AnswerButton(const std::string& caption, LONG width, bool isGolden, std::function<void()> press)
        : m_press(std::move(press))
    {
        if (!FromAnimate("", isGolden ? "Ui.Gold320" : "Ui.Quiet320", nullptr))
            Create("", 0, 0, nullptr, nullptr);
        SetSize(width, kButton.cy);
        const SIZE room{width - 2 * kButtonMargin, kButton.cy - 2 * kCaptionRise};
        uiTextCtrl* text =
            fittingWords(caption, room, kCaptionFont, isGolden ? kDarkOnGold : kIvory);
        AppendChild(text, kButtonMargin, (kButton.cy - text->GetGuiH()) / 2 - kCaptionRise);
    }

    void OnButtonClick() override { m_press(); }

    // The picture stretches between its round ends.
    BOOL OnRender(LONG, LONG, LONG, LONG) override
    {
        CBaseSprite& sprite = *GetSprite();
        const engine::Rect picture = sprite.textureRect();
        const engine::Size size = sprite.contentSize();
        const auto drawPiece = [&](float from, float to, float left, float right) {
            sprite.setTextureRect({picture.x + from, picture.y, to - from, picture.height});
            engine::gl::pushTransform({(right - left) / (to - from), 0, 0, 1, left, 0});
            sprite.draw();
            engine::gl::popTransform();
        };
        const float rightEnd = picture.width - kButtonEnd;
        drawPiece(0, kButtonEnd, 0, kButtonEnd);
        drawPiece(kButtonEnd, rightEnd, kButtonEnd, size.width - kButtonEnd);
        drawPiece(rightEnd, picture.width, size.width - kButtonEnd, size.width);
        sprite.setTextureRect(picture);
        sprite.setContentSize(size);
        return TRUE;
    }

private:
    std::function<void()> m_press;
};

// ---- A box

class Box : public CBaseScene
{
public:
    Box(const std::string& title, const std::string& message,
        const std::vector<std::string>& captions, std::function<void(int)> answer);

    void onEnter() override;
    void onExit() override;
    void onKeyDown(int key, int modifier) override;

private:
    // Controls that stand side by side, all equally large.
    using Row = std::vector<GUI*>;

    std::vector<Row> makeButtons(const std::vector<std::string>& captions, LONG room);
    void show(const std::vector<Row>& rows, LONG width, LONG height);
    void choose(size_t button);
    void answer(size_t button);

    std::function<void(int)> m_answer;
    GUI* m_panel = nullptr;
    std::vector<GUI*> m_buttons; // from the left, or from above
    std::vector<int> m_numbers;  // their answers
    size_t m_chosen = 0;         // the button that Enter presses
    size_t m_refusal = 0;        // and the one that Back presses
    GUI* m_ring = nullptr;       // around it, on a TV or once keys are used
};

Box::Box(const std::string& title, const std::string& message,
         const std::vector<std::string>& captions, std::function<void(int)> answer)
    : m_answer(std::move(answer))
{
    init();
    // It hears touches and keys as the layer in front, and none that belong to the game.
    setTouchEnabled(false);
    setKeypadEnabled(false);

    const float most = kMostOfTheWindow / scale();
    const LONG width = std::min(kPanelWidth, static_cast<LONG>(contentSize().width * most));
    const LONG room = width - 2 * kMargin;
    std::vector<Row> rows = makeButtons(captions, room);
    if (!title.empty())
        rows.insert(rows.begin(), Row{words(title, room, kTitleFont, kTitleSize, kGold)});

    // The message gets what the others leave.
    LONG height = 2 * kMargin;
    for (const Row& row : rows)
        height += row[0]->GetGuiH() + kGap;
    const LONG rest = std::max(static_cast<LONG>(contentSize().height * most) - height, kTextSize);
    uiTextCtrl* text = fittingWords(message, {room, rest}, kTextFont, kIvory);
    rows.insert(rows.begin() + !title.empty(), Row{text});
    show(rows, width, height + text->GetGuiH());
    if (layout::tvMode)
        choose(m_chosen);
}

// All of one size. In one row when there is room, else below each other. Questions end with a
// refusal, or begin with one.
std::vector<Box::Row> Box::makeButtons(const std::vector<std::string>& captions, LONG room)
{
    LONG width = kButton.cx;
    for (const std::string& caption : captions) {
        const engine::Size text = engine::Text::measure(caption, kCaptionFont, largestText());
        width = std::max(width, static_cast<LONG>(text.width) + 4 * kButtonMargin);
    }
    width = std::min(width, room);

    const auto count = static_cast<LONG>(captions.size());
    const bool fitSideBySide = count * (width + kGap) - kGap <= room;
    m_numbers.resize(captions.size());
    std::iota(m_numbers.begin(), m_numbers.end(), 0);
    if (captions.front() == "取消")
        std::ranges::rotate(m_numbers, m_numbers.begin() + 1);
    // The golden button is the right one, as on all panels.
    if (fitSideBySide)
        std::ranges::reverse(m_numbers);
    const size_t golden = fitSideBySide ? captions.size() - 1 : 0;
    m_chosen = golden;
    m_refusal = captions.size() - 1 - golden;
    std::vector<Row> rows;
    for (size_t i = 0; i < captions.size(); ++i) {
        m_buttons.push_back(
            new AnswerButton(captions[m_numbers[i]], width, i == golden, [this, i] { answer(i); }));
        if (rows.empty() || !fitSideBySide)
            rows.emplace_back();
        rows.back().push_back(m_buttons.back());
    }
    return rows;
}

// Width and height without the shadow.
void Box::show(const std::vector<Row>& rows, LONG width, LONG height)
{
    GUI* root = GetRootGui();
    root->AppendChild(skin("Ui.Veil", root->GetSize()), 0, 0);
    m_panel = skin("Ui.Panel", {width + kShadow.cx, height + kShadow.cy});
    m_panel->SetCapture(TRUE);
    m_panel->SetScale(scale());
    root->AppendChild(m_panel, (root->GetGuiW() - m_panel->GetGuiW()) / 2,
                      (root->GetGuiH() - m_panel->GetGuiH()) / 2 +
                          static_cast<LONG>(kShadowFall * scale()));

    LONG top = kShadow.cy / 2 - kShadowFall + kMargin;
    for (const Row& row : rows) {
        const LONG step = row[0]->GetGuiW() + kGap;
        LONG left = (m_panel->GetGuiW() - step * static_cast<LONG>(row.size()) + kGap) / 2;
        for (GUI* control : row) {
            m_panel->AppendChild(control, left, top);
            left += step;
        }
        top += row[0]->GetGuiH() + kGap;
    }
}

void Box::onEnter()
{
    CBaseScene::onEnter();
    Input::setFront(this);
}

void Box::onExit()
{
    CBaseScene::onExit();
    auto* below = newest<Box>();
    if (below)
        Rest();
    Input::setFront(below);
}

// Like a touch, a key answers nothing that the player can't have read yet.
void Box::onKeyDown(int key, int /*modifier*/)
{
    const bool isAnswer =
        key == engine::KeyCentre || key == engine::KeyEnter || key == engine::KeyBack;
    if (isAnswer) {
        if (IsResting())
            return;
        Rest(); // a double OK presses nothing behind the box
    }
    switch (key) {
    case engine::KeyLeft:
    case engine::KeyUp:
        return choose(m_chosen - 1);
    case engine::KeyRight:
    case engine::KeyDown:
        return choose(m_chosen + 1);
    case engine::KeyCentre:
    case engine::KeyEnter:
        return answer(m_chosen);
    case engine::KeyBack:
        return answer(m_refusal);
    }
}

// Beyond the first and the last button there is none: the choice stays.
void Box::choose(size_t button)
{
    if (button < m_buttons.size())
        m_chosen = button;
    if (!m_ring) {
        const SIZE size = m_buttons[0]->GetSize();
        m_ring = skin("TV.TVFocus", {size.cx + 2 * kRingWidth, size.cy + 2 * kRingWidth});
        m_panel->AppendChild(m_ring, 0, 0);
    }
    m_ring->SetCenter(m_buttons[m_chosen], 0, 0);
}

// The last thing that a box does: the answer may open the next one.
void Box::answer(size_t button)
{
    const Ref<Box> hold(this);
    removeFromParent();
    m_answer(m_numbers[button]);
}

// ---- Waiting

class LoadingSign : public Node
{
public:
    LoadingSign()
    {
        engine::Texture* spark = engine::TextureCache::load("Particles/Spark.png");
        for (int i = 0; spark && i < kSparks; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kSparks;
            const auto sprite = Ref<engine::Sprite>::adopt(new engine::Sprite);
            sprite->initWithTexture(spark, {0, 0, spark->size().width, spark->size().height});
            sprite->setColour(CBaseSprite::toColour(kGold));
            sprite->setScale(72 * scale() / spark->size().width);
            sprite->setPosition(engine::Point{std::sin(angle), std::cos(angle)} * (52 * scale()));
            sprite->setOpacity(static_cast<uint8_t>(255 * (i + 1) / kSparks));
            addChild(sprite.get());
        }
    }

    void onEnter() override
    {
        Node::onEnter();
        scheduleUpdate();
    }

    // One round a second, from spark to spark.
    void update(float dt) override
    {
        m_rounds = std::fmod(m_rounds + dt, 1.0f);
        setRotation(std::floor(m_rounds * kSparks) * 360 / kSparks);
    }

private:
    static constexpr int kSparks = 12;
    float m_rounds = 0;
};

} // namespace

void Dialogs::ask(const std::string& title, const std::string& message,
                  const std::vector<std::string>& buttons, std::function<void(int)> answer)
{
    constexpr int kAboveTheSign = 1;
    Node* overlay = Director::instance().overlay();
    if (!overlay)
        return;
    // Every screen brings these pictures, but the first question may come before the first screen.
    if (!CResMgr::instance().getAniPath("Ui.Panel"))
        GUI::LoadRes("Loading.xml");
    const auto captions = buttons.empty() ? std::vector<std::string>{"确定"} : buttons;
    const auto box = Ref<Box>::adopt(new Box(title, message, captions, std::move(answer)));
    overlay->addChild(box.get(), kAboveTheSign);
}

void Dialogs::showLoading(engine::Point centre)
{
    Node* overlay = Director::instance().overlay();
    if (overlay && !newest<LoadingSign>())
        overlay->addChild(Ref<LoadingSign>::adopt(new LoadingSign).get());
    if (auto* sign = newest<LoadingSign>())
        sign->setPosition(Director::instance().viewToScene(centre));
}

void Dialogs::hideLoading()
{
    if (auto* sign = newest<LoadingSign>())
        sign->removeFromParent();
}

// The screen hops on its place.
void Dialogs::shake(float seconds)
{
    constexpr float kHopsPerSecond = 16;
    if (engine::Scene* scene = Director::instance().runningScene())
        scene->runAction(engine::jumpTo(seconds, {}, std::round(14 * scale()),
                                        static_cast<int>(seconds * kHopsPerSecond) + 1));
}
