/*
 * Puts question boxes and a turning loading sign on the director's overlay, above whatever scene
 * runs, and can make that scene hop. A box builds itself completely in its constructor: it
 * measures its rows first and places them once the height of the panel is known. On entering it
 * becomes the front of Input; touches and keys both end in the same answer method, which takes the
 * box down before it calls back with the button's index. Neither the newest box nor the sign is
 * remembered in a variable: both are looked up among the overlay's children, so an open window is
 * needed for either.
 */
#include "Dialogs.h"

#include "Action.h"
#include "Director.h"
#include "Layer.h"
#include "Skin.h"
#include "Sprite.h"
#include "Text.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace {

using namespace engine;

// Lengths are those of a window of this size.
constexpr Size kDesign{960, 640};
constexpr float kPanelWidth = 600;
constexpr float kMargin = 40;
constexpr float kGap = 24;
constexpr Size kButton{168, 62};
constexpr float kButtonMargin = 24;
constexpr float kTitleSize = 30;
constexpr float kTextSize = 26;
constexpr float kSmallestText = 12; // in any window
// The share of the window that a panel may fill. At 960 x 640 the width stays 600, as 902 would be
// allowed; the height may reach 601.
constexpr float kMostOfTheWindow = 0.94f;

// Pictures are drawn for a window twice as large.
constexpr float kPictureScale = 0.5f;
constexpr float kButtonBorder = 44;
constexpr float kCaptionRise = 5; // a button's face lies above its edge
constexpr Size kShadow{24, 28};   // beside a panel and, a little more below than above it, over it
constexpr float kShadowFall = 4;

constexpr Colour kGold{0xf3, 0xc7, 0x65};
constexpr Colour kIvory{0xff, 0xfa, 0xeb};
constexpr Colour kDarkOnGold{0x3b, 0x24, 0x08};
constexpr const char* kTitleFont = "Serif Bold";
constexpr const char* kTextFont = "";
constexpr const char* kCaptionFont = "Bold";

// The smaller ratio wins, so that a design length fits both ways: 1920 x 1080 gives min(2, 1.6875)
// = 1.6875. Below 0.4 lengths stop shrinking with the window. It is worked out at each call, while
// a box keeps the lengths it was built with.
float scale()
{
    const Size window = Director::instance().windowSize();
    const float fit = std::min(window.width / kDesign.width, window.height / kDesign.height);
    return std::clamp(fit, 0.4f, 3.0f);
}

// Whole pixels: at a scale of 1.6875 a gap of 24 becomes 40.5 and then 41.
float scaled(float length)
{
    return std::round(length * scale());
}

// A height of 0 leaves the height to the text; callers read it from the sprite afterwards. The
// colour is set on the sprite, not given to the texture.
Ref<Sprite> words(const std::string& text, Size box, const char* font, float size, Colour colour)
{
    Texture* texture = Text::texture(text, box, TextAlign::Centre, font, size);
    auto sprite = Ref<Sprite>::adopt(new Sprite);
    sprite->initWithTexture(texture, {0, 0, texture->size().width, texture->size().height});
    sprite->setColour(colour);
    return sprite;
}

// As large as this room allows. What no size brings in is cut at the end.
Ref<Sprite> fittingWords(const std::string& text, Size room, const char* font, Colour colour)
{
    // Each try wraps the words at the full width and looks at the height that results. At scale 1
    // the sizes are 26, 24 and so on down to 12; at scale 0.4 the 26 would be 10, so 12 is the
    // only try.
    for (float size = std::max(scaled(kTextSize), kSmallestText); size >= kSmallestText;
         size -= 2) {
        Ref<Sprite> sprite = words(text, {room.width, 0}, font, size, colour);
        if (sprite->contentSize().height <= room.height)
            return sprite;
    }
    return words(text, room, font, kSmallestText, colour);
}

// ---- A box

class Button : public Skin
{
public:
    Button(const std::string& caption, Size size, bool isGolden)
        : Skin(isGolden ? "Ui.Gold320" : "Ui.Quiet320", kButtonBorder, size,
               scale() * kPictureScale)
    {
        // One margin is taken off here while makeButtons adds two around the measured caption, so
        // a caption that set the width has some slack.
        const auto words = fittingWords(caption, {size.width - scaled(kButtonMargin), size.height},
                                        kCaptionFont, isGolden ? kDarkOnGold : kIvory);
        words->setPosition(anchorInPixels() + Point{0, scaled(kCaptionRise)});
        addChild(words.get());
    }

    void push(bool pushed) { showState(pushed); }

