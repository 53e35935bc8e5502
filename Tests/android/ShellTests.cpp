/*
 * Checks the real shell's storage, device facts, desktop programs, dialogs, purchases and timer.
 * Storage is shared between processes: values go through SysFunc, while the tests look at the
 * files behind it, damage them, or let a second process store, load or hold the lock in the same
 * folder. Dialogs and the timer work by events: an answer or tick is queued and reaches its
 * listener while frames are played. Window, Store and Ticks register themselves on construction
 * and withdraw on destruction, so they must live as long as the frames they listen in.
 */
#include "DialogHost.h"
#include "IStoreInvoke.h"
#include "JavaShell.h"
#include "MsgBoxInvoke.h"
#include "ShellCall.h"
#include "SysFunc.h"
#include "TimerInvoke.h"
#include "WebInvoke.h"

#include <fcntl.h>
#include <fstream>
#include <sys/stat.h>
#include <sys/wait.h>

namespace {

using namespace std::chrono_literals;
using ShellTest = WithRealShell;

// A file that doesn't exist gives an empty text, which lets a test poll for one that a program has
// yet to write.
std::string content(const std::filesystem::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

TEST_F(ShellTest, KeepsNumbersAndTextsApart)
{
    std::string text = "kept";
    SysFunc::SaveIntData("both", 5);
    EXPECT_FALSE(SysFunc::LoadStringData("both", text));
    SysFunc::SaveStringData("both", "七");
    EXPECT_EQ(5, SysFunc::LoadIntData("both"));
    EXPECT_TRUE(SysFunc::LoadStringData("both", text));
    EXPECT_EQ("七", text);
    SysFunc::SaveStringData("text", "12");
    EXPECT_EQ(0, SysFunc::LoadIntData("text"));
    SysFunc::SaveStringData("text", "");
    // Neither "12" nor this text of 1 MiB may be found afterwards: an empty text leaves no value,
    // and one this long isn't kept.
    SysFunc::SaveStringData("text", std::string(1 << 20, 'a').c_str());
    EXPECT_FALSE(SysFunc::LoadStringData("text", text));

    // Storage data is a third set of values, which RemoveData leaves alone.
    SysFunc::SaveStorageData("both", "second store");
    SysFunc::RemoveData("both");
    EXPECT_EQ(0, SysFunc::LoadIntData("both"));
    EXPECT_FALSE(SysFunc::LoadStringData("both", text));
    EXPECT_TRUE(SysFunc::LoadStorageData("both", text));
    EXPECT_EQ("second store", text);
}

TEST_F(ShellTest, PasswordsAreEncryptedAtRest)
{
    const char* keys[] = {"KW_DATA_TEMP_KEY", "KW_DATA_SAVE_KEY_3_7", "KW_DATA_QUICK_REG_KEY"};
    std::string text;
    for (const char* key : keys) {
        SysFunc::SaveStringData(key, "geheim-密码");
        EXPECT_TRUE(SysFunc::LoadStringData(key, text));
        EXPECT_EQ("geheim-密码", text);
    }
    // Which values are encrypted depends on the key: this one stays readable and shows that the
    // search looks at the right file.
    SysFunc::SaveStringData("KW_DATA_NAME", "readable");
    const std::string stored = content(shell().dataFolder() / "storage.properties");
    EXPECT_NE(std::string::npos, stored.find("readable"));
    EXPECT_EQ(std::string::npos, stored.find("geheim"));

    struct stat key;
    ASSERT_EQ(0, stat((shell().dataFolder() / "storage.key").c_str(), &key));
    EXPECT_EQ(0600u, key.st_mode & 0777);
}

// Runs the shell's storage in a process of its own and returns what it prints.
std::string probe(const std::filesystem::path& data, const std::string& steps)
{
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    // The jars lie beside the test program. steps stays unquoted so that "store load" arrives as
    // two arguments, whereas the paths are quoted and so mustn't contain a single quote.
    const std::string command =
        "VODARIRO_DATA='" + data.string() + "' java -cp '" + (folder / "vodariro.jar").string() +
        ":" + (folder / "vodariro-tests.jar").string() + "' com.cv.vodariro.StorageProbe " + steps;
    std::string output;
    FILE* process = popen(command.c_str(), "r");
    char line[256];
    while (fgets(line, sizeof line, process))
        output += line;
    // Waits for the process to end, so what it stored is settled when probe returns.
    pclose(process);
    return output;
}

// One process stores and ends without any chance to tidy up; the next one finds everything.
TEST_F(ShellTest, StorageSurvivesAKill)
{
    const auto data = shell().dataFolder() / "killed";
    probe(data, "store die");
    EXPECT_EQ("5 名字😀 secret device\n", probe(data, "load"));
    // Without its key the encrypted value is lost, and only that one.
    std::filesystem::remove(data / "storage.key");
    EXPECT_EQ("5 名字😀 null device\n", probe(data, "load"));
    std::ofstream(data / "storage.key") << "damaged";
    EXPECT_EQ("5 名字😀 secret device\n", probe(data, "store load"));
    // Java's Properties rejects this escape. The word "device" still comes back, so it can't be
    // read from storage.properties.
    std::ofstream(data / "storage.properties") << "text/name=\\uZZZZ";
    EXPECT_EQ("0 null null device\n", probe(data, "load"));
}

// What is left of a file after a power cut must not pass for the whole.
TEST_F(ShellTest, ADamagedStoreIsSetAside)
{
    const auto data = shell().dataFolder() / "cut";
    const auto store = data / "storage.properties";
    probe(data, "store");
    const auto size = std::filesystem::file_size(store);
    // The rest may still read as valid lines, so the shell has to notice that the end is missing.
    std::filesystem::resize_file(store, size - 20);
    EXPECT_EQ("0 null null device\n", probe(data, "load"));
    EXPECT_EQ(size - 20, std::filesystem::file_size(data / "storage.properties.damaged"));

    // A file can also keep its full length and lose its contents; here every byte is zero.
    std::ofstream(store) << std::string(size, '\0');
    EXPECT_EQ("0 null null device\n", probe(data, "load"));
    EXPECT_FALSE(std::filesystem::exists(store));
}

TEST_F(ShellTest, AGameThatWasStoppedWhileItSavesHoldsUpNobody)
{
    // In another process: the virtual machine knows the locks of its own.
    const std::string lock = shell().dataFolder() / "lock";
    const int file = open(lock.c_str(), O_RDWR | O_CREAT, 0600);
    // A start and length of zero cover the whole file, however long it is.
    struct flock whole = {};
    whole.l_type = F_WRLCK;
    const pid_t other = fork();
    if (other == 0) {
        fcntl(file, F_SETLK, &whole);
        pause();
    }
    struct flock held;
    // The child may not have the lock yet. F_GETLK writes its finding into held, so each round
    // starts again from whole.
    do {
        held = whole;
        fcntl(file, F_GETLK, &held);
    } while (held.l_type == F_UNLCK);
    close(file);
    const auto start = std::chrono::steady_clock::now();
    // Each save has to give up on the lock quickly: 50 in 5 s leave 100 ms for each on average.
    for (int i = 1; i <= 50; ++i)
        SysFunc::SaveIntData("held", i);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
    EXPECT_EQ(50, SysFunc::LoadIntData("held"));
    // The kernel drops the lock with its process. Saves can reach the file again, and the 50 has
    // to survive another game's store.
    kill(other, SIGKILL);
    waitpid(other, nullptr, 0);
    SysFunc::SaveIntData("free", 1);
    EXPECT_EQ("5 名字😀 secret device\n", probe(shell().dataFolder(), "store load"));
    EXPECT_EQ(50, SysFunc::LoadIntData("held"));
}

TEST_F(ShellTest, GamesSideBySideKeepEachOthersValues)
{
    SysFunc::SaveIntData("mine", 1);
    probe(shell().dataFolder(), "store");
    EXPECT_EQ(5, SysFunc::LoadIntData("number"));
    // Saving here must add to the other game's values in the file, not replace them with what this
    // game knew before.
    SysFunc::SaveIntData("mine", 2);
    SysFunc::SaveStorageData("mine", "2");
    EXPECT_EQ("5 名字😀 secret device\n", probe(shell().dataFolder(), "load"));
    EXPECT_EQ(2, SysFunc::LoadIntData("mine"));
}

TEST_F(ShellTest, GamesThatStoreSteadilyLoseNothing)
{
    const auto data = shell().dataFolder() / "steady";
    remove_all(data);
    std::vector<std::thread> games;
    // Each thread waits in probe for one process, so three games store into the folder at the same
    // time.
    for (int i = 0; i < 3; ++i)
        games.emplace_back([&] { probe(data, "many"); });
    for (std::thread& game : games)
        game.join();
    const std::string stored = content(data / "storage.properties");
    int values = 0;
    // Stepping one past each match finds the next. Expected are 80 values from each of three
    // processes, 240 in all; a store that overwrote another's would leave fewer.
    for (size_t at = 0; (at = stored.find("int/", at)) != std::string::npos; ++at)
        ++values;
    EXPECT_EQ(3 * 80, values);
}

TEST_F(ShellTest, AChangeThatHadToWaitIsAddedToWhatOthersStore)
{
    const std::string lock = shell().dataFolder() / "lock";
    SysFunc::SaveIntData("first", 1);
    const int file = open(lock.c_str(), O_RDWR | O_CREAT, 0600);
    int pipes[2];
    ASSERT_EQ(0, pipe(pipes));
    const pid_t other = fork(); // the virtual machine knows the locks of its own
    if (other == 0) {
        struct flock whole = {};
        whole.l_type = F_WRLCK;
        fcntl(file, F_SETLK, &whole);
        // Written after the lock call, so the parent's read holds it back until then.
        [[maybe_unused]] const auto told = write(pipes[1], "!", 1);
        pause();
    }
    char told;
    ASSERT_EQ(1, read(pipes[0], &told, 1));
    // This can't reach the file while the lock is held, so the value is known to this game alone.
    SysFunc::SaveIntData("waits", 7);
    kill(other, SIGKILL);
    waitpid(other, nullptr, 0);
    probe(shell().dataFolder(), "store");
    // This store has to bring "waits" along, on top of what the other game wrote meanwhile.
    SysFunc::SaveIntData("first", 2);
    EXPECT_NE(std::string::npos,
              content(shell().dataFolder() / "storage.properties").find("int/waits=7"));
    EXPECT_EQ(7, SysFunc::LoadIntData("waits"));
}

TEST_F(ShellTest, WithoutAWritableFolderValuesLastAsLongAsTheGame)
{
    // /dev/null is no directory, so the folder can't be created, not even by root.
    EXPECT_EQ("5 名字😀 secret device\n", probe("/dev/null/folder", "store load"));
}

TEST_F(ShellTest, KnowsThisMachine)
{
    std::string id, mac, inches, version, system;
    EXPECT_EQ(1280, SysFunc::GetScreenWidth());
    EXPECT_EQ(800, SysFunc::GetScreenHeight());
    SysFunc::GetUniqueIdentifier(id);
    SysFunc::MacAddress(mac);
    EXPECT_GE(id.size(), 16u);
    EXPECT_LE(id.size() + mac.size(), 100u);
    EXPECT_EQ(12u, mac.size());
    EXPECT_EQ(std::string::npos, mac.find_first_not_of("0123456789abcdef"));
    SysFunc::GetScreenInch(inches);
    // The diagonal of 1280 by 800 is about 1509 pixels, so 15.7 inches mean some 96 pixels an
    // inch.
    EXPECT_NEAR(15.7, std::stod(inches), 0.1);
    SysFunc::GetSystemVersion(system);
    EXPECT_EQ(std::string::npos, system.find_first_not_of("0123456789")) << system;

    std::string again;
    SysFunc::GetUniqueIdentifier(again);
    EXPECT_EQ(id, again);

    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    SysFunc::GetCurCalendar(year, month, day, hour, minute, second);
    const std::time_t now = std::time(nullptr);
    EXPECT_NEAR(
        now,
        [&] {
            std::tm time{};
            time.tm_year = year - 1900;
            time.tm_mon = month - 1;
            time.tm_mday = day;
            time.tm_hour = hour;
            time.tm_min = minute;
            time.tm_sec = second;
            // Leaves it to mktime whether summer time applies; a wrong value could put the result
            // an hour off.
            time.tm_isdst = -1;
            return std::mktime(&time);
        }(),
        2);
}

// The desktop's programs get the game's texts as arguments, whatever is in them.
TEST_F(ShellTest, OpensWebAddressesInTheBrowserAndNothingElse)
{
    const auto opened = shell().dataFolder() / "opened";
    std::filesystem::create_directories(shell().programFolder());
    for (const char* name : {"xdg-open", "notify-send"}) {
        const auto program = shell().programFolder() / name;
        // The loop leaves the last argument in "last". Writing a path to a stream puts it in
        // quotes, which also suit the script.
        std::ofstream(program) << "#!/bin/sh\nfor last; do :; done\necho \"$last\" >> " << opened;
        std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    }
    // Demands exactly one line and then removes the file, so an address opened wrongly in between
    // shows at the next call.
    const auto expectOpened = [&](const std::string& text) {
        EXPECT_TRUE(framesUntil([&] { return content(opened) == text + "\n"; })) << content(opened);
        std::filesystem::remove(opened);
    };
    for (const char* address : {"file:///etc/passwd", "/etc/passwd", "--help", "javascript:1", ""})
        WebInvoke::openURL(address);
    WebInvoke::openURL("https://a.example/$(id)?x=\"; id");
    expectOpened("https://a.example/$(id)?x=%22;%20id");

    WebInvoke::requestWebPage("http://a.example/activity", 1, 2, 0, 0, 0, 0);
    expectOpened("http://a.example/activity");
    WebInvoke::refresh();
    expectOpened("http://a.example/activity");
    WebInvoke::cancelWebPage();
    // After the cancel there is no page to open again; a line from it would spoil the next
    // expectation.
    WebInvoke::refresh();
    SysFunc::LocalNotification("--轮到你了 $(id)");
    expectOpened("--轮到你了 $(id)");
}

struct Answers : MsgBoxListern
{
    void OnMessageBoxNotify(int boxId, int button) override { list.push_back({boxId, button}); }
    std::vector<std::pair<int, int>> list;
};

struct Window : DialogHost
{
    Window() { setDialogHost(this); }
    ~Window() override { setDialogHost(nullptr); }
    void showBox(const DialogBox& box) override { shown.push_back(box); }
    void showLoading(int x, int y, int style) override { loading = {x, y, style}; }
    void hideLoading() override { loading.clear(); }
    std::vector<DialogBox> shown;
    std::vector<int> loading;
};

TEST_F(ShellTest, BoxesAreAnsweredInALaterFrame)
{
    Answers answers;
    MsgBoxInvoke::SysMessageBox("", "first", &answers, "重连|取消", 0);
    Window window; // comes up after the first box
    MsgBoxInvoke::SysMessageBox("提示", "second", &answers, nullptr, 0);
    // A new host is shown the boxes still open, so both are here. The button texts are split at
    // "|", and null gives a single default button.
    ASSERT_EQ(2u, window.shown.size());
    EXPECT_EQ((std::vector<std::string>{"重连", "取消"}), window.shown[0].buttons);
    EXPECT_EQ((std::vector<std::string>{"确定"}), window.shown[1].buttons);

    // The number tells the boxes apart, since both were made with boxId 0.
    DialogHost::answer(window.shown[0].number, 1);
    DialogHost::answer(window.shown[0].number, 1); // a double click is one answer
    EXPECT_TRUE(answers.list.empty());
    playFrames(20ms);
    EXPECT_EQ((std::vector<std::pair<int, int>>{{0, 1}}), answers.list);
    ASSERT_EQ(1u, DialogHost::openBoxes().size());
    DialogHost::answer(DialogHost::openBoxes()[0].number, 0);
    playFrames(20ms);
    EXPECT_EQ((std::vector<std::pair<int, int>>{{0, 1}, {0, 0}}), answers.list);
}

TEST_F(ShellTest, TheLoadingSignFollowsTheGame)
{
    SysFunc::AddLoadingView(10, 20, 0);
    Window window;
    // A sign set before the window came is shown to it at once.
    EXPECT_EQ((std::vector{10, 20, 0}), window.loading);
    SysFunc::AddLoadingView(30, 40, 1);
    EXPECT_EQ((std::vector{30, 40, 1}), window.loading);
    SysFunc::RemoveLoadingView();
    SysFunc::RemoveLoadingView();
    EXPECT_TRUE(window.loading.empty());
}

struct Store : IStoreListener
{
    Store() { IStoreInvoke::AttachListener(this); }
    ~Store() override { IStoreInvoke::AttachListener(nullptr); }
    void onReqProducts(int) override {}
    void onReqAppleTransaction(int state) override { states.push_back(state); }
    void onReqServerTransaction(bool, int, int) override {}
    std::vector<int> states;
};

TEST_F(ShellTest, ThePlayerDecidesOnAPurchase)
{
    Store store;
    for (const int button : {0, 1}) {
        store.states.clear();
        IStoreInvoke::PayProduct(2, "1001.6");
        ASSERT_EQ(1u, DialogHost::openBoxes().size());
        // A copy, because the answer takes the box off the open ones.
        const DialogBox box = DialogHost::openBoxes()[0];
        EXPECT_EQ("确定购买选中的商品吗？", box.message);
        DialogHost::answer(box.number, button);
        playFrames(20ms);
        // State 0 comes first, then 1 if the first button was chosen or 2 if the second.
        EXPECT_EQ((std::vector{0, button == 0 ? 1 : 2}), store.states);
    }
}

struct Ticks : TimerListern
{
    Ticks() { TimerInvoke::setListerner(this); }
    ~Ticks() override { TimerInvoke::Release(); }
    void sendHeartBeat() override { ++count; }
    int count = 0;
};

TEST_F(ShellTest, TicksEndWithTheStop)
{
    const auto operate = [](bool start) { callShell("operateTimer", "(ZI)V", start, 10); };
    Ticks ticks;
    // Stopping a timer that doesn't run is harmless, and starting twice must not make a second
    // timer that the one stop misses.
    operate(false);
    operate(true);
    operate(true);
    EXPECT_TRUE(framesUntil([&] { return ticks.count >= 3; }));
    const int heard = ticks.count;
    std::this_thread::sleep_for(50ms); // a game that was asleep hears one of those it has missed
    drainShellEvents();
    EXPECT_LE(ticks.count, heard + 1);
    std::this_thread::sleep_for(50ms); // one is waiting for the next frame
    operate(false);
    const int before = ticks.count;
    playFrames(50ms);
    EXPECT_EQ(before, ticks.count);
}

} // namespace
