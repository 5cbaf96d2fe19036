#pragma once

#include "ext/RHDict.h"

/// What was promised to who began a purchase, on disk by product id: the store may report a payment only at the next
/// launch, when the event that made the offer is gone.
namespace OffersBeingBought {

/// An offer, and the event whose page made it, if one did. It is on disk when this returns.
void add(const std::string& productId, const std::string& offerId, const RHDict& offer, const std::string& eventId);
/// A pack of cash, as large as its card says.
void addPack(const std::string& productId, int quantity);
/// The offer's "id", "offerData" and "event", or the pack's "quantity"; empty when there is none.
RHDict find(const std::string& productId);
/// Goes in with the open save pass.
void remove(const std::string& productId);

} // namespace OffersBeingBought
