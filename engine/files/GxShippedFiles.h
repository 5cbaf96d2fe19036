#pragma once

/// The build lists every file that it puts into the resource root, with the sum of its bytes.
namespace GxShippedFiles {

/// Logs each file that is missing or isn't the one that was shipped. It reads them all, so it belongs on a background
/// thread.
void check();

} // namespace GxShippedFiles
