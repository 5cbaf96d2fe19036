#pragma once

#include "Jni/JavaPeer.h"
#include "online/GameTypes.h"

class GxDictionary;

namespace tulvex {

/// The device's store, which the Java class jniQV reaches. Answers come on the main thread, in a later frame.
class JavaQV : public JavaPeer {
public:
    /// What the store gives for a payment.
    struct Proof {
        std::string transactionId, receipt, signature;
    };

    // What waits in JavaHandles for an answer
    using InitialiseCallback = std::function<void(bool)>;
    using ItemsCallback = game::Callback<GxArray*>;
    using PaymentCallback = std::function<void(bool success, const Proof&)>;
    using NotificationCallback = std::function<void(GxDictionary*)>;
    using OpenPurchaseCallback = std::function<void(const Proof&)>;

    static void getItems(ItemsCallback callback);
    static void createTransaction(game::ItemData* item, int quantity, PaymentCallback callback);
    static void finishTransaction(const std::string& receipt);
    /// Reports the oldest purchase that was paid and not finished. Without one there is no answer.
    static void retrieveUncompletedPurchases(OpenPurchaseCallback callback);

    /// The caller owns the one reference. Null when there is no twin.
    static JavaQV* create(void* owner);
    /// The peer of a twin; null when it has none.
    static JavaQV* getFieldObject(jobject twin);
};

} // namespace tulvex
