#pragma once

// How the last run ended, kept in the store: a run that finds "running" at its start follows one
// that was killed or crashed.
namespace exitstate {

void setRunning();
// The player leaves the game, or turns to something else from which it may not come back. Also
// hands in the usage figures.
void setLeft();
// Counts how the last run ended; then this one is running.
void countLastRun();

} // namespace exitstate