    bool isUnder(const TouchSet& touches) const
    {
        // Only the first touch of the set counts, and the set must not be empty. Touches count y
        // from the top: in a window 640 high, 100 becomes 540 before it is compared.
        const Point finger = (*touches.begin())->location();
        return boundingBox().contains(Director::instance().viewToScene(finger));
    }
};

// The order of m_buttons is that of the captions, so one index serves as the button's place, the
// choice by keys and the number given to the callback. At least one caption is required, which
// Dialogs::ask sees to.
class Box : public Layer
{
public:
    Box(const std::string& title, const std::string& message,
        const std::vector<std::string>& captions, std::function<void(int)> answer);

    void onEnter() override;
    void onExit() override;
    void touchesBegan(const TouchSet& touches) override;
    void touchesMoved(const TouchSet& touches) override;
    void touchesEnded(const TouchSet& touches) override;
    void touchesCancelled(const TouchSet& touches) override;
    void onKeyDown(int key, int modifier) override;

private:
    // Children that stand side by side, all equally large.
    using Row = std::vector<Node*>;

    void dimWhatIsBehind();
    Row add(const Ref<Sprite>& text);
    std::vector<Row> makeButtons(const std::vector<std::string>& captions, float room);
    void place(const std::vector<Row>& rows);
    void choose(size_t button);
    void answer(size_t button);

    std::function<void(int)> m_answer;
    std::vector<Ref<Button>> m_buttons;
    // Null between touches; then moves and releases do nothing.
    Ref<Button> m_touched; // on which the touch began
    size_t m_chosen = 0;   // the button that Enter presses
    size_t m_refusal = 0;  // and the one that Back presses
    Ref<Skin> m_ring;      // around it, once keys are used
};

// The newest; null without one.
Box* frontBox()
{
    // The last match wins. This relies on children of equal order staying in the order they were
    // added, and ask gives each box the same order.
    Box* front = nullptr;
    if (const Node* overlay = Director::instance().overlay())
        for (Node* child : overlay->children())
            if (auto* box = dynamic_cast<Box*>(child))
                front = box;
    return front;
}

Box::Box(const std::string& title, const std::string& message,
         const std::vector<std::string>& captions, std::function<void(int)> answer)
    : m_answer(std::move(answer))
{
    initLayer();
    dimWhatIsBehind();
    const Size window = contentSize();
    const float width = std::min(scaled(kPanelWidth), std::floor(window.width * kMostOfTheWindow));
    // Added before the rows so that it lies beneath them, though its size is only known after the
    // message has been fitted.
    const auto panel = Ref<Skin>::adopt(new Skin("Ui.Panel", {}, scale() * kPictureScale));
    addChild(panel.get());

    // The message gets what the others leave.
    const float room = width - 2 * scaled(kMargin);
    std::vector<Row> rows = makeButtons(captions, room);
    if (!title.empty())
        rows.insert(rows.begin(),
                    add(words(title, {room, 0}, kTitleFont, scaled(kTitleSize), kGold)));
    // Both margins and each row except the message, with one gap per row. Those gaps are just the
    // ones needed once the message joins them. At scale 1 with a title 36 high and one row of
    // buttons: 80 + 60 + 86 = 226, which leaves 601 - 226 = 375 for the message.
    float height = 2 * scaled(kMargin);
    for (const Row& row : rows)
        height += row[0]->contentSize().height + scaled(kGap);
    const float rest = std::floor(window.height * kMostOfTheWindow) - height;
    // Many stacked buttons can push the rest below zero. The message still gets 12 pixels then,
    // and the panel outgrows its share of the window.
    const Ref<Sprite> text =
        fittingWords(message, {room, std::max(rest, kSmallestText)}, kTextFont, kIvory);
    // The bool counts as 0 or 1: behind the title when there is one, else on top.
    rows.insert(rows.begin() + !title.empty(), add(text));

    panel->setContentSize({width + scaled(kShadow.width),
                           height + text->contentSize().height + scaled(kShadow.height)});
    panel->setPosition(
        {std::floor(window.width / 2), std::floor(window.height / 2) - scaled(kShadowFall)});
    place(rows);
}

// A row holds plain pointers; they stay valid because the box keeps the nodes as its children.
Box::Row Box::add(const Ref<Sprite>& text)
{
    addChild(text.get());
    return {text.get()};
}

// One black pixel is enough: the part asked for is as large as the layer, and that gives the
// sprite its size. An opacity of 130 out of 255 lets about half of the scene through.
void Box::dimWhatIsBehind()
{
    const auto dot = Ref<Texture>::adopt(new Texture(1, 1, {0, 0, 0, 255}));
    const auto veil = Ref<Sprite>::adopt(new Sprite);
    veil->initWithTexture(dot.get(), {0, 0, contentSize().width, contentSize().height});
    veil->setAnchor({0, 0});
    veil->setOpacity(130);
    addChild(veil.get());
}

