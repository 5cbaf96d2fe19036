#pragma once

/// Takes the factory down and empties the player's state. A new factory, which loads the save files, has to follow.
void tearDownFactory();
