#pragma once

#include <functional>

/// Asks for a save pass as soon as the touch, action or timer that is running has done all it does: within a frame. A
/// pass in the middle of it could take a price to the disk without its goods, and one file alone goods without their
/// price. Mark what has changed. In a tutorial or a race it waits for the periodic pass after them.
void saveAfterThisAction();

/// Saves what is marked, and runs the task once all of that has reached the disk. When the game ends before, it never
/// runs. Before the first experience point nothing counts as saved.
void whenOnDisk(std::function<void()> task);
/// For the save pass, at its end.
void runTasksWhenWritten();
