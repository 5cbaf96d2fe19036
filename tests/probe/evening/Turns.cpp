#include "probe/evening/Turns.h"

#include "Jni/JavaBridge.h"

#include <thread>

namespace {

JavaVM* callersJava() {
    JNIEnv* env = nullptr;
    JavaVM* java = nullptr;
    if (getEnv(&env))
        env->GetJavaVM(&java);
    return java;
}

} // namespace

Turns::Turns(std::function<void()> story) {
    std::thread([this, story = std::move(story), java = callersJava()] {
        // What the story asks of the game may be asked of Java in turn: the time, for one.
        if (void* env = nullptr; java)
            java->AttachCurrentThreadAsDaemon(&env, nullptr);
        awaitTurn(/*ofStory*/ true);
        story();
    }).detach();
}

std::string Turns::nextMove() {
    giveTurn(/*toStory*/ true);
    awaitTurn(/*ofStory*/ false);
    return move_;
}

void Turns::make(std::string move) {
    move_ = std::move(move);
    giveTurn(/*toStory*/ false);
    awaitTurn(/*ofStory*/ true);
}

void Turns::awaitTurn(bool ofStory) {
    std::unique_lock lock(mutex_);
    turnChanged_.wait(lock, [&] { return isStorysTurn_ == ofStory; });
}

void Turns::giveTurn(bool toStory) {
    const std::lock_guard lock(mutex_);
    isStorysTurn_ = toStory;
    turnChanged_.notify_one();
}
