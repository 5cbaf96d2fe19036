#pragma once

#include "base/GxWeakRef.h"
#include "graphics/GxScrollView.h"

#include <functional>
#include <string>
#include <vector>

class HDLabelTTF;
class RHMenuInterface;
struct ThirdPartLayout;

/// The column of tabs. Their names roll under a frame in the middle, and the one in the frame is selected.
/// A tap on a name selects it too.
class CategorySelectionBox : public GxNode, public GxScrollViewDelegate {
public:
    /// Null without names. Nothing is selected at first.
    static CategorySelectionBox* create(RHMenuInterface* owner, const std::vector<std::string>& names, int visibleRows,
                                        const ThirdPartLayout& layout);
    using GxNode::init;
    bool init(RHMenuInterface* owner, const std::vector<std::string>& names, int visibleRows,
              const ThirdPartLayout& layout);

    /// Told each row that becomes selected, also in the middle of a drag.
    void onChangedCategory(std::function<void(unsigned row)> callback) { changeCallback_ = std::move(callback); }
    /// A row beyond the ends means the nearest one. False when it was selected already.
    bool setSelectedRowIndex(int row);
    /// Whether the screen should leave this touch to the column.
    bool doesTakeTouch(const GxTouch& touch) const;
    void setEnabledTouche(bool enabled) { scrollView_->setTouchEnabled(enabled); }
    GxPoint getContentOffsetForRow(int row) const;

    void scrollViewDidScroll(GxScrollView* view) override;
    void scrollViewWasTapped(GxScrollView* view, const GxTouch& touch) override;

private:
    /// Whether nothing lies over its screen.
    bool isInReach() const;
    void addNames(const std::vector<std::string>& names);
    void addSelector();
    void addBackground(const ThirdPartLayout& layout);
    void autoscrollToSelected();

    GxWeakRef<RHMenuInterface> owner_;
    GxWeakRef<GxScrollView> scrollView_;
    std::vector<GxWeakRef<HDLabelTTF>> labels_;
    std::function<void(unsigned)> changeCallback_;
    GxSize rowSize_;
    float contentHeight_ = 0;
    int selectedRow_ = 0;
    bool hasSelection_ = false;
};
