#pragma once

namespace engine {

// The game's answer to the platform's notices. Make one; the engine calls it.
class Application
{
public:
    Application();
    virtual ~Application();

    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;

    static Application* instance();
};

} // namespace engine
