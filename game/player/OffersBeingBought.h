#pragma once

#include "ext/RHDict.h"

/// The offers whose purchase was begun, on disk by product id: the store may report a payment only at the next launch,
/// when the event that made the offer is gone.
namespace OffersBeingBought {

/// It is on disk when this returns.
void add(const std::string& productId, const std::string& offerId, const RHDict& offer);
/// The offer's "id" and its "offerData"; empty when there is none.
RHDict find(const std::string& productId);
/// Goes in with the open save pass.
void remove(const std::string& productId);

} // namespace OffersBeingBought
