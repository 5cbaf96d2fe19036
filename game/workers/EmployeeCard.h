#pragma once

#include "app/FrameBufferOwner.h"
#include "base/GxWeakRef.h"
#include "ui/ListCard.h"

class GxSprite;
class HDLabelTTF;
class Worker;

/// One worker in the employees menu. It is drawn when it first comes into view, since a roster can be long.
class EmployeeCard : public ListCard, public FrameBufferOwner {
public:
    /// For the choice of a fighter it shows his battle force in place of his working force.
    static EmployeeCard* create(Worker* worker, bool asFighter = false);
    EmployeeCard();
    ~EmployeeCard() override;
    using ListCard::init;
    bool init(Worker* worker, bool asFighter);
    void checkIsOnScreen() override;
    int getTextureHeight() const override;
    void refresh();
    void refreshTexture() override { refresh(); }

    Worker* getWorker() const { return worker_; }
    GxSprite* getBg() const { return bg_; }
    /// Null until the rest room has been introduced.
    GxSprite* getRestButton() const { return restButton_; }
    /// For the tutorial: stars turn behind the rest button until it is used.
    void setRestButtonStarred(bool starred);

    /// Opens his window.
    bool hasBeenClicked();
    void restButtonClicked();

private:
    bool isDrawn() const { return !nameLabel_.isNull(); }
    void drawCard();
    void updateRestStatus();

    GxPointer<Worker> worker_;
    GxWeakRef<GxSprite> bg_, restButton_;
    GxWeakRef<HDLabelTTF> nameLabel_;
    bool asFighter_ = false;
    bool restButtonStarred_ = false;
};
