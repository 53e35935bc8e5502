#pragma once

#include "ISceneFlow.h"

#include "Director.h"

#include <map>
#include <vector>

// Moves between the screens. Which moves there are, and what each does to the stack of scenes,
// stands in one table (SceneFlow.cpp).
class CSceneFlow : public SceneNavigator
{
public:
    static CSceneFlow& instance();

    // The first screen of the game, after everything that has to be there before.
    void init();

    void goScene(int from, int to) override;
    // Only one is kept: the next move uses it, or drops it.
    void preScene(int from, int to) override;
    void removePreScene() override;

    // The screen from which the move to this one came last; 0 before any.
    int cameFrom(int scene) const;
    // True once after the player wanted to reconnect: the room list does it.
    bool takeRelinkRequest();

private:
    CSceneFlow() = default;

    struct Move;
    static const Move* find(int from, int to);

    void replace(int screen);
    void push(int screen);
    void pop();
    void openOfflineTable();
    void returnToRoomList();
    engine::Ref<engine::Scene> take(int screen);

    std::vector<int> m_shown;  // screens on the stack, the one in front last
    std::map<int, int> m_from; // by screen
    bool m_relinks = false;
    int m_preparedScreen = 0;
    engine::Ref<engine::Scene> m_prepared;
};
