#pragma once

/// What every menu offers to the widgets inside it.
class RHMenuInterface {
public:
    virtual ~RHMenuInterface() = default;

    /// Whether the back key may close the menu.
    virtual bool canExit() { return true; }
    virtual void exitMenu() = 0;
    /// False while another menu covers this one.
    virtual bool acceptsTouches() { return true; }
};
