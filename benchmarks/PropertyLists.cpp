/*
 * Times reading and writing a property list against tinyxml2 parsing and printing the same text.
 * All four functions take it from sampleText. The engine's side also has to build or walk its own
 * dictionaries, and the ratio of 1.5 leaves room for that.
 */
#include "Figure.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "files/GxPropertyListSerialization.h"

#include <tinyxml2.h>

namespace {

/// About 1 MB of records like those of a save file.
const std::string& sampleText() {
    // Built on the first call and then kept. Each benchmark calls sampleText before its loop, so
    // the building is never timed.
    static const std::string text = [] {
        constexpr int kWorkers = 2750;
        GxDictionary* root = GxDictionary::create();
        for (int index = 0; index < kWorkers; ++index) {
            GxDictionary* worker = GxDictionary::create();
            // A bare & isn't allowed in XML, so each name must be escaped on writing and restored
            // on reading.
            worker->setText("name", gxFormat("Rex & Sons %d", index));
            worker->setText("level", std::to_string(index % 50));
            worker->setText("position", gxFormat("{%f,%f}", index * 1.5, index * 0.25));
            worker->setText("lastCollectedRewardDate", gxFormat("%f", 1717243200.0 + index));
            worker->setText("isResting", "0");
            worker->setObject("skills", GxArray::create({GxString::create("feed"), GxString::create("polish"),
                                                         GxString::create("scan")}));
            root->setObject(gxFormat("worker%d", index), worker);
        }
        return GxPropertyListSerialization::toXML(root);
    }();
    return text;
}

void readList(benchmark::State& state) {
    const std::string& text = sampleText();
    // The first call of sampleText leaves thousands of objects in the pool; without this, the
    // first measured round would pay for their release.
    GxAutoreleasePool::drain();
    for (auto _ : state) {
        if (!GxPropertyListSerialization::dictionaryFromXML(text, "sample"))
            state.SkipWithError("the sample wasn't understood");
        GxAutoreleasePool::drain();
    }
}

void parseXml(benchmark::State& state) {
    const std::string& text = sampleText();
    for (auto _ : state) {
        tinyxml2::XMLDocument document;
        benchmark::DoNotOptimize(document.Parse(text.data(), text.size()));
    }
}

void writeList(benchmark::State& state) {
    const GxDictionary* root = GxPropertyListSerialization::dictionaryFromXML(sampleText(), "sample");
    for (auto _ : state)
        benchmark::DoNotOptimize(GxPropertyListSerialization::toXML(root));
}

void printXml(benchmark::State& state) {
    tinyxml2::XMLDocument document;
    document.Parse(sampleText().data(), sampleText().size());
    for (auto _ : state) {
        // A printer keeps adding to its text, so a fresh one each round holds the output to a
        // single document.
        tinyxml2::XMLPrinter printer;
        document.Print(&printer);
        benchmark::DoNotOptimize(printer.CStr());
    }
}

const Figure kReading("reading a property list of 1 MB", readList, 1.5, parseXml);
const Figure kWriting("writing a property list of 1 MB", writeList, 1.5, printXml);

} // namespace
