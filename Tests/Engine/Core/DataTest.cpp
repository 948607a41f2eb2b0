/*
 * Pins down the engine's plain helpers without a world: records written to JSON text and read
 * back, the wording of errors in damaged data, number formatting and conversion, and Euler angles.
 * The record types at the top serve the data tests; FIELDS names the members in the order in which
 * they are written, those of the base first.
 */
#include <gtest/gtest.h>

#include "Engine/Core/Fields.h"

namespace {

enum class Kind { Raw = 10, Cooked = 20 };
ENUM(Kind, Raw, Cooked)

struct Position {
    float x = 0, y = 0;
    FIELDS(Record, x, y)
};

struct BaseRecord : Record {
    std::string Name;
    FIELDS(Record, Name)
};

struct SaveRecord : BaseRecord {
    std::int64_t Ticks = 0;
    double TimeLeft = 0;
    float Energy = 0;
    Kind Type = Kind::Raw;
    std::vector<Position> Places;
    std::shared_ptr<BaseRecord> Inner;
    FIELDS(BaseRecord, Ticks, TimeLeft, Energy, Type, Places, Inner)
};

// Catches DataError alone; another exception passes through and fails the test.
std::string ErrorOf(auto action) {
    try {
        action();
    } catch (const DataError& error) {
        return error.what();
    }
    return "no error";
}

TEST(Data, KeepsEveryValueOfARecordExactly) {
    SaveRecord record;
    record.Name = "Kit \"the\" cook\n✓";
    // Above 2^53 a double cannot hold each whole number, so this one would lose its final 1 if it
    // went through a double.
    record.Ticks = 638'000'000'000'000'001;
    record.TimeLeft = std::numeric_limits<double>::infinity();
    record.Energy = 0.1f;
    record.Type = Kind::Cooked;
    record.Places = {{1, 2.5f}};

    const std::string text = WriteRecord(record).ToText();
    // JSON has no infinity, so it becomes text. Inner is still null here, yet is written as an
    // empty record.
    EXPECT_EQ(text,
              R"({"Name":"Kit \"the\" cook\n✓","Ticks":638000000000000001,"TimeLeft":"Infinity","Energy":0.1,"Type":20,)"
              R"("Places":[{"x":1.0,"y":2.5}],"Inner":{"Name":""}})");

    SaveRecord read;
    ReadRecord(read, Data::Parse(text));
    EXPECT_EQ(WriteRecord(read).ToText(), text);
    EXPECT_EQ(read.Energy, 0.1f);
}

TEST(Data, ReadsIntoARecordThatOthersHoldToo) {
    SaveRecord record;
    record.Inner = std::make_shared<BaseRecord>();
    record.Energy = 5;
    // A second owner shows that reading fills the existing object instead of replacing it.
    const auto shared = record.Inner;
    ReadRecord(record, Data::Parse(R"({"Inner":{"Name":"new"},"FromALaterVersion":[1,2]})"));
    EXPECT_EQ(shared->Name, "new");
    EXPECT_EQ(record.Energy, 5) << "absent members keep their values";
}

TEST(Data, SaysWhereAndWhatIsWrong) {
    SaveRecord record;
    const auto read = [&record](const char* text) { return ErrorOf([&] { ReadRecord(record, Data::Parse(text)); }); };
    EXPECT_EQ(read(R"({"Places":[{"x":1},{"x":"far"}]})"), "Places[1].x: expected a number, found the text \"far\"");
    EXPECT_EQ(read(R"({"Type":"Burnt"})"), "Type: expected one of Raw, Cooked, found the text \"Burnt\"");
    EXPECT_EQ(read(R"({"Name":1,"Name":2})"), "\"Name\" stands twice in the same place");
    EXPECT_EQ(read(R"({"Ticks":99999999999999999999})"), "Ticks: expected a whole number, found 1e+20");
    // The text has 8 characters, so the fault is found at column 9, just past its end.
    EXPECT_NE(read(R"({"Name":)").find("line 1, column 9"), std::string::npos) << read(R"({"Name":)");
    EXPECT_EQ(read(std::string(100'000, '[').c_str()), "nested deeper than 100");
}

TEST(Numbers, ReadTheSameEverywhere) {
    // As a double 2.675 lies slightly below its decimal form, so rounding the binary value would
    // give 2.67.
    EXPECT_EQ(Numbers::ToText(2.675, 2), "2.68");
    EXPECT_EQ(Numbers::ToText(-0.004, 2), "0.00");
    EXPECT_EQ(Numbers::ToText(0.1f), "0.1");
    EXPECT_EQ(Numbers::Grouped(-1234567), "-1,234,567");
    EXPECT_EQ(Numbers::Grouped(999, ' '), "999");
    EXPECT_EQ(Numbers::ToInt(std::nan("")), INT32_MIN);
    EXPECT_EQ(Numbers::ToInt(1e300), INT32_MAX);
    EXPECT_EQ(Numbers::ToLong(9.3e18), INT64_MAX);
    EXPECT_EQ(Numbers::RoundToInt(2.5), 2);
}

TEST(Math, AnglesComeBackAsTheyWereSet) {
    // Angles come back in the form they were given: -30 does not turn into 330, nor 350 into -10.
    for (const Vector3 angles : {Vector3(48, 0, 0), Vector3(-30, 350, 0), Vector3(10, 90, 200), Vector3(0, 180, 5)}) {
        const Vector3 back = Math::ToEuler(Math::FromEuler(angles));
        EXPECT_LT(glm::distance(back, angles), 0.01f) << angles.x << " " << angles.y << " " << angles.z;
    }
    // Left-handed: a turn by 90 degrees to the right looks along x; a positive pitch looks down.
    EXPECT_LT(glm::distance(Math::FromEuler({0, 90, 0}) * Math::Forward, Math::Right), 1e-6f);
    EXPECT_LT((Math::FromEuler({30, 0, 0}) * Math::Forward).y, 0);
    EXPECT_LT(glm::distance(Math::LookRotation({0, 0, -2}) * Math::Forward, -Math::Forward), 1e-6f);
}

}    // namespace
