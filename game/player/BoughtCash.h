#pragma once

class RHDict;

/// A save file with the cash that was ever bought on each device, anew after each installation. By it two saves of one
/// player are compared: what one has bought and the other doesn't know of comes along when they change places.
namespace BoughtCash {

/// Goes in with the open save pass.
void add(int amount);
/// The cash that only the first knows of. From then on the second knows of it too.
int bring(const RHDict& from, const RHDict& to);

} // namespace BoughtCash
