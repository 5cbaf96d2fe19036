#pragma once

#include "scene/GxNode.h"

/// The store's card of a cash pack or of the special offer.
class ShopCardCash : public GxNode {};
