#pragma once

// Reports errors of the log to the maker.
// Not built: error reports
class AppLogCollector {
public:
    static void Initialize(bool /*errors*/, bool /*exceptions*/, bool /*asserts*/, bool /*warnings*/, bool /*debug*/) {}
    static void EnableRemoteReport(bool /*enable*/) {}
};
