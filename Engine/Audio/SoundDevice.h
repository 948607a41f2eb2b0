#pragma once
#include <cstdint>
#include <map>
#include <memory>

struct ALCcontext_struct;
struct ALCdevice_struct;
struct Voice;

/// The machine's loudspeakers.
class SoundDevice {
public:
    /// Null, and a line in the log, if there are none.
    static std::unique_ptr<SoundDevice> Open();
    SoundDevice(const SoundDevice&) = delete;
    ~SoundDevice();

    void Begin(const Voice& voice);
    /// Its volume, pitch or place is another one now. Nothing happens if it has rung out.
    void Change(const Voice& voice);
    void Stop(std::int32_t voice);
    void SetPaused(bool isPaused);
    /// Frees what has rung out.
    void Tidy();

private:
    SoundDevice(ALCdevice_struct* device, ALCcontext_struct* context) : _device(device), _context(context) {}
    unsigned BufferOf(const Voice& voice);

    ALCdevice_struct* _device;
    ALCcontext_struct* _context;
    std::map<std::int32_t, unsigned> _sources;    // by voice
    std::map<std::int32_t, unsigned> _buffers;    // by clip
};
