#pragma once

/// What is heard again and again, such as coins that drop into a purse, climbs instead of repeating itself.
namespace Melody {

/// Of its step-th sound, from 0: up the notes that fit the music of every place, and down again.
/// Sounds for it are an A.
float Pitch(int step);

}    // namespace Melody
