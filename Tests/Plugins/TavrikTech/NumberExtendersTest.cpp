/*
 * Pins down how the number helpers clamp, round and write numbers, mostly with tables of input and
 * expected text. The helpers differ in small ways by type, in how they treat halves, which
 * suffixes they use and whether they cut or round, and the rows are picked to sit on those
 * borders.
 */
#include <gtest/gtest.h>

#include "Plugins/TavrikTech/Extenders/DoubleExtender.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"
#include "Plugins/TavrikTech/Extenders/Int64Extender.h"
#include "Plugins/TavrikTech/Extenders/SingleExtender.h"

namespace {
constexpr double Infinity = std::numeric_limits<double>::infinity();
constexpr double NotANumber = std::numeric_limits<double>::quiet_NaN();
constexpr std::int64_t Largest = std::numeric_limits<std::int64_t>::max();
}    // namespace

TEST(NumberExtenders, ClampEvenBetweenSwappedBounds) {
    // With the bounds swapped, the lower one is tested first: 5 is below 10 and becomes 10, while
    // 15 passes that test, exceeds 0 and becomes 0.
    EXPECT_EQ(Int32Extender::Range(5, 10, 0), 10);
    EXPECT_EQ(Int32Extender::Range(15, 10, 0), 0);
    EXPECT_EQ(Int64Extender::RangeMin(Largest - 1, Largest), Largest);
    EXPECT_EQ(SingleExtender::RangeMin(0.5f, 1), 1);
    EXPECT_EQ(SingleExtender::RangeMax(0.5f, 1), 0.5f);
    // Comparisons with NaN are false, so clamping passes it through, while the range check below
    // rejects it.
    EXPECT_TRUE(std::isnan(SingleExtender::Range(float(NotANumber), 0, 1)));
    EXPECT_FALSE(DoubleExtender::InRange(NotANumber, 0, 1));
    EXPECT_TRUE(Int32Extender::InRange(20, 10, 20));
    EXPECT_FALSE(Int32Extender::InRange(21, 10, 20));
}

TEST(NumberExtenders, RoundToMultiples) {
    // Whole numbers round halves away from zero, so 15 becomes 20 and -15 becomes -20. A step of 0
    // leaves the value as it is.
    struct {
        int value, nearest, rounded;
    } whole[] = {{15, 10, 20}, {-15, 10, -20}, {14, 10, 10}, {7, 5, 5}, {8, 5, 10}, {8, 0, 0}};
    for (const auto& row : whole) {
        EXPECT_EQ(Int32Extender::RoundToNearest(row.value, row.nearest), row.rounded) << row.value;
        EXPECT_EQ(Int64Extender::RoundToNearest(row.value, row.nearest), row.rounded) << row.value;
    }
    // Here halves go to the even multiple: 1.25 / 0.5 is 2.5, which becomes 2 steps, or 1; 1.75 /
    // 0.5 is 3.5, which becomes 4 steps, or 2.
    struct {
        float value, precision, rounded;
    } fractions[] = {{2.5f, 1, 2},     {3.5f, 1, 4},     {-2.5f, 1, -2},    {2.6f, 1, 3},
                     {1.25f, 0.5f, 1}, {1.75f, 0.5f, 2}, {7.3f, 0.5f, 7.5f}};
    for (const auto& row : fractions)
        EXPECT_EQ(SingleExtender::Round(row.value, row.precision), row.rounded) << row.value;
    // A precision of 0 is not caught as it is for whole numbers; 0 / 0 gives NaN.
    EXPECT_TRUE(std::isnan(SingleExtender::Round(0, 0)));
}

