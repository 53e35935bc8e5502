#pragma once

namespace engine {
class Scene;
}

// A new scene with the screen of this id (SceneId); null when there is none.
engine::Scene* makeScene(int id);
