#pragma once

#include "DataCollect.h"
#include "Files.h"
#include "JavaShell.h"
#include "LobbyData.h"

#include <fstream>
#include <sstream>

// A game with an application id, so that it counts, against the shell that writes down its calls.
class AnalyticsTest : public WithRecordingShell
{
protected:
    AnalyticsTest()
    {
        configure("app");
        *CDataCollect::sharedData() = CDataCollect(); // it may have been made without an id
        calls();
    }
    ~AnalyticsTest() override
    {
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        LobbyData::LoadConfigXml();
    }

    static void configure(const std::string& appId)
    {
        std::filesystem::create_directories(shell().dataFolder());
        std::ofstream(shell().dataFolder() / "LobbyData.json")
            << R"({"KEYWORD": "vmj", "CHANNEL_TYPE": "100001", "TALKINGDATA_ID": ")" << appId
            << "\"}";
        engine::Files::setResourcePath(shell().dataFolder().string());
        LobbyData::LoadConfigXml();
    }

    void setOnline(bool online) { answer("GetCurNet", online ? "1,3,4" : "0,0,4"); }

    // The shell's calls that begin so, one a line; the others are forgotten.
    static std::string asked(const std::string& beginning)
    {
        std::istringstream lines(calls());
        std::string result;
        for (std::string line; std::getline(lines, line);)
            if (line.starts_with(beginning))
                result += line.substr(beginning.size()) + "\n";
        return result;
    }

    // Leaves the game with a network: what is reported, as in "(统计次数1, 游客登陆,2)".
    std::string reported(CDataCollect& collector)
    {
        setOnline(true);
        calls();
        collector.onAppClose();
        return asked("onEventTalkingData");
    }
};
