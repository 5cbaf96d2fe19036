#pragma once

class HUDLayer;

/// Null while there is no factory.
HUDLayer* factoryHud();

// Both do nothing without a HUD. A window calls the first when it opens and the second when it closes.
void hideHudButDonuts();
void restoreHud();
