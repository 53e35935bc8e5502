#pragma once

// Delivers what the shell has queued: answers of boxes, replies, socket events, ticks. The engine
// calls it once a frame on its main thread; a frame in which nothing waits costs one flag.
void drainShellEvents();
