#include "brand/NewsReportTV.h"

#include "base/GxLog.h"

NewsReportTV* NewsReportTV::create() {
    GX_NOT_BUILT();
    return nullptr;
}
