#pragma once

/// Phone or tablet, as decided at launch from the screen's size.
class DeviceInfo {
public:
    enum DeviceType { Tablet, Phone };

    DeviceInfo() = delete;

    static void setDeviceType(DeviceType type) { deviceType_ = type; }
    static DeviceType getDeviceType() { return deviceType_; }
    static bool isTabletDevice() { return deviceType_ == Tablet; }
    static bool isPhoneDevice() { return deviceType_ == Phone; }

private:
    static inline DeviceType deviceType_ = Phone;
};
