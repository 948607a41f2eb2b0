#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct stb_vorbis;

/// A recording, read as far as somebody listens: numbers from -32768 to 32767, left and right in turn if it is stereo.
class SoundFile {
public:
    /// Of a content path with its ending. Throws a ContentError if the file is missing or damaged.
    explicit SoundFile(const std::string& path);

    bool IsStereo() const { return _channels == 2; }
    /// In a second.
    int Rate() const { return _rate; }
    /// In seconds.
    double Length() const { return _length; }

    void Seek(double seconds);
    /// What comes next; less at the end, and then nothing.
    std::vector<std::int16_t> Read(double seconds);
    /// The same, but after the end comes the start.
    std::vector<std::int16_t> ReadRound(double seconds);

private:
    std::unique_ptr<stb_vorbis, void (*)(stb_vorbis*)> _file;
    int _channels = 0, _rate = 0;
    double _length = 0;
};
