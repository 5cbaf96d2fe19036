/*
 * Checks when reference-counted objects die and how the containers, the typed loop and the
 * notification center behave at their edges. What a create() call returns is also held by the
 * autorelease pool, so a test that wants such an object gone drains the pool or takes the object
 * out of it. Probe::make() goes round the pool by adopting a new object, and its hooks run code
 * inside a destructor or a notification. Several tests change a container or a list of observers
 * while it is being walked.
 */
#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxNotificationCenter.h"
#include "base/GxRandom.h"
#include "base/GxString.h"
#include "base/GxWeakRef.h"
#include "ext/GxForeach.h"
#include "support/LogCapture.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <thread>

namespace {

struct Listener {
    virtual ~Listener() = default;
};

// Listener is the second base, so a pointer to it differs from a pointer to the GxObject part. A
// weak reference made through the interface must still follow the whole object.
struct Probe : GxObject, Listener {
    std::function<void()> whenDying;
    std::function<void()> whenTold;
    int told = 0;

    static GxPointer<Probe> make() { return GxPointer<Probe>::adopt(new Probe); }
    ~Probe() override {
        if (whenDying)
            whenDying();
    }
    void hear(GxObject*) {
        // The count goes up after the hook, so a probe whose hook drops the last outside pointer
        // to it must still exist when the hook returns.
        if (whenTold)
            whenTold();
        ++told;
    }
};

// Makes one GxString for each character: "ab" gives an array of "a" and "b".
GxArray* texts(const std::string& letters) {
    GxArray* array = GxArray::create();
    for (const char letter : letters)
        array->addObject(GxString::create({letter}));
    return array;
}

} // namespace

TEST(Objects, CreatedObjectsLiveToTheEndOfTheFrameUnlessHeld) {
    const GxWeakRef<GxString> loose = GxString::create("loose");
    const GxPointer<GxString> held = GxString::create("held");
    EXPECT_TRUE(loose);
    GxAutoreleasePool::drain();
    EXPECT_FALSE(loose);
    // The pool has given up its share in the drain, which leaves the one of this pointer.
    EXPECT_EQ(held->getReferenceCount(), 1);
}

TEST(Objects, DeautoreleaseLetsAnObjectDieAtOnceAndIsSafeToRepeat) {
    GxPointer<GxString> text = GxString::create("brief");
    const GxWeakRef<GxString> watcher = text.data();
    text.deautorelease();
    // The first call took the pool's share away, so the second must change nothing. If it released
    // once more, the text would die while the pointer still holds it.
    text.deautorelease();
    EXPECT_TRUE(watcher);
    text = nullptr;
    EXPECT_FALSE(watcher);
}

TEST(Objects, APointerCanWalkDownIntoWhatItAloneOwned) {
    GxPointer<GxArray> array = GxArray::create({texts("ab")});
    GxAutoreleasePool::drain();
    // The outer array is the sole owner of the inner one. The assignment must therefore take hold
    // of the new object before it lets go of the old, or the inner array would die with its owner.
    array = array->at<GxArray>(0);
    EXPECT_EQ(array->count(), 2u);
    EXPECT_EQ(array->getReferenceCount(), 1);
}

TEST(Objects, WeakReferencesAreEmptyBeforeTheDestructorRuns) {
    GxPointer<Probe> probe = Probe::make();
    const GxWeakRef<Listener> throughInterface = probe.data();
    const GxWeakRef<Listener> copy = throughInterface;
    int deaths = 0;
    // The hook captures a raw pointer, because a GxPointer stored inside the probe would keep the
    // probe alive for good.
    probe->whenDying = [&, self = probe.data()] {
        EXPECT_FALSE(copy);
        // Raises and drops the count during destruction. This must not start a second destruction,
        // which the count of deaths would show.
        const GxPointer<Probe> keepAlive = self;
        ++deaths;
    };
    probe = nullptr;
    EXPECT_FALSE(throughInterface);
    EXPECT_EQ(deaths, 1);

    LogCapture log;
    // Calling the operator by hand yields the null pointer without touching a member. Both calls
    // log a line, hence the 2 below.
    EXPECT_EQ(throughInterface.operator->(), nullptr);
    EXPECT_EQ(probe.operator->(), nullptr);
    EXPECT_EQ(log.count("dereferencing null pointer"), 2);
}

TEST(Objects, CountsSurviveThreads) {
    const GxPointer<Probe> probe = Probe::make();
    std::vector<std::thread> threads;
    // Four threads make and drop 50000 pointers each. A count that is not atomic would lose some
    // of these 400000 changes and miss 1 at the end.
    for (int thread = 0; thread < 4; ++thread)
        threads.emplace_back([&] {
            for (int round = 0; round < 50000; ++round)
                GxPointer<Probe>{probe};
        });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(probe->getReferenceCount(), 1);
}

