#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <set>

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
    /// It fades at once, as a cut would be heard as a click.
    void Stop(std::int32_t voice);
    void SetPaused(bool isPaused);
    /// Reads on in long sounds, fades those that were stopped, and frees what has rung out.
    void Step(double seconds);

private:
    class Stream;

    SoundDevice(ALCdevice_struct* device, ALCcontext_struct* context);
    unsigned BufferOf(const Voice& voice);
    void Fade(std::int32_t voice, double seconds);

    ALCdevice_struct* _device;
    ALCcontext_struct* _context;
    std::map<std::int32_t, unsigned> _sources;    // by voice
    std::map<std::int32_t, Stream> _streams;      // by voice, if it is long
    std::map<std::int32_t, unsigned> _buffers;    // by clip
    std::set<std::int32_t> _stopped;              // voices that fade
};
