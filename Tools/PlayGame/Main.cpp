// Plays the game by commands, without a display. Time runs as fast as the machine can. Each run is
// that of a new player, and fails when one of its commands does.
//
//     PlayGame 1280x800 <<'END'
//     wait 5               so many seconds of the game
//     list                 the controls to be seen, by key, with their places
//     tap KW_BTN_CONSOLE   a control, or a place: tap 640 400
//     drag 10 10 300 10
//     pause 0              so many seconds before each tap and drag; at first enough for what has
//                          just appeared, which takes no touch
//     key 4                a key of the phone; 4 is Back
//     type Wang Wu         into the field that was touched last
//     erase 4              so many letters there
//     picture menu.png
//     walk 1000 7          so many random touches, drags and keys; the second number is the seed.
//                          With keys behind it: only on controls that begin so, and what is in them
//     online               frames take their real time from now on, for servers (see Tests/Peer)
//     measure              tells how long the frames of each command take; "measure drawing" draws
//                          them, too

#include "GamePlayer.h"

#include "Clock.h"
#include "Files.h"

#include <algorithm>
#include <iostream>
#include <iterator>
#include <random>
#include <sstream>
#include <utility>

namespace {

using Steady = std::chrono::steady_clock;
bool measures = false;
bool isOnline = false;
int64_t skipped = 0; // microseconds that the game's clock is ahead

int64_t microseconds(Steady::duration time)
{
    return std::chrono::duration_cast<std::chrono::microseconds>(time).count();
}

// Of one command.
struct FrameTimes
{
    Steady::time_point begin = Steady::now();
    Steady::time_point end = begin;
    Steady::duration longest{};
    int count = 0;

