/*
 * Drives the C++ side of the Java bridge against a running Java machine, mostly with classes of
 * the standard library as partners. A call that fails must give a neutral value such as 0, an
 * empty text or null; since such values also occur as real results, the tests count the matching
 * log lines too. The fixture starts the machine before each test and afterwards demands that no
 * Java exception is left pending. Later tests cover what crosses over: handles, peers,
 * dictionaries, arrays and errors.
 */
#include "Jni/AJavaStaticMethod.h"
#include "Jni/JavaConverter.h"
#include "Jni/JavaHandles.h"
#include "Jni/JavaPeer.h"
#include "Jni/JavaString.h"
#include "ext/GxJSONConverter.h"
#include "ext/RHDict.h"
#include "online/QVError.h"
#include "support/Jvm.h"
#include "support/LogCapture.h"

#include <gtest/gtest.h>
#include <thread>

namespace {

constexpr const char* kTextResult = "()Ljava/lang/String;";

class JavaBridgeTest : public testing::Test {
protected:
    void SetUp() override { Jvm::start(); }
    // A pending exception makes most further JNI calls illegal, so a call that forgot to clear one
    // would harm whatever runs next.
    void TearDown() override { EXPECT_FALSE(JavaObject::m_env()->ExceptionCheck()); }

    // deepToString descends into nested arrays, where a plain toString would show only their type
    // and hash.
    static std::string describeArray(jobject array) {
        return JavaObject::CallStaticStringMethod("java/util/Arrays", "deepToString",
                                                  "([Ljava/lang/Object;)Ljava/lang/String;", array);
    }

    static GxDictionary* mixedDictionary() {
        const RHDict inner = RHDict::create();
        inner.setInt("score", 42);
        const RHDict outer = RHDict::create();
        outer.setString("name", "Rex 🦖");
        outer.setDictionary("inner", inner);
        // Unlike the texts, this number doesn't cross over: JSON leaves the key out, the map keeps
        // it with null.
        outer.data()->setObject("number", GxNumber::create(7));
        return outer;
    }

