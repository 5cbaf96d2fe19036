#pragma once

#include "Jni/JavaPeer.h"

/// The peer of an instance of the attribution service's Java class. AdjustAnalytics itself gets by with static calls.
class JavaAdjust : public JavaPeer {
public:
    static constexpr const char* kLogTag = "JavaAdjust";

    /// The caller owns the one reference. Null when the twin can't be made.
    static JavaAdjust* create(void* owner) {
        return createPeer<JavaAdjust>(owner, "com/tulvex/revhavengearmill/jniAdjust", Twin::LongField);
    }

    /// Null when the twin's peer is gone. Main thread only.
    static JavaAdjust* getFieldObject(jobject twin) {
        return dynamic_cast<JavaAdjust*>(find(handleOf(twin, Twin::LongField, kLogTag)));
    }
};