// All of one size. In one row when there is room, else below each other.
std::vector<Box::Row> Box::makeButtons(const std::vector<std::string>& captions, float room)
{
    Size size{scaled(kButton.width), scaled(kButton.height)};
    for (const std::string& caption : captions)
        size.width =
            std::max(size.width, Text::measure(caption, kCaptionFont, scaled(kTextSize)).width +
                                     2 * scaled(kButtonMargin));
    size.width = std::min(size.width, room);

    const auto count = static_cast<float>(captions.size());
    // The last button needs no gap behind it. At scale 1 the room is 520: two buttons take 2 * 192
    // - 24 = 360 and share a row, three would take 552 and are stacked.
    const bool fitSideBySide = count * (size.width + scaled(kGap)) - scaled(kGap) <= room;
    // Questions end with a refusal, or begin with one.
    const bool refusesFirst = captions.size() > 1 && captions.front() == "取消";
    // With 取消 in front, gold and Enter go to button 1 and Back to button 0. Otherwise gold and
    // Enter take the first button and Back the last, which are the same one when there is a single
    // button.
    const size_t golden = refusesFirst ? 1 : 0;
    m_chosen = golden;
    m_refusal = refusesFirst ? 0 : captions.size() - 1;
    std::vector<Row> rows;
    for (const std::string& caption : captions) {
        // The size is read before the push, so it is the index of the new button.
        m_buttons.push_back(
            Ref<Button>::adopt(new Button(caption, size, m_buttons.size() == golden)));
        addChild(m_buttons.back().get());
        if (rows.empty() || !fitSideBySide)
            rows.emplace_back();
        rows.back().push_back(m_buttons.back().get());
    }
    return rows;
}

void Box::place(const std::vector<Row>& rows)
{
    // Starts one gap below zero because each row adds one. Rows of 36, 100 and 62 with gaps of 24
    // make 246; in a window 640 high the top is then 443 and the last row ends at 197, as far from
    // the lower edge as the first is from the upper.
    float height = -scaled(kGap);
    for (const Row& row : rows)
        height += row[0]->contentSize().height + scaled(kGap);
    float top = std::floor((contentSize().height + height) / 2);
    for (const Row& row : rows) {
        const Size size = row[0]->contentSize();
        const float step = size.width + scaled(kGap);
        // Centred the same way: two buttons of 168 in a width of 960 begin at (960 - 384 + 24) / 2
        // = 300 and at 492.
        float left =
            (contentSize().width - step * static_cast<float>(row.size()) + scaled(kGap)) / 2;
        for (Node* node : row) {
            // A position is that of the anchor point, so its offset from the lower left corner is
            // added. y grows upwards, hence the row's lower edge is top less its height.
            node->setPosition(Point{std::floor(left), top - size.height} + node->anchorInPixels());
            left += step;
        }
        top -= size.height + scaled(kGap);
    }
}

void Box::onEnter()
{
    Layer::onEnter();
    Input::setFront(this);
}

void Box::onExit()
{
    Layer::onExit();
    // Passes the front on to whatever box frontBox finds, or to none. While the window closes, the
    // director has already let go of the overlay, so it is null.
    Input::setFront(frontBox());
}

void Box::touchesBegan(const TouchSet& touches)
{
    for (const Ref<Button>& button : m_buttons)
        if (button->isUnder(touches))
            m_touched = button;
    touchesMoved(touches);
}

void Box::touchesMoved(const TouchSet& touches)
{
    // m_touched stays the same until the touch ends, so the button comes up when the finger slides
    // off it and goes down again when it returns.
    if (m_touched)
        m_touched->push(m_touched->isUnder(touches));
}

void Box::touchesEnded(const TouchSet& touches)
{
    // Cleared before answer is called, as the box may be gone when that returns; the local
    // reference keeps the button.
    const Ref<Button> touched = std::exchange(m_touched, {});
    if (!touched)
        return;
    touched->push(false);
    // Letting go beside the button is no answer and leaves the box open.
    if (touched->isUnder(touches))
        answer(static_cast<size_t>(std::ranges::find(m_buttons, touched.get(), &Ref<Button>::get) -
                                   m_buttons.begin()));
}

void Box::touchesCancelled(const TouchSet&)
{
    if (const Ref<Button> touched = std::exchange(m_touched, {}))
        touched->push(false);
}

