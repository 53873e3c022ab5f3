/*
 * Turns a JSON description into an instrument and mixes its notes into a stereo wave. Read fills
 * the settings; after that nothing in an instrument changes, so one can play many notes. Play
 * finds which stretch of the wave a note covers, has Swing make that many mono samples, then
 * shapes their beginning and end and pans them. Swing runs one of three sources and sends the
 * result through Filter. The noise is seeded from the note, so the same note gives the same
 * samples on each run.
 */
#include "baker/sounds/Instrument.h"
#include "base/Error.h"
#include <algorithm>
#include <array>
#include <cmath>

namespace Quillmont::Bake {

using Base::Json;

namespace {

constexpr double TWO_PI = 6.283185307179586;

/// A table keeps the same numbers on every machine and is quick.
float Sine(double turns) {
    constexpr int SIZE = 4096;
    // One entry more than SIZE, so that index + 1 still exists when index is 4095.
    static const std::array<float, SIZE + 1> table = [] {
        std::array<float, SIZE + 1> values{};
        for (int i = 0; i <= SIZE; ++i)
            values[static_cast<std::size_t>(i)] = static_cast<float>(std::sin(TWO_PI * i / SIZE));
        return values;
    }();
    // Whole turns drop out, so a phase may grow without end: both 1.75 and -0.25 land on place
    // 3072, where the sine is -1.
    const double place = (turns - std::floor(turns)) * SIZE;
    const auto index = static_cast<std::size_t>(place);
    const auto part = static_cast<float>(place - static_cast<double>(index));
    return table[index] + (table[index + 1] - table[index]) * part;
}

class Hiss {
public:
    // A state of zero would stay zero for good under shifts and xor, so the lowest bit is forced
    // on. Seeds 6 and 7 therefore give the same noise.
    explicit Hiss(std::uint32_t seed) : _state(seed | 1) {}
    float Next() {
        _state ^= _state << 13;
        _state ^= _state >> 17;
        _state ^= _state << 5;
        // Read as a signed number, the state covers both halves, and the quotient lies between -1
        // and 1.
        return static_cast<float>(static_cast<std::int32_t>(_state)) / 2147483648.0f;
    }

private:
    std::uint32_t _state;
};

/// Passes what lies below or above a frequency that may move while it runs.
class MovingFilter {
public:
    // Low and High each advance the state by one sample, so a filter object must serve one of them
    // only, called once for each sample in order.
    float Low(float sample, double frequency, double resonance) {
        Step(sample, frequency, resonance);
        return static_cast<float>(_low);
    }
    float High(float sample, double frequency, double resonance) {
        return static_cast<float>(Step(sample, frequency, resonance));
    }

private:
    double Step(float sample, double frequency, double resonance) {
        // The tangent runs off to infinity at half the sample rate, hence the limit of 0.45. The
        // damping k is the inverse of the resonance: 0.7 gives about 1.43, nearly flat, and larger
        // values ring at the frequency.
        const double g = std::tan(TWO_PI / 2 * std::clamp(frequency, 20.0, SAMPLE_RATE * 0.45) / SAMPLE_RATE),
                     k = 1 / resonance;
        // Solves the loop for this very sample instead of using the last output, which keeps the
        // filter steady while the frequency moves.
        const double high = (sample - (k + g) * _first - _second) / (1 + g * (g + k));
        const double band = g * high + _first;
        _low = g * band + _second;
        // The two states carry over to the next sample; _first must be renewed after band was
        // taken from its old value.
        _first = g * high + band;
        _second = g * band + _low;
        return high;
    }
    double _first = 0, _second = 0, _low = 0;
};

// A single number stands for both ends, which makes a sweep that stays where it is.
void ReadPair(const Json& json, double& from, double& to) {
    from = json.IsArray() ? json[0].AsDouble() : json.AsDouble();
    to = json.IsArray() ? json[1].AsDouble() : from;
}

} // namespace

double PitchOf(std::string_view name) {
    if (name.empty()) throw Base::Error("a note without a name");
    if (std::isdigit(static_cast<unsigned char>(name[0]))) return std::stod(std::string(name));
    // The place of a letter is its number of semitones above C, with blanks for the black keys: D
    // is 2, F is 5, A is 9. A blank would be found as well, so it is refused by hand below.
    constexpr std::string_view LETTERS = "C D EF G A B";
    const std::size_t letter = LETTERS.find(name[0]);
    if (letter == std::string_view::npos || name[0] == ' ') throw Base::Error("no such note: " + std::string(name));
    int steps = static_cast<int>(letter);
    std::size_t at = 1;
    if (at < name.size() && name[at] == '#') ++steps, ++at;
    else if (at < name.size() && name[at] == 'b') --steps, ++at;
    // Exactly one digit must remain, so "C" and "C10" are both refused. The length is tested
    // first, which keeps name[at] inside the name.
    if (at + 1 != name.size() || !std::isdigit(static_cast<unsigned char>(name[at])))
        throw Base::Error("no such note: " + std::string(name));
    // Counted from A4 at 440 Hz. "Bb3" has steps 10, so the exponent is (10 - 9 - 12) / 12 and the
    // result about 233.1 Hz.
    return 440 * std::pow(2, (steps - 9 + 12 * (name[at] - '4')) / 12.0);
}

Instrument Instrument::Read(const Json& json) {
    Instrument made;
    if (!json.IsObject()) throw Base::Error("a layer plays an instrument, not " + json.Write());
    // Keys that are absent keep the defaults of the class. "partials", "saw" and "hollow" add to
    // one list, so they can be combined: "hollow" of 5 adds ratios 1, 3 and 5 at levels 0.6, 0.2
    // and 0.12.
    for (const auto& [key, value] : json.Members()) {
        if (key == "source") {
            if (value.AsText() == "string") made._source = ESource::String;
            else if (value.AsText() == "noise") made._source = ESource::Noise;
            else throw Base::Error("no source " + value.AsText());
        } else if (key == "partials") {
            for (const Json& partial : value.Items())
                made._partials.push_back({partial[0].AsDouble(), partial[1].AsDouble(), partial[2].AsDouble(1)});
        } else if (key == "saw" || key == "hollow") {
            // All overtones, or the odd ones, each weaker than the last.
            for (int i = 1; i <= value.AsInt(); i += key == "saw" ? 1 : 2)
                made._partials.push_back({double(i), 0.6 / i, 1});
        } else if (key == "bend") {
            for (const Json& bend : value.Items()) made._bends.push_back({bend[0].AsDouble(), bend[1].AsDouble()});
        } else if (key == "attack") made._attack = value.AsDouble();
        else if (key == "decay") made._decay = value.AsDouble();
        else if (key == "sustain") made._sustain = value.AsDouble();
        else if (key == "release") made._release = value.AsDouble();
        else if (key == "vibrato") {
            made._vibratoRate = value[0].AsDouble();
            made._vibratoDepth = value[1].AsDouble();
        } else if (key == "detune") made._detune = value.AsDouble();
        else if (key == "bright") made._bright = value.AsDouble();
        else if (key == "below") ReadPair(value, made._lowFrom, made._lowTo);
        else if (key == "above") ReadPair(value, made._highFrom, made._highTo);
        else if (key == "resonance") made._resonance = value.AsDouble();
        else if (key == "followsPitch") made._followsPitch = value.AsBool();
        else if (key != "about") throw Base::Error("unknown key of an instrument: " + key);
    }
    // A default partial is a plain sine at the pitch; with an empty list AddPartials would add
    // nothing.
    if (made._source == ESource::Partials && made._partials.empty()) made._partials.push_back({});
    return made;
}

// Straight lines between the bends, which must be sorted by time. Before the first and after the
// last, their own values hold.
double Instrument::BendAt(double seconds) const {
    if (_bends.empty()) return 0;
    for (std::size_t i = 0; i < _bends.size(); ++i) {
        if (seconds >= _bends[i].at) continue;
        if (i == 0) return _bends[0].semitones;
        const Bend &before = _bends[i - 1], &after = _bends[i];
        // Here before.at <= seconds < after.at, so the divisor is above zero even if two bends
        // share a time; such a pair makes a jump. From 2 semitones at 0 s to 0 at 0.1 s, the value
        // at 0.05 s is 1.
        return before.semitones + (after.semitones - before.semitones) * (seconds - before.at) / (after.at - before.at);
    }
    return _bends.back().semitones;
}

void Instrument::AddPartials(const Note& note, std::vector<float>& to) const {
    const int voices = _detune > 0 ? 2 : 1;
    // Turns per sample at the base pitch, worked out once, since each partial and voice follows
    // the same bends and vibrato.
    std::vector<double> steps(to.size());
    for (std::size_t i = 0; i < to.size(); ++i) {
        const double seconds = static_cast<double>(i) / SAMPLE_RATE;
        // The vibrato grows to its full depth over the first third of a second.
        const double semitones =
            BendAt(seconds) + _vibratoDepth * Sine(seconds * _vibratoRate) * std::min(1.0, seconds * 3);
        steps[i] = note.pitch * (semitones == 0 ? 1 : std::exp2(semitones / 12)) / SAMPLE_RATE;
    }
    for (int voice = 0; voice < voices; ++voice) {
        // The voices lie half the detune to either side: 10 cents gives one at -5 and one at +5.
        const double tuning = voices == 1 ? 1 : std::exp2((voice ? 0.5 : -0.5) * _detune / 1200);
        for (std::size_t number = 0; number < _partials.size(); ++number) {
            const Partial& partial = _partials[number];
            // Above half the sample rate a partial would fold back as a false tone. The limit of
            // 0.42 leaves about three semitones for bends upward.
            if (partial.ratio * note.pitch > SAMPLE_RATE * 0.42) continue;
            // exp(-6.9) is about 0.001, so this factor, applied once a sample, brings the level 60
            // dB down over the decay time. The floor of 0.01 s keeps the divisor from zero.
            const double fade = std::exp(-6.9 / (std::max(0.01, _decay * partial.decay) * SAMPLE_RATE));
            // Different starting phases keep the crests of partials and voices from piling up at
            // the first sample.
            double turns = static_cast<double>(number) * 0.13 + voice * 0.37;
            double level = partial.level * note.gain / voices;
            // Only the part above the sustained level fades, so the level nears rest and never
            // drops below it.
            const double rest = level * _sustain;
            for (std::size_t i = 0; i < to.size(); ++i) {
                to[i] += static_cast<float>(level) * Sine(turns);
                turns += steps[i] * partial.ratio * tuning;
                level = rest + (level - rest) * fade;
            }
        }
    }
}

/// A burst of noise that runs round a line as long as the string and loses its edge a little each time.
void Instrument::AddString(const Note& note, std::vector<float>& to) const {
    // One trip round the loop must last a whole period. The averaging below delays by half a
    // sample, the line by a whole number, and an all-pass filter by the fraction left. At 48 kHz,
    // 440 Hz needs 109.09 samples: 0.5, then 108, then 0.59, for which tuning is about 0.26.
    const double period = SAMPLE_RATE / note.pitch;
    const auto length = static_cast<std::size_t>(period - 0.5);
    const double tuning =
        (1 - (period - 0.5 - static_cast<double>(length))) / (1 + (period - 0.5 - static_cast<double>(length)));
    std::vector<float> line(length);
    // The start time is part of the seed, so that repeated notes of one pitch need not sound
    // identical.
    Hiss hiss(static_cast<std::uint32_t>(note.pitch * 1000) + static_cast<std::uint32_t>(note.at * 97));
    float soft = 0;
    // Smooths the burst before it enters the line: a _bright of 1 leaves the noise as it is,
    // smaller values make a duller pluck.
    for (float& sample : line) sample = soft += (hiss.Next() - soft) * static_cast<float>(_bright);
    // A constant offset would pass the averaging untouched and linger, so it is taken out first.
    float mean = 0;
    for (const float sample : line) mean += sample / static_cast<float>(length);
    for (float& sample : line) sample -= mean;
    // The loss of one trip, not of one sample, so that low and high strings fade in the same time.
    // With a decay of 1 s, 440 Hz keeps about 0.984 each time round.
    const double loss = std::exp(-6.9 * period / (_decay * SAMPLE_RATE));
    float before = 0, passedIn = 0, passedOut = 0;
    std::size_t at = 0;
    for (float& sample : to) {
        // The mean of two neighbours weakens high overtones most, so the tone grows softer as it
        // rings.
        const float now = line[at], mixed = static_cast<float>(loss) * (0.5f * now + 0.5f * before);
        before = now;
        const auto passed = static_cast<float>(tuning) * (mixed - passedOut) + passedIn;
        passedIn = mixed;
        passedOut = passed;
        line[at] = passed;
        at = (at + 1) % length;
        sample += now * static_cast<float>(note.gain) * 1.6f;
    }
}

void Instrument::AddNoise(const Note& note, std::vector<float>& to) const {
    // The pitch only picks the noise here; it is heard as pitch only if the filters follow it.
    Hiss hiss(0x9e3779b9u + static_cast<std::uint32_t>(note.pitch));
    double level = note.gain;
    const double rest = level * _sustain, fade = std::exp(-6.9 / (_decay * SAMPLE_RATE));
    for (float& sample : to) {
        sample += hiss.Next() * static_cast<float>(level);
        level = rest + (level - rest) * fade;
    }
}

void Instrument::Filter(const Note& note, std::vector<float>& samples) const {
    const double factor = _followsPitch ? note.pitch : 1;
    // Fresh filters for each note, as they remember the samples before.
    MovingFilter low, high;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        // Goes from 0 to 1 over the decay and then stays, so the sweep ends where the decay does.
        const double part = std::min(1.0, static_cast<double>(i) / (_decay * SAMPLE_RATE));
        // A start of 0 leaves a filter out. The sweep moves by equal ratios: from 4000 to 1000 Hz
        // it passes 2000 halfway.
        if (_lowFrom > 0)
            samples[i] = low.Low(samples[i], factor * _lowFrom * std::pow(_lowTo / _lowFrom, part), _resonance);
        if (_highFrom > 0)
            samples[i] = high.High(samples[i], factor * _highFrom * std::pow(_highTo / _highFrom, part), _resonance);
    }
}