    void add()
    {
        const auto last = std::exchange(end, Steady::now());
        longest = std::max(longest, end - last);
        ++count;
    }
};

void list(const GamePlayer& player)
{
    for (const GUI* control : player.shown()) {
        const std::string key = GamePlayer::keyOf(*control);
        RECT seen;
        control->GetWorldRectInScale(seen);
        if (!key.empty())
            std::cout << key << ' ' << seen.left << ',' << seen.top << ' ' << seen.right - seen.left
                      << 'x' << seen.bottom - seen.top << '\n';
    }
}

bool isIn(const GUI* control, const std::vector<std::string>& beginnings)
{
    if (beginnings.empty())
        return true;
    for (; control; control = control->GetParent())
        for (const std::string& beginning : beginnings)
            if (GamePlayer::keyOf(*control).starts_with(beginning))
                return true;
    return false;
}

void walk(GamePlayer& player, int steps, unsigned seed, const std::vector<std::string>& where)
{
    const double pause = std::exchange(player.pause, 0); // some touches come too early
    std::mt19937 random(seed);
    const auto below = [&random](int end) { return static_cast<int>(random() % std::max(end, 1)); };
    const engine::Size window = engine::Director::instance().windowSize();
    const auto anywhere = [&] {
        return POINT{below(static_cast<int>(window.width)), below(static_cast<int>(window.height))};
    };
    for (int i = 0; i < steps; ++i) {
        std::vector<GUI*> shown = player.shown();
        std::erase_if(shown, [&](const GUI* control) { return !isIn(control, where); });
        const int choice = where.empty() ? below(100) : 0;
        if (shown.empty()) {
            player.wait(0.5);
        } else if (choice < 75) {
            const GUI* control = shown[below(static_cast<int>(shown.size()))];
            std::cout << i << " tap " << GamePlayer::keyOf(*control) << std::endl;
            player.tap(*control);
        } else if (choice < 85) {
            const POINT place = anywhere();
            std::cout << i << " tap " << place.x << ' ' << place.y << std::endl;
            player.tap(place.x, place.y);
        } else if (choice < 95) {
            const POINT from = anywhere();
            const POINT to = anywhere();
            std::cout << i << " drag " << from.x << ' ' << from.y << ' ' << to.x << ' ' << to.y
                      << std::endl;
            player.drag(from.x, from.y, to.x, to.y, 1 + below(10));
        } else {
            std::cout << i << " key " << engine::KeyBack << std::endl;
            engine::Input::keyPressed(engine::KeyBack);
            engine::Input::keyReleased(engine::KeyBack);
        }
        player.wait(below(4) == 0 ? 2 : 0.05);
        if (engine::Director::instance().ended()) {
            std::cout << i << " the game was ended" << std::endl;
            break;
        }
    }
    player.pause = pause;
}

// False when the command can't be carried out.
bool run(GamePlayer& player, const std::string& command, std::istream& rest)
{
    if (command == "wait") {
        double seconds = 0;
        rest >> seconds;
        player.wait(seconds);
    } else if (command == "list") {
        list(player);
    } else if (command == "tap") {
        std::string key;
        int y = 0;
        rest >> key;
        if (rest >> y)
            player.tap(std::stoi(key), y);
        else
            return player.tap(key);
    } else if (command == "drag") {
        int fromX = 0, fromY = 0, toX = 0, toY = 0;
        rest >> fromX >> fromY >> toX >> toY;
        player.drag(fromX, fromY, toX, toY);
    } else if (command == "pause") {
        rest >> player.pause;
    } else if (command == "key") {
        int code = 0;
        rest >> code;
        engine::Input::keyPressed(code);
        engine::Input::keyReleased(code);
        player.frame();
    } else if (command == "type") {
        std::string text;
        std::getline(rest >> std::ws, text);
        engine::TextInput::type(text);
        player.frame();
    } else if (command == "erase") {
        int letters = 0;
        for (rest >> letters; letters > 0; --letters)
            engine::TextInput::backspace();
        player.frame();
    } else if (command == "online") {
        isOnline = true;
    } else if (command == "measure") {
        std::string drawing;
        measures = true;
        engine::Director::instance().setDrawsFrames(static_cast<bool>(rest >> drawing));
    } else if (command == "walk") {
        int steps = 0;
        unsigned seed = 1;
        rest >> steps >> seed;
        const std::vector<std::string> where{std::istream_iterator<std::string>(rest), {}};
        walk(player, steps, seed, where);
    } else if (command == "picture") {
        std::string file;
        rest >> file;
        // A text that has grown since it was last drawn is sharp from the second time on.
        engine::Director::instance().picture();
        return engine::Director::instance().savePicture(file);
    } else {
        return false;
    }
    return true;
}

} // namespace

// Stands in for the engine's.
bool engine::timeOfDay(TimeOfDay& now)
{
    const int64_t time =
        microseconds(std::chrono::system_clock::now().time_since_epoch()) + skipped;
    now = {time / 1'000'000, static_cast<int32_t>(time % 1'000'000)};
    return true;
}

int main(int count, char** arguments)
{
    int width = 1280;
    int height = 800;
    if (count > 1)
        std::sscanf(arguments[1], "%dx%d", &width, &height);
    if (!std::getenv("VODARIRO_RESOURCES"))
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    JavaShell::instance().registerClass("com/cv/vodariro/SysFunc");
    GamePlayer player(width, height);
    FrameTimes frames;
    player.onFrame = [&frames] {
        constexpr std::chrono::microseconds kFrame(1'000'000 / 60);
        frames.add();
        if (isOnline)
            std::this_thread::sleep_for(kFrame);
        else
            skipped += kFrame.count();
    };
    int status = 0;
    std::string line;
    while (std::getline(std::cin, line)) {
        std::istringstream rest(line);
        std::string command;
        frames = {};
        if (rest >> command && !run(player, command, rest)) {
            std::cerr << "Can't do this: " << line << '\n';
            status = 1;
        }
        if (measures && frames.count > 0)
            std::cout << line << ": " << frames.count << " frames, "
                      << microseconds(frames.end - frames.begin) / frames.count
                      << " us each, the longest " << microseconds(frames.longest) << " us\n";
    }
    return status;
}
