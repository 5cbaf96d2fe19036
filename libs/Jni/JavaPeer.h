#pragma once

#include "Jni/JavaObject.h"

#include <cstdint>

/// A native object with a Java twin, through which Java's later answers find their receiver. The twin keeps the
/// peer's number from JavaHandles in its field `m_addr`.
///
/// A peer can die on the main thread while Java answers on another. So an exported callback reads `handleOf(twin)`,
/// and the task that it queues asks `find` for the peer.
class JavaPeer : public JavaObject {
public:
    enum class Twin {
        IntField, ///< Constructor "(I)V" is given the number; `m_addr` is an int.
        LongField ///< Constructor "()V"; `m_addr` is a long, filled in afterwards.
    };

    /// The caller owns the one reference. Null when the twin can't be made.
    template <typename Peer>
    static Peer* createPeer(void* owner, const char* className, Twin twin) {
        auto* peer = new Peer();
        if (peer->initTwin(owner, className, twin))
            return peer;
        peer->release();
        return nullptr;
    }

    /// 0 when it can't be read, which is logged under `logTag`.
    static int64_t handleOf(jobject object, Twin twin, const char* logTag);
    /// Null, and logged, when the peer is gone.
    static JavaPeer* find(int64_t handle);

    ~JavaPeer() override;

    void* getOwner() const { return owner_; }

private:
    bool initTwin(void* owner, const char* className, Twin twin);

    void* owner_ = nullptr;
    int32_t handle_ = 0;
};
