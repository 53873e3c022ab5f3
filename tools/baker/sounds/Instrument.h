#pragma once
#include "baker/sounds/Wave.h"
#include "base/Json.h"
#include <string_view>

namespace Quillmont::Bake {

struct Note {
    double pitch = 440;        ///< Hz
    double at = 0, length = 0; ///< seconds
    double gain = 1;
};

/// "C4", "F#5", "Bb3", or a number of Hz.
double PitchOf(std::string_view name);

/// How a note sounds: what swings, how it begins and ends, how its pitch bends, what a filter takes away.
class Instrument {
public:
    static Instrument Read(const Base::Json& json);
    void Play(const Note& note, double pan, Wave& to) const;

private:
    struct Partial {
        double ratio = 1, level = 1, decay = 1; ///< of the pitch, of the loudness, of the time to fade
    };
    struct Bend {
        double at = 0, semitones = 0;
    };
    enum class ESource { Partials, String, Noise };

    std::vector<float> Swing(const Note& note, std::size_t length) const;
    void AddPartials(const Note& note, std::vector<float>& to) const;
    void AddString(const Note& note, std::vector<float>& to) const;
    void AddNoise(const Note& note, std::vector<float>& to) const;
    void Filter(const Note& note, std::vector<float>& samples) const;
    double BendAt(double seconds) const;

    ESource _source = ESource::Partials;
    std::vector<Partial> _partials;
    std::vector<Bend> _bends;
    double _attack = 0.003, _decay = 1, _sustain = 0, _release = 0.08;
    double _vibratoRate = 0, _vibratoDepth = 0;
    double _detune = 0;                ///< cents between two voices that play together
    double _bright = 0.5;              ///< of a string
    double _lowFrom = 0, _lowTo = 0;   ///< nothing above these Hz, from the start to the end of the decay
    double _highFrom = 0, _highTo = 0; ///< nothing below these
    double _resonance = 0.7;
    bool _followsPitch = false; ///< filters are given as factors of the pitch
};

} // namespace Quillmont::Bake
