/*
 * Holds small named values in memory and saves them as text in the data folder. The store reads
 * the file once, while it is constructed, and begins empty if there is none. Getters look only at
 * memory and give the caller's default for what is absent. Setters and deletions raise a flag, and
 * Flush writes the whole set if that flag is up.
 */
#include "Engine/System/Preferences.h"

#include "Engine/Core/Fields.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/System/Application.h"
#include "Engine/System/Files.h"

namespace {

struct Store {
    Data values = Data::Members();
    bool isChanged = false;

    Store() {
        const auto text = Files::Read(Path());
        if (!text) return;
        try {
            Data read = Data::Parse(*text);
            // The result is dropped: if this call throws a DataError, values keeps the empty
            // members it began with.
            read.Fields();
            values = std::move(read);
        } catch (const DataError& error) {
            Log::Warning(std::string("The preferences could not be read and start anew: ") + error.what());
        }
    }
    static std::string Path() { return Application::DataFolder() + "/preferences"; }

    void Set(std::string_view key, Data value) {
        values.Set(key, std::move(value));
        isChanged = true;
    }
};
PerWorld<Store> store;

/// A value of another kind, as a damaged file may hold, counts as absent.
template <class T, class Read>
T Get(std::string_view key, T otherwise, Read read) {
    const Data* value = store->values.Find(key);
    if (!value) return otherwise;
    try {
        return read(*value);
    } catch (const DataError&) {
        return otherwise;
    }
}

}    // namespace

namespace Preferences {

bool Has(std::string_view key) { return store->values.Find(key); }

int GetInt(std::string_view key, int otherwise) {
    return Get(key, otherwise, [](const Data& data) { return int(ReadWhole(data, INT32_MIN, INT32_MAX)); });
}
float GetFloat(std::string_view key, float otherwise) {
    return Get(key, otherwise, [](const Data& data) { return float(data.Number()); });
}
std::string GetText(std::string_view key, std::string_view otherwise) {
    return Get(key, std::string(otherwise), [](const Data& data) { return data.Text(); });
}

void SetInt(std::string_view key, int value) { store->Set(key, value); }
void SetFloat(std::string_view key, float value) { store->Set(key, FieldOf<float>::Write(value)); }
void SetText(std::string_view key, std::string_view value) { store->Set(key, std::string(value)); }

void Delete(std::string_view key) {
    // The fields are copied, filtered and put back whole. A key that was not there still marks the
    // store as changed.
    Data::Members rest = store->values.Fields();
    std::erase_if(rest, [key](const auto& member) { return member.first == key; });
    store->values = std::move(rest);
    store->isChanged = true;
}

void DeleteAll() {
    store->values = Data::Members();
    store->isChanged = true;
}

void Flush() {
    // The flag is lowered before the write and raised again if that fails, so the next Flush tries
    // once more.
    if (!std::exchange(store->isChanged, false)) return;
    try {
        Files::Write(Store::Path(), store->values.ToText());
    } catch (const std::exception& error) {
        store->isChanged = true;
        Log::Warning(std::string("The preferences could not be saved: ") + error.what());
    }
}

}    // namespace Preferences
