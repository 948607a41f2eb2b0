/*
 * Checks how components in a scene are paired with saved records by their guid, and how a guid is
 * read from text. Saved builds its records out of JSON text, so both tests go through the reading
 * of guids as well.
 */
#include "Plugins/TavrikTech/Utils/TGuid.h"

#include "Tests/TestWorld.h"

namespace {

struct BarrelRecord : TGuidObject {
    int apples = 0;
    FIELDS(TGuidObject, apples)
};

class Barrel : public TGuidComponent {
public:
    std::shared_ptr<BarrelRecord> record;
    FIELDS(TGuidComponent)
};
COMPONENT(Barrel)

std::shared_ptr<BarrelRecord> Saved(const std::string& guid, int apples) {
    auto record = std::make_shared<BarrelRecord>();
    ReadRecord(*record,
               Data::Parse(R"({"TGuid":{"_value":")" + guid + R"("},"apples":)" + std::to_string(apples) + "}"));
    return record;
}

}    // namespace

TEST(TGuid, PairsBarrelsWithTheirSavedApples) {
    TestWorld world;
    world.Write("Cellar", R"({
        "/A": { "Barrel": { "_tGuid": { "_value": "0b7f9a52-3c41-4c6e-9d1a-5f0e2b8c7d61" } } },
        "/New": { "Barrel": { "_tGuid": { "_value": "11111111-3c41-4c6e-9d1a-5f0e2b8c7d61" } } },
        "/B": { "Barrel": { "_tGuid": { "_value": "22222222-3c41-4c6e-9d1a-5f0e2b8c7d61" } } }
    })");
    const auto barrels = Instantiate(Content::Load<SceneObject>("Cellar")).AllInChildren<Barrel>();
    const std::vector saved{Saved("22222222-3c41-4c6e-9d1a-5f0e2b8c7d61", 2),
                            Saved("33333333-3c41-4c6e-9d1a-5f0e2b8c7d61", 3),    // its barrel is no more
                            Saved("{0B7F9A523C414C6E9D1A5F0E2B8C7D61}", 1),
                            Saved("22222222-3c41-4c6e-9d1a-5f0e2b8c7d61", 4)};

    // The result has one record for each barrel, in the order of the barrels. The guid with 3s has
    // no barrel and is dropped, and of the two records with 2s the first one wins. The barrel with
    // 1s has no record, so it gets a fresh one with its own guid and 0 apples.
    const auto loaded =
        TGuid::LoadProfile(barrels, saved, [](Barrel& barrel, const auto& record) { barrel.record = record; });

    ASSERT_EQ(loaded.size(), 3u);
    // This compares pointers, so the barrel holds the saved record itself. Capitals, braces and
    // missing dashes do not keep the guids from matching.
    EXPECT_EQ(barrels[0]->record, saved[2]);
    EXPECT_EQ(barrels[2]->record, saved[0]);
    EXPECT_EQ(barrels[1]->record->apples, 0);
    EXPECT_EQ(WriteRecord(*loaded[1]).ToText(),
              R"({"TGuid":{"_value":"11111111-3c41-4c6e-9d1a-5f0e2b8c7d61"},"apples":0})");
}

TEST(TGuid, TakesWhatIsNoGuidForZero) {
    // Among these are a guid one digit short, a wrong separator, letters outside hexadecimal and a
    // brace closed by a parenthesis. Each is read as the zero guid, without an exception.
    for (const char* text : {"", "abc", "0b7f9a52-3c41-4c6e-9d1a-5f0e2b8c7d6", "0b7f9a52+3c41-4c6e-9d1a-5f0e2b8c7d61",
                             "zzzzzzzz-3c41-4c6e-9d1a-5f0e2b8c7d61", "{0b7f9a52-3c41-4c6e-9d1a-5f0e2b8c7d61)"}) {
        EXPECT_EQ(Saved(text, 0)->TGuid.Guid(), TGuid::Value{}) << text;
    }
}
