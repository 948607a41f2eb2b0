/*
 * Builds the JSON text of an island: fixed buildings in the middle and a grid of things to gather
 * around them. The text grows piece by piece, so commas and closing braces are split between the
 * literals, the guid helper and the last line.
 */
#pragma once
#include <string>

/// The content file of an island with work for six: 128 things to gather round a pot, storages, workshops and a site.
inline std::string BusyIsland() {
    // Closes three braces: the guid, the component and the piece that the caller left open. The
    // number has to differ from piece to piece, so that no two share a guid.
    const auto guid = [](const char* type, int number) {
        return ", \"" + std::string(type) + R"(": { "_tGuid": { "_value": "00000000-0000-0000-0000-00000000000)" +
               std::to_string(number) + R"(" } } })";
    };
    std::string json = R"({
        "GameLevel": { "_type": "Expedition", "_spawnPosition": "/Spawn" },
        "/Spawn": {},
        "/Ground": { "at": [0, -0.5, 0], "layer": "Terrain.Ground", "BoxCollider": { "size": [90, 1, 90] } },
        "/Pot": { "is": "Cooking/Pot", "at": [-8, 0, -6], "turn": 180 },
        "/Storehouse": { "is": "Storages/Storehouse", "at": [8, 0, 7], "turn": 180)" +
                       guid("Storage", 1) + R"(,
        "/Larder": { "is": "Storages/Larder", "at": [8, 0, -6], "turn": 180)" +
                       guid("Storage", 2) + R"(,
        "/Workshop": [
            { "is": "Factories/Workshop", "at": [-9, 0, 7], "turn": 180)" +
                       guid("Factory", 3) + R"(,
            { "is": "Factories/Workshop", "at": [-0.5, 0, 9], "turn": 180)" +
                       guid("Factory", 4) + R"(
        ],
        "/Site": { "is": "Sites/StoneBin", "at": [0, 0, -9], "turn": 180)" +
                       guid("BuildingInteractableManual", 5);
    const char* const kinds[] = {"Tree", "Rock", "Reed", "Bush"};
    int count = 0;
    for (int x = -33; x <= 33; x += 6) {
        for (int z = -33; z <= 33; z += 6) {
            // Twelve by twelve points make 144, and the 4 * 4 in the middle are left free for the
            // buildings, which leaves 128.
            if (std::abs(x) < 12 && std::abs(z) < 12) continue;
            // Adding 396 keeps the sum positive, as a negative index would miss the array. The
            // corner -33, -33 gives 264 / 6 = 44, a Tree; one step in x moves on by one kind, one
            // in z by three.
            const char* const kind = kinds[(x + 3 * z + 396) / 6 % 4];
            json += ", \"/" + std::string(kind) + std::to_string(++count) + R"(": { "is": "Nodes/)" + kind + R"(", "at": [)" +
                    std::to_string(x) + ", 0, " + std::to_string(z) + "] }";
        }
    }
    return json + "}";
}
