/*
 * Builds the opening picture and hands it to the Director: three tiles that drop in one after
 * another over a galaxy of sparks, and a title that fades in below them. A tile is two sprites cut
 * from one sheet, a blank front and a symbol, both looked up by name in a text list. Only the
 * delays of the actions tie the steps together.
 */
#include "FirstScene.h"

#include "Action.h"
#include "Director.h"
#include "Files.h"
#include "ParticleSystem.h"
#include "Sprite.h"
#include "Text.h"

#include <sstream>
#include <string>

using namespace engine;

namespace {

// Null when the picture is missing or has no tile of that name.
Ref<Sprite> tilePicture(const std::string& name)
{
    std::string list;
    Files::read("Mahjong/tiles.txt", list);
    // The line break and the space keep a name from matching inside a longer one. An entry in the
    // very first line isn't found, as no line break stands before it.
    const size_t line = list.find("\n" + name + " ");
    Texture* texture = TextureCache::load("Mahjong/tiles.png");
    if (!texture || line == std::string::npos)
        return {};
    Rect rect;
    // Reading starts at the space behind the name: with the line break at 100 and a name of nine
    // letters, that is 110.
    std::istringstream(list.substr(line + name.size() + 1)) >> rect.x >> rect.y >> rect.width >>
        rect.height;
    const auto sprite = Ref<Sprite>::adopt(new Sprite);
    sprite->initWithTexture(texture, rect);
    return sprite;
}

// A standing tile whose symbol is at its top left corner. It drops into its place.
void addTile(Scene& scene, const std::string& symbol, Point place, float wait)
{
    const Ref<Sprite> body = tilePicture("hand/front");
    const Ref<Sprite> picture = tilePicture(symbol);
    if (!body || !picture)
        return;
    const Size size = picture->contentSize();
    picture->setPosition({size.width / 2, body->contentSize().height - size.height / 2});
    body->addChild(picture.get());
    body->setPosition({place.x, scene.contentSize().height + body->contentSize().height});
    body->runAction(sequence({delay(wait), easeOut(moveTo(0.5f, place))}));
    scene.addChild(body.get(), 1);
}

} // namespace

void openFirstScene()
{
    const auto scene = Ref<Scene>::adopt(new Scene);
    const Size size = scene->contentSize();
    const Point centre{size.width / 2, size.height / 2};

    ParticleSystem* sparks = ParticleSystem::make(ParticleKind::Galaxy);
    sparks->setPosition(centre);
    scene->addChild(sparks);

    const char* const dragons[] = {"hand/0x51", "hand/0x52", "hand/0x53"};
    // Offsets of -100, 0 and 100 and waits of 0, 0.2 and 0.4 seconds. The last tile lands at 0.9,
    // while the title is already fading in from 0.8.
    for (int i = 0; i < 3; ++i)
        addTile(*scene, dragons[i], {centre.x + (i - 1) * 100.0f, centre.y}, 0.2f * i);

    Texture* text = Text::texture("四人麻将", {}, TextAlign::Centre, "", 48);
    const auto title = Ref<Sprite>::adopt(new Sprite);
    title->initWithTexture(text, {0, 0, text->size().width, text->size().height});
    title->setPosition({centre.x, centre.y - 140});
    // Otherwise the title would show during its delay.
    title->setOpacity(0);
    title->runAction(sequence({delay(0.8f), fadeIn(0.5f)}));
    scene->addChild(title.get(), 1);

    Director::instance().runScene(scene.get());
}
