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
    /// Reads on in long sounds, and frees what has rung out.
    void Step();

private:
    class Stream;

    SoundDevice(ALCdevice_struct* device, ALCcontext_struct* context);
    unsigned BufferOf(const Voice& voice);

    ALCdevice_struct* _device;
    ALCcontext_struct* _context;
    std::map<std::int32_t, unsigned> _sources;    // by voice
    std::map<std::int32_t, Stream> _streams;      // by voice, if it is long
    std::map<std::int32_t, unsigned> _buffers;    // by clip
};