TEST(Containers, CopiesAreDeepButShareWhatCannotBeCopied) {
    GxDictionary* source = GxDictionary::create();
    source->setObject("list", texts("ab"));
    source->setObject("probe", Probe::make());
    GxDictionary* copy = GxCopy(source);
    // The change goes two levels down, so it would reach the source if the list or its texts were
    // shared. The probe offers no way to copy it and is the same object in both.
    copy->get<GxArray>("list")->at<GxString>(0)->setText("changed");
    EXPECT_EQ(source->get<GxArray>("list")->at<GxString>(0)->getText(), "a");
    EXPECT_EQ(copy->objectForKey("probe"), source->objectForKey("probe"));
}

TEST(Containers, ADictionaryAgreesWithAPlainListThroughGrowthAndRemoval) {
    GxDictionary* dictionary = GxDictionary::create();
    // A vector keeps the order of insertion, so the comparison at the end covers the dictionary's
    // order as well as its content.
    std::vector<std::pair<std::string, std::string>> model;
    for (int step = 0; step < 3000; ++step) {
        // The limit grows from 5 to 154. Early steps hit the same few keys again and again, later
        // ones make the dictionary grow.
        const std::string key = "key" + std::to_string(gxRandomBelow(5 + step / 20));
        const auto known = std::find_if(model.begin(), model.end(), [&](auto& entry) { return entry.first == key; });
        // A key that is absent reads as an empty text, not as null.
        ASSERT_EQ(dictionary->valueForKey(key)->getText(), known == model.end() ? "" : known->second);
        if (gxRandomBelow(3) == 0) {
            dictionary->removeObjectForKey(key);
            if (known != model.end())
                model.erase(known);
            continue;
        }
        // Setting a known key replaces its value in place, while a key that was removed and set
        // again goes to the end.
        dictionary->setText(key, std::to_string(step));
        (known == model.end() ? model.emplace_back(key, "") : *known).second = std::to_string(step);
    }
    std::vector<std::pair<std::string, std::string>> found;
    for (const auto& [key, object] : *dictionary)
        found.emplace_back(key, GxCopy(dictionary)->valueForKey(key)->getText());
    EXPECT_EQ(found, model);
}

TEST(Containers, OutOfRangeAndEmptyGiveNothing) {
    GxArray* array = GxArray::create();
    array->removeLastObject();
    array->removeObject(array);
    EXPECT_EQ(array->randomObject(), nullptr);
    EXPECT_EQ(array->lastObject(), nullptr);
    EXPECT_EQ(texts("a")->objectAtIndex(-1), nullptr);
}

TEST(Containers, SortingSurvivesAComparisonThatIsNoOrder) {
    GxArray* array = texts(std::string(100, 'x'));
    const GxArray* before = GxArray::createWithArray(array);
    // The comparison claims both a before b and b before a, which std::sort does not allow and may
    // answer by leaving the range. The order afterwards is open, but the same 100 elements must be
    // there.
    array->sort([](GxObject*, GxObject*) { return true; });
    EXPECT_TRUE(std::is_permutation(array->begin(), array->end(), before->begin(), before->end()));
}

TEST(Foreach, ReportsAndSkipsOtherTypes) {
    LogCapture log;
    GxArray* array = texts("ab");
    array->insertObject(GxDictionary::create(), 1);
    std::string seen;
    for (GxString* text : GxForeach<GxString>(array))
        seen += text->getText();
    for (GxString* text : GxForeach<GxString>(nullptr))
        seen += text->getText();
    EXPECT_EQ(seen, "ab");
    EXPECT_EQ(log.count("element type is wrong!"), 1);
}

TEST(Foreach, VisitsEveryElementOnceWhileTheLoopRemovesAndAppends) {
    GxArray* array = texts("abcd");
    std::string seen;
    for (GxString* text : GxForeach<GxString>(array)) {
        seen += text->getText();
        // Keeping "c" mixes steps that shrink the array with one that does not. Twelve texts are
        // appended in the four rounds, and the loop must not reach them.
        if (text->getText() != "c")
            array->removeObject(text);
        array->addObjectsFromArray(texts("xyz"));
    }
    EXPECT_EQ(seen, "abcd");
}

TEST(Notifications, ObserversMayLeaveOrDieDuringAPost) {
    GxNotificationCenter* center = GxNotificationCenter::get();
    GxPointer<Probe> suicidal = Probe::make(), removed = Probe::make(), dying = Probe::make(), last = Probe::make();
    // The probe named last is registered twice but must be told once.
    for (Probe* probe : {suicidal, removed, dying, last, last})
        center->addObserver(probe, &Probe::hear, "news");
    // Observers are told in the order they were added, so this hook runs while the other probes
    // are still waiting. One of them is unregistered, one dies, and then the hook lets go of its
    // own probe.
    suicidal->whenTold = [&] {
        center->removeObserver(removed, "news");
        dying = nullptr;
        suicidal = nullptr;
    };
    center->postNotification("other news");
    center->postNotification("news");
    EXPECT_EQ(removed->told, 0);
    EXPECT_EQ(last->told, 1);
}