void Box::onKeyDown(int key, int /*modifier*/)
{
    switch (key) {
    case KeyLeft:
    case KeyUp:
        // From button 0 this wraps round to the largest size_t, which choose turns down. So the
        // choice stops at both ends instead of going round.
        return choose(m_chosen - 1);
    case KeyRight:
    case KeyDown:
        return choose(m_chosen + 1);
    case KeyCentre:
    case KeyEnter:
        return answer(m_chosen);
    case KeyBack:
        return answer(m_refusal);
    }
}

void Box::choose(size_t button)
{
    if (button >= m_buttons.size())
        return;
    m_chosen = button;
    // Made by the first key that moves the choice, so it doesn't show for players who only touch.
    // One ring fits each button since all have one size. With a single button the arrows lead out
    // of range and no ring appears.
    if (!m_ring) {
        const Size size = m_buttons[0]->contentSize();
        const float around = 2 * scaled(6);
        m_ring = Ref<Skin>::adopt(new Skin(
            "TV.TVFocus", {size.width + around, size.height + around}, scale() * kPictureScale));
        addChild(m_ring.get());
    }
    m_ring->setPosition(m_buttons[button]->position());
}

// The last thing that a box does: the answer may open the next one.
void Box::answer(size_t button)
{
    // Leaving the parent may drop the last reference to the box; this one keeps m_answer alive
    // while it runs.
    const Ref<Box> hold(this);
    removeFromParent();
    m_answer(static_cast<int>(button));
}

// ---- Waiting

class LoadingSign : public Node
{
public:
    LoadingSign()
    {
        Texture* spark = TextureCache::load("Particles/Spark.png");
        // Sine for x and cosine for y start the circle at the top and go on clockwise. Opacity
        // climbs from 21 to 255 along it. Without the picture the loop doesn't run and the sign is
        // an empty node.
        for (int i = 0; spark && i < kSparks; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kSparks;
            const auto sprite = Ref<Sprite>::adopt(new Sprite);
            sprite->initWithTexture(spark, {0, 0, spark->size().width, spark->size().height});
            sprite->setColour(kGold);
            sprite->setScale(scaled(36) / spark->size().width);
            sprite->setPosition(Point{std::sin(angle), std::cos(angle)} * scaled(26));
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
        // Only the fraction of a round is kept, and it is shown in whole steps: 0.3 * 12 = 3.6
        // becomes 3, which is 90 degrees.
        m_rounds = std::fmod(m_rounds + dt, 1.0f);
        setRotation(std::floor(m_rounds * kSparks) * 360 / kSparks);
    }

private:
    static constexpr int kSparks = 12;
    float m_rounds = 0;
};

LoadingSign* loadingSign()
{
    if (const Node* overlay = Director::instance().overlay())
        for (Node* child : overlay->children())
            if (auto* sign = dynamic_cast<LoadingSign*>(child))
                return sign;
    return nullptr;
}

} // namespace

namespace engine {

void Dialogs::ask(const std::string& title, const std::string& message,
                  const std::vector<std::string>& buttons, std::function<void(int)> answer)
{
    constexpr int kAboveTheSign = 1;
    Node* overlay = Director::instance().overlay();
    // Without an open window the question is dropped and the callback isn't called.
    if (!overlay)
        return;
    // Box needs a button for Enter and Back to press, so an empty list becomes one that confirms.
    const auto captions = buttons.empty() ? std::vector<std::string>{"确定"} : buttons;
    const auto box = Ref<Box>::adopt(new Box(title, message, captions, std::move(answer)));
    overlay->addChild(box.get(), kAboveTheSign);
}

// Calls don't add up: a second one only moves the sign, and one hideLoading takes it away. The
// centre is given in view coordinates, with y from the top.
void Dialogs::showLoading(Point centre)
{
    Node* overlay = Director::instance().overlay();
    if (overlay && !loadingSign())
        overlay->addChild(Ref<LoadingSign>::adopt(new LoadingSign).get());
    if (LoadingSign* sign = loadingSign())
        sign->setPosition(Director::instance().viewToScene(centre));
}

void Dialogs::hideLoading()
{
    if (LoadingSign* sign = loadingSign())
        sign->removeFromParent();
}

// The screen hops on its place.
void Dialogs::shake(float seconds)
{
    // The count is cut to a whole number and one is added, so even a very short shake hops: 0.3
    // seconds give 4 + 1 = 5.
    constexpr float kHopsPerSecond = 16;
    if (Scene* scene = Director::instance().runningScene())
        scene->runAction(
            jumpTo(seconds, {}, scaled(7), static_cast<int>(seconds * kHopsPerSecond) + 1));
}

} // namespace engine
