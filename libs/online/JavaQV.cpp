/*
 * Passes store calls to static methods of the Java class. Each callback is first put into
 * JavaHandles, and Java gets its number as a long to send back with the answer.
 */
#include "online/JavaQV.h"

#include "Jni/JavaHandles.h"
#include "Jni/JavaString.h"

namespace tulvex {
namespace {

constexpr const char* kJavaClass = "com/tulvex/revhavengearmill/jniQV";

template <class Callback>
jlong handleFor(Callback callback) {
    // The callback is stored under its exact type, one of the aliases in JavaQV.
    return JavaHandles::add(std::move(callback));
}

} // namespace

void JavaQV::getItems(ItemsCallback callback) {
    CallStaticMethod(kJavaClass, "getItemsJNI", "(J)V", handleFor(std::move(callback)));
}

void JavaQV::createTransaction(game::ItemData* item, int quantity, PaymentCallback callback) {
    CallStaticMethod(kJavaClass, "createTransactionJNI", "(Ljava/lang/Object;ILjava/lang/String;J)V", item->getObject(),
                     quantity, JavaString("").data(), handleFor(std::move(callback)));
}

void JavaQV::finishTransaction(const std::string& receipt) {
    // The temporary string lives until the call has returned.
    CallStaticMethod(kJavaClass, "finishTransactionJNI", "(Ljava/lang/String;)V", JavaString(receipt).data());
}

void JavaQV::retrieveUncompletedPurchases(OpenPurchaseCallback callback) {
    CallStaticMethod(kJavaClass, "retrieveUncompletedPurchasesJNI", "(J)V", handleFor(std::move(callback)));
}

JavaQV* JavaQV::create(void* owner) {
    return createPeer<JavaQV>(owner, kJavaClass, Twin::LongField);
}

JavaQV* JavaQV::getFieldObject(jobject twin) {
    // Reads the same long field that create names. A peer of another class gives null.
    return dynamic_cast<JavaQV*>(find(handleOf(twin, Twin::LongField, "JavaQV")));
}

} // namespace tulvex