    LogCapture log;
};

TEST_F(JavaBridgeTest, TextsCrossWhole) {
    const struct {
        std::string sent;
        int javaLength;
        // Defaults to what was sent, so only malformed texts spell out a result.
        std::string received = sent;
    } cases[] = {{"", 0},
                 {"é مصنع", 6},
                 {"恐竜工場", 4},
                 {"a😍z", 4},
                 {std::string("a\0b", 3), 3},
                 {"cut \xF0\x9F\x98", 5, "cut \uFFFD"},
                 {"\xC3z\x80", 3, "\uFFFDz\uFFFD"},
                 {"\xC0\xAF\xED\xA0\x80", 2, "\uFFFD\uFFFD"}};
    // Java counts UTF-16 units, so the emoji between a and z takes two and the length is 4. In
    // malformed UTF-8 each broken sequence becomes one U+FFFD: the emoji cut after three bytes
    // gives one, hence 4 + 1 = 5.
    for (const auto& [sent, javaLength, received] : cases) {
        // The JavaString dies at the end of the line, so the wrapper gets a local reference of its
        // own.
        JavaObject string(JavaObject::m_env()->NewLocalRef(JavaString(sent).data()));
        EXPECT_EQ(string.CallIntMethod(false, "length", "()I"), javaLength) << sent;
        EXPECT_EQ(string.CallStringMethod("toString", kTextResult), received);
    }

    JavaObject emoji(JavaBridge::toJavaString(JavaObject::m_env(), "😍"));
    // Cutting between the emoji's two units leaves half a pair, which UTF-8 can't express.
    EXPECT_EQ(emoji.CallStringMethod("substring", "(II)Ljava/lang/String;", 0, 1), "\uFFFD");
}

TEST_F(JavaBridgeTest, CallsCarryArgumentsAndResults) {
    JavaObject* builder =
        JavaObject::create("java/lang/StringBuilder", "(Ljava/lang/String;)V", JavaString("abc").data());
    ASSERT_TRUE(builder);
    EXPECT_EQ(builder->getReferenceCount(), 1);
    builder->CallVoidMethod("setLength", "(I)V", 2);
    EXPECT_EQ(builder->CallStringMethod("toString", kTextResult), "ab");
    builder->release();

    JavaObject number(JavaObject::CallStaticObjectMethod("java/lang/Double", "valueOf", "(D)Ljava/lang/Double;", 2.5));
    EXPECT_EQ(number.CallDoubleMethod(false, "doubleValue", "()D"), 2.5);
    // True calls a static method of the object's class, false a method of the object itself.
    EXPECT_EQ(number.CallDoubleMethod(true, "sum", "(DD)D", 1.25, 2.0), 3.25);
    EXPECT_TRUE(number.CallBooleanMethod(true, "isFinite", "(D)Z", 1.0));
    // The J in the signature reads 64 bits, and the cast makes the argument that wide.
    EXPECT_EQ(JavaObject::CallStaticIntMethod("java/lang/Long", "bitCount", "(J)I", jlong(-1)), 64);
    EXPECT_EQ(JavaObject::getEnumValue(
                  JavaObject::CallStaticObjectMethod("java/time/Month", "of", "(I)Ljava/time/Month;", 3)),
              "MARCH");

    AJavaStaticMethod parse("java/lang/Float", "parseFloat", "(Ljava/lang/String;)F");
    EXPECT_EQ(parse.callFloat(0, parse.arg("1.5")), 1.5f);
}

TEST_F(JavaBridgeTest, WhatIsMissingGivesTheNeutralValue) {
    EXPECT_EQ(JavaObject::create("no/Such", "()V"), nullptr);
    EXPECT_EQ(JavaObject::CallStaticDoubleMethod("java/lang/Math", "nothing", "()D"), 0);
    // One line for the missing class, one for the missing method.
    EXPECT_EQ(log.count("failed to get methodInfo"), 2);

    JavaObject text("Text", JavaBridge::toJavaString(JavaObject::m_env(), "abc"));
    // String has no method spelt like this, so each of the calls with this name has to fail.
    text.CallVoidMethod("lenght", "()V");
    EXPECT_EQ(text.CallIntMethod(false, "lenght", "()I"), 0);
    EXPECT_EQ(log.count("CallIntMethod : mothodId lenght not found"), 1);
    EXPECT_EQ(text.CallStringMethod("lenght", "()I"), "");
    EXPECT_EQ(log.count("MethodId 'lenght' not found with args '()I' in class 'Text'"), 1);

    JavaObject empty(nullptr);
    EXPECT_EQ(log.count("JavaObject was not created"), 1);
    EXPECT_FALSE(empty.CallBooleanMethod(false, "isEmpty", "()Z"));

    AJavaStaticMethod missing("java/lang/Math", "nothing", "()V");
    EXPECT_EQ(missing.arg("text"), nullptr);
    EXPECT_EQ(missing.arg(&text), nullptr);
    EXPECT_TRUE(missing.callStringVector(0).empty());
    // One line for the object, although it was used three times after the failed lookup.
    EXPECT_EQ(log.count("failed to get m_methodInfo for method java/lang/Math::nothing()V"), 1);

    // Here the method exists and returns null, which becomes an empty text just as a missing
    // method does.
    EXPECT_EQ(JavaObject::CallStaticStringMethod("java/lang/System", "getProperty",
                                                 "(Ljava/lang/String;)Ljava/lang/String;", JavaString("unset").data()),
              "");
}

TEST_F(JavaBridgeTest, ExceptionsAreLoggedAndCleared) {
    EXPECT_EQ(JavaObject::CallStaticIntMethod("java/lang/Math", "floorDiv", "(II)I", 1, 0), 0);
    EXPECT_EQ(log.count("floorDiv: java.lang.ArithmeticException"), 1);
    EXPECT_EQ(JavaObject::create("java/util/ArrayList", "(I)V", -1), nullptr);
    EXPECT_EQ(log.count("NewObjectV returned NULL"), 1);
    // Works only if the exceptions above were cleared.
    EXPECT_EQ(JavaObject::CallStaticIntMethod("java/lang/Math", "floorDiv", "(II)I", 6, 2), 3);
}

TEST_F(JavaBridgeTest, AThreadThatJavaDoesNotKnowIsNeverAttached) {
    std::thread([] {
        // An attached thread would get 1 here; 0 shows that the method was not run.
        EXPECT_EQ(JavaObject::CallStaticIntMethod("java/lang/Math", "abs", "(I)I", -1), 0);
        EXPECT_EQ(JavaString("text").data(), nullptr);
        EXPECT_EQ(JavaConverter::convert(std::vector<std::string>{"a"}), nullptr);
        EXPECT_EQ(JavaObject::m_env(), nullptr);
    }).join();
    EXPECT_EQ(log.count("Failed to get the environment using GetEnv()"), 4);
    EXPECT_EQ(log.count("Error getEnv"), 1);
}

TEST_F(JavaBridgeTest, CallsLeaveNoReferencesBehind) {
    // Outside a native method local references never die by themselves, so leaked texts would stay in Java's heap.
    JavaObject runtime(JavaObject::CallStaticObjectMethod("java/lang/Runtime", "getRuntime", "()Ljava/lang/Runtime;"));
    const auto usedBytes = [&] {
        JNIEnv* env = JavaObject::m_env();
        const auto ask = [&](const char* name) {
            return env->CallLongMethod(runtime.getObject(),
                                       env->GetMethodID(env->GetObjectClass(runtime.getObject()), name, "()J"));
        };
        for (int i = 0; i < 4; ++i) // Only every fourth collection leaves no dead objects in place.
            runtime.CallVoidMethod("gc", "()V");
        // Heap in use, comparable between calls only because the collections above come first.
        return ask("totalMemory") - ask("freeMemory");
    };
    constexpr int kCalls = 16;
    const std::string large(1 << 17, 'x');
    const jlong before = usedBytes();
    for (int i = 0; i < kCalls; ++i) {
        const RHDict record = RHDict::create();
        record.setString("text", large);
        AJavaStaticMethod method("java/util/Objects", "toString",
                                 "(Ljava/lang/Object;Ljava/lang/String;)Ljava/lang/String;");
        ASSERT_NE(method.argMap(record), nullptr);
        // toString gets null and so returns its second argument, which brings the large text back
        // to C++ as well.
        ASSERT_EQ(method.callString(0, nullptr, method.arg(large)).size(), large.size());
        // Empties the pool each round, so that objects waiting there don't count as leaks.
        GxAutoreleasePool::drain();
    }
    // The texts of 16 rounds take 16 * 131072 bytes, 2 MiB, at one byte a character. A single copy
    // leaked in each round would thus be twice the limit of 1 MiB.
    EXPECT_LT(usedBytes() - before, static_cast<jlong>(large.size()) * kCalls / 2);
}

TEST_F(JavaBridgeTest, AHandleIsAnsweredOnce) {
    const int32_t handle = JavaHandles::add(std::string("receiver"));
    // Asking for the wrong type yields nothing and leaves the entry in place, as the next line
    // shows.
    EXPECT_FALSE(JavaHandles::take<int>(handle));
    EXPECT_EQ(JavaHandles::find<std::string>(handle), "receiver");
    EXPECT_EQ(JavaHandles::take<std::string>(handle), "receiver");
    // A fresh number, so a late answer to the old handle can't reach the new receiver.
    EXPECT_NE(JavaHandles::add(std::string("next")), handle);
    EXPECT_FALSE(JavaHandles::take<std::string>(handle));
    EXPECT_FALSE(JavaHandles::find<std::string>(0));
    // Wrong type, already taken, and the number 0.
    EXPECT_EQ(log.count("Ignored an answer"), 3);
}

TEST_F(JavaBridgeTest, ATwinFindsItsPeerOnlyWhileThatLives) {
    const std::pair<const char*, JavaPeer::Twin> kinds[] = {
        {"com/tulvex/revhavengearmill/TestHost$IntTwin", JavaPeer::Twin::IntField},
        {"com/tulvex/revhavengearmill/TestHost$LongTwin", JavaPeer::Twin::LongField}};
    for (const auto& [className, kind] : kinds) {
        int owner = 0;
        JavaPeer* peer = JavaPeer::createPeer<JavaPeer>(&owner, className, kind);
        ASSERT_TRUE(peer);
        const int64_t handle = JavaPeer::handleOf(peer->getObject(), kind, "Test");
        ASSERT_EQ(JavaPeer::find(handle), peer);
        EXPECT_EQ(peer->getOwner(), &owner);
        peer->release();
        // A Java object may outlive its peer, so a stale handle has to give null instead of a
        // dangling pointer.
        EXPECT_EQ(JavaPeer::find(handle), nullptr);
    }
    EXPECT_EQ(JavaPeer::createPeer<JavaPeer>(nullptr, "java/lang/Object", JavaPeer::Twin::LongField), nullptr);
    EXPECT_EQ(log.count("GetFieldID returned NULL"), 1);
}

TEST_F(JavaBridgeTest, DictionariesBecomeJsonAndMaps) {
    EXPECT_EQ(JavaConverter::convert(mixedDictionary())->CallStringMethod("toString", kTextResult),
              R"({"name":"Rex 🦖","inner":{"score":"42"}})");
    EXPECT_EQ(JavaConverter::convert(GxDictionary::create())->CallStringMethod("toString", kTextResult), "{}");
    EXPECT_EQ(JavaConverter::convert(static_cast<GxDictionary*>(nullptr)), nullptr);

    JavaObject* map = JavaConverter::convertToMap(mixedDictionary());
    EXPECT_EQ(map->CallIntMethod(false, "size", "()I"), 3);
    const std::string entries = map->CallStringMethod("toString", kTextResult);
    // Searching for single entries keeps the test independent of the map's order.
    EXPECT_NE(entries.find("number=null"), std::string::npos) << entries;
    EXPECT_NE(entries.find(R"(inner={"score":"42"})"), std::string::npos) << entries;
}

TEST_F(JavaBridgeTest, ArraysKeepTheirOrderAndGaps) {
    GxArray* array = GxArray::create({GxString::create("a"), GxBool::create(true),
                                      GxArray::create({GxString::create("b")}), GxDictionary::create()});
    // The GxBool turns into null, but keeps its place so that later elements don't shift.
    EXPECT_EQ(describeArray(JavaConverter::convert(array)), "[a, null, [b], {}]");
    EXPECT_EQ(describeArray(JavaConverter::convert(std::vector<std::string>{"x", "", "🦖"})), "[x, , 🦖]");
    // A missing object would answer false here, so true proves that null became a real, empty
    // container.
    EXPECT_TRUE(JavaObject(JavaConverter::convertObj(nullptr)).CallBooleanMethod(false, "isEmpty", "()Z"));
}

TEST_F(JavaBridgeTest, AJavaMapBecomesADictionary) {
    const RHDict sent = RHDict::create();
    sent.setString("卵", "🥚");
    sent.data()->setObject("nothing", GxNull::create());
    jobject map = JavaObject::m_env()->NewLocalRef(JavaConverter::convertToMap(sent)->getObject());

    const RHDict received = JavaConverter::convertMap(map);
    EXPECT_EQ(received.count(), 2);
    EXPECT_EQ(received.getString("卵"), "🥚");
    // The null value must not cost the key.
    EXPECT_TRUE(received.hasObject("nothing"));
    EXPECT_EQ(JavaConverter::convertMap(nullptr), nullptr);
}

TEST_F(JavaBridgeTest, AnOnlineErrorAsksItsJavaObjectIfItHasOne) {
    EXPECT_EQ(game::Error::create(nullptr), nullptr);
    tulvex::QVError empty;
    EXPECT_EQ(empty.code(), 0);
    EXPECT_EQ(empty.description(), "<NULL>");

    // This class has a description, but no code.
    JavaObject cause;
    ASSERT_TRUE(cause.init("java/util/regex/PatternSyntaxException", "(Ljava/lang/String;Ljava/lang/String;I)V",
                           JavaString("No such player").data(), JavaString("").data(), 0));
    game::Error* error = game::Error::create(JavaObject::m_env()->NewLocalRef(cause.getObject()));
    EXPECT_EQ(error->description(), "No such player");
    EXPECT_EQ(error->code(), 0);
    // Code 0 comes from the failed lookup, not from Java; the log tells the two apart.
    EXPECT_GT(log.count("getCode"), 0);
}

} // namespace