std::vector<float> Instrument::Swing(const Note& note, std::size_t length) const {
    // Starts as silence, because the sources add to what is there.
    std::vector<float> samples(length);
    switch (_source) {
    case ESource::Partials:
        AddPartials(note, samples);
        break;
    case ESource::String:
        AddString(note, samples);
        break;
    case ESource::Noise:
        AddNoise(note, samples);
        break;
    }
    Filter(note, samples);
    return samples;
}

void Instrument::Play(const Note& note, double pan, Wave& to) const {
    // What fades by itself rings on after its note; what holds ends with it.
    const double sounding = _sustain > 0 ? note.length + _release * 3 : std::max(note.length, _decay * 1.1);
    const auto from = static_cast<std::size_t>(std::max(0.0, note.at) * SAMPLE_RATE);
    // Must come before the subtraction below, which would wrap round for a note beyond the end.
    if (from >= to.Length()) return;
    const std::size_t length = std::min(to.Length() - from, static_cast<std::size_t>(sounding * SAMPLE_RATE) + 1);
    const std::vector<float> samples = Swing(note, length);
    // The squares of both factors add up to 1, so a sound keeps its power wherever it stands: -1
    // is all left, 0 gives 0.707 to each.
    const auto left = static_cast<float>(std::cos((pan + 1) * TWO_PI / 8)),
               right = static_cast<float>(std::sin((pan + 1) * TWO_PI / 8));
    // Even an attack of 0 takes half a millisecond, which avoids a click and a division by zero.
    const double attack = std::max(0.0005, _attack) * SAMPLE_RATE, held = note.length * SAMPLE_RATE,
                 release = _release * SAMPLE_RATE;
    for (std::size_t i = 0; i < length; ++i) {
        const double time = static_cast<double>(i);
        double shape = time < attack ? 0.5 - 0.5 * std::cos(TWO_PI / 2 * time / attack) : 1;
        // One release brings the level to a tenth, three to a thousandth; that is why sounding
        // adds three of them.
        if (_sustain > 0 && time > held) shape *= std::exp(-(time - held) / release * 2.3);
        // The last moments end in silence, not in a click.
        shape *= std::min(1.0, static_cast<double>(length - i) / 480);
        to.left[from + i] += samples[i] * static_cast<float>(shape) * left;
        to.right[from + i] += samples[i] * static_cast<float>(shape) * right;
    }
}

} // namespace Quillmont::Bake
