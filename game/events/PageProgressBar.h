#pragma once

class GxNode;
class GxSprite;
class RHDict;

/// The bar behind a text zone of an event's page. It is as full as the label says ("12/50", "75%"), or shows what is
/// left of the zone's period.
GxNode* addPageProgressBar(const RHDict& zone, const GxSprite& piece, const GxNode& label);
