#pragma once

// Runs a plain scene with a few tiles and the game's name.
void openFirstScene();
