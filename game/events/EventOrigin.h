#pragma once

#include <string_view>

class GxDictionary;
class RHDict;

/// Other players can write to a player's message folder, so an event that came from there may touch neither his account
/// nor his saved game. The origin is an entry of the event, and so is saved and copied with it.
namespace EventOrigin {

/// Marks the event and, at any depth, every button, rule, consequence and offer in it, since each of these can be
/// handed to the action interpreter on its own. Whatever origin the sender wrote is replaced.
void markAsMessage(GxDictionary* event);
bool isMessage(const RHDict& data);
/// Whether the action may run for the button, rule or offer that `actionData` describes.
bool allows(const RHDict& actionData, std::string_view action);

} // namespace EventOrigin
