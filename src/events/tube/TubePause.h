#pragma once

// After a run has begun the next free one has to wait. Until then a run costs coins: the full price at first, and less
// after a while.
struct TubePause {
    int fullPriceSeconds = 1800, reducedPrice = 50;
    int seconds = 3600, fullPrice = 100;

    static TubePause Get();     // as the setting says: "1800:50,3600:100"
    static int SecondsSince();  // the last run has begun; the whole pause and more when there was none

    int PriceAfter(int elapsed) const { return elapsed < fullPriceSeconds ? fullPrice : reducedPrice; }
};