TEST(NumberExtenders, ShortenCountsAndPrices) {
    // Digits are cut, not rounded: 1,999 gives 1.9k. Yet 19,999,999 gives 20.0m, which fits a
    // value held as a 32-bit float, where the nearest one is 20,000,000. Negative numbers are
    // written out in full.
    struct {
        std::int64_t value;
        const char *one, *two;
    } rows[] = {
        {-1'234'567, "-1234567", "-1234567"},
        {999, "999", "999"},
        {1'000, "1.0k", "1.00k"},
        {1'099, "1.0k", "1.09k"},
        {1'999, "1.9k", "1.99k"},
        {999'999, "999.9k", "999.99k"},
        {1'000'000, "1.0m", "1.00m"},
        {19'999'999, "20.0m", "20.00m"},
        {2'147'483'647, "2147.4m", "2147.48m"},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(Int32Extender::ToShortString(std::int32_t(row.value)), row.one);
        EXPECT_EQ(Int32Extender::ToShortString(std::int32_t(row.value), true), row.two);
        // From a billion on the two types part ways: the 32-bit helper stays with "m", as in
        // 2147.48m, while the 64-bit one changes to "M".
        if (row.value < 1'000'000'000) {
            EXPECT_EQ(Int64Extender::ToShortString(row.value, true), row.two);
        }
    }
    EXPECT_EQ(Int64Extender::ToShortString(999'999'999), "1000.0m");
    EXPECT_EQ(Int64Extender::ToShortString(1'234'567'890, true), "1.23M");
    EXPECT_EQ(Int64Extender::ToShortString(1'000'000'000'000), "1.0B");
    // "B" stands for 10^12 here. The odd .16 in the line below again fits float precision: near
    // 922,337,203 floats are 64 apart, and the nearest is 922,337,216.
    EXPECT_EQ(Int64Extender::ToShortString(Largest), "9223372.0B");
    EXPECT_EQ(Int64Extender::ToShortString(Largest, true), "9223372.16B");
}

TEST(NumberExtenders, ShortenVeryLargeAmounts) {
    // Below 1,000, and for negative numbers, the value is rounded and gets no suffix; above that,
    // digits are cut, so 2.5e9 without decimals is 2B. "B" means 10^9 here, unlike in
    // Int64Extender. From 10^15 letter pairs count up in steps of a thousand: aa is 10^15 and az,
    // 25 steps on, 10^90, so 5e92 is 500.0az. At 10^93 the pairs give way to an exponent.
    struct {
        double value;
        int decimals;
        bool always;
        const char* text;
    } rows[] = {
        {999.4, 1, false, "999"},
        {999.5, 1, false, "1,000"},
        {-1234.5, 1, false, "-1,235"},
        {1000, 1, false, "1.0K"},
        {999'999.999, 1, false, "999.9K"},
        {1e6, 1, false, "1.0M"},
        {5e92, 1, false, "500.0az"},
        {NotANumber, 1, false, "NaN"},
        {Infinity, 1, false, "Infinity"},
        {-Infinity, 1, false, "-Infinity"},
        {999.95, 1, true, "1,000.0"},
        {1234.5678, 2, false, "1.23K"},
        {123'456.789, 3, false, "123.456K"},
        {2.5e9, 0, false, "2B"},
        {1.5e15, 2, false, "1.50aa"},
        {1e93, 2, false, "1.00E+093"},
    };
    for (const auto& row : rows)
        EXPECT_EQ(DoubleExtender::ToShortString(row.value, row.decimals, row.always), row.text);
}

TEST(NumberExtenders, WriteNumbersInOtherWays) {
    EXPECT_EQ(Int32Extender::ToSpaceCurrency(1'234'567), "1 234 567");
    EXPECT_EQ(Int32Extender::ToSpaceCurrency(-1'234), "-1 234");
    EXPECT_EQ(Int64Extender::ToCommaCurrency(Largest), "9,223,372,036,854,775,807");
    EXPECT_EQ(Int32Extender::ToCommaCurrency(-123), "-123");
    EXPECT_EQ(DoubleExtender::ToSpacedString(1'234'567.5), "1 234 568");
    EXPECT_EQ(DoubleExtender::ToSpacedString(0.5), "1");

    // These texts are limited to 0 to 9999: values outside go to the nearer end, fractions are cut
    // and NaN becomes 0.
    EXPECT_EQ(Int32Extender::ToStringNoAlloc(-4), "0");
    EXPECT_EQ(Int64Extender::ToStringNoAlloc(Largest), "9999");
    EXPECT_EQ(DoubleExtender::ToStringNoAlloc(12.9), "12");
    EXPECT_EQ(DoubleExtender::ToStringNoAlloc(NotANumber), "0");

    // Roman numerals exist here for 1 to 3999 only; other input gives an empty text. The fraction
    // is cut first, so 3999.9 still counts as 3999 and 0.5 as nothing.
    struct {
        double value;
        const char* text;
    } roman[] = {
        {0, ""},    {-1, ""},        {0.5, ""}, {4, "IV"}, {12.7, "XII"}, {1994, "MCMXCIV"}, {3999.9, "MMMCMXCIX"},
        {4000, ""}, {NotANumber, ""}};
    for (const auto& row : roman) EXPECT_EQ(DoubleExtender::ToRomanString(row.value), row.text);
}
