#pragma once

class RHDict;

/// A save file with the cash of each purchase under its moment, which no two devices share, not even one that got the
/// files of the other. By it two saves of one player are compared: what one has bought and the other doesn't know of
/// comes along when they change places.
namespace BoughtCash {

void add(int amount);
/// Goes in with the open save pass, which holds the goods. A purchase that wasn't saved is delivered again.
void save();
void forgetUnsaved();
/// The cash that only the first knows of. From then on the second knows of it too.
int bring(const RHDict& from, const RHDict& to);

} // namespace BoughtCash
