/*
 * Lengths of time in seconds, each built from the shorter one.
 */
#pragma once

constexpr int kSecondsPerMinute = 60;
constexpr int kSecondsPerHour = 60 * kSecondsPerMinute;
constexpr int kSecondsPerDay = 24 * kSecondsPerHour;
constexpr int kSecondsPerWeek = 7 * kSecondsPerDay;
