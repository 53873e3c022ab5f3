#include "baker/sounds/Synth.h"
#include "baker/Recipes.h"
#include "baker/sounds/Instrument.h"
#include "baker/sounds/Room.h"
#include "base/Error.h"
#include <algorithm>
#include <cmath>
#include <set>

namespace Quillmont::Bake {

using Base::Json;

namespace {

/// "C4 E4+G4 - . | A4": notes at equal steps; + sounds together, - holds on, . rests, | is only for the eye.
std::vector<Note> ReadNotes(const Json& layer, double unit) {
    const double step = NumberOf(layer, "step", 1) * unit;
    const double shortest = NumberOf(layer, "length", 1);
    std::vector<Note> notes;
    std::size_t last = 0;
    double at = 0;
    std::string text = layer["notes"].AsText(), word;
    for (std::size_t i = 0; i <= text.size(); ++i) {
        if (i < text.size() && text[i] != ' ') {
            word += text[i];
            continue;
        }
        if (word.empty() || word == "|") {
            word.clear();
            continue;
        }
        if (word == "-") {
            for (std::size_t note = last; note < notes.size(); ++note) notes[note].length += step;
        } else if (word != ".") {
            last = notes.size();
            std::size_t from = 0;
            while (from <= word.size()) {
                const std::size_t to = std::min(word.find('+', from), word.size());
                notes.push_back({PitchOf(word.substr(from, to - from)), at, step * shortest, 1});
                from = to + 1;
            }
        }
        at += step;
        word.clear();
    }
    // Hands are never quite even; the same unevenness each time.
    const double accent = NumberOf(layer, "accent", 0);
    for (std::size_t i = 0; i < notes.size(); ++i)
        notes[i].gain *= FromDecibels(-accent * (0.5 + 0.5 * std::sin(static_cast<double>(i) * 2.399963)));
    return notes;
}

/// What a layer takes over from those around it.
struct Around {
    double unit = 1, gain = 1, at = 0, end = 0; ///< seconds of a beat, factor, seconds, seconds
};

void PlayLayer(const Json& layer, Around around, Wave& to) {
    static const std::set<std::string, std::less<>> KEYS = {"layers", "notes",  "play",   "gain",   "pan",  "step",
                                                            "at",     "length", "accent", "repeat", "about"};
    for (const auto& [key, value] : layer.Members())
        if (!KEYS.contains(key)) throw Base::Error("unknown key of a layer: " + key);
    around.gain *= FromDecibels(NumberOf(layer, "gain", 0));
    around.at += NumberOf(layer, "at", 0) * around.unit;
    for (const Json& inner : layer["layers"].Items()) PlayLayer(inner, around, to);
    if (!layer.Has("notes")) return;
    const Instrument instrument = Instrument::Read(layer["play"]);
    const double pan = NumberOf(layer, "pan", 0), every = NumberOf(layer, "repeat", 0) * around.unit;
    for (Note note : ReadNotes(layer, around.unit)) {
        note.gain *= around.gain;
        note.at += around.at;
        do {
            instrument.Play(note, pan, to);
            note.at += every;
        } while (every > 0 && note.at < around.end - 0.001);
    }
}

void FadeEnds(Wave& wave) {
    const std::size_t in = std::min<std::size_t>(wave.Length(), SAMPLE_RATE / 1000),
                      out = std::min<std::size_t>(wave.Length() / 3, SAMPLE_RATE / 8);
    for (std::vector<float>* channel : {&wave.left, &wave.right}) {
        for (std::size_t i = 0; i < in; ++i) (*channel)[i] *= static_cast<float>(i) / static_cast<float>(in);
        for (std::size_t i = 0; i < out; ++i)
            (*channel)[channel->size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(out);
    }
}

/// Ends a sound where nobody hears it any more.
void CutSilence(Wave& wave) {
    std::size_t end = wave.Length();
    while (end > 1 && std::abs(wave.left[end - 1]) < 0.0008f && std::abs(wave.right[end - 1]) < 0.0008f) --end;
    wave.left.resize(end);
    wave.right.resize(end);
}

/// Brings it to the loudness asked for; what would then be too loud for a moment is pressed down gently.
void Level(Wave& wave, double loudness, bool isMusic) {
    const Loudness now = Measure(wave);
    wave.Multiply(static_cast<float>(FromDecibels(loudness - (isMusic ? now.whole : now.loudest))));
    constexpr float KNEE = 0.6f, CEILING = 0.88f;
    for (std::vector<float>* channel : {&wave.left, &wave.right})
        for (float& sample : *channel) {
            const float size = std::abs(sample);
            if (size <= KNEE) continue;
            const float pressed = KNEE + (CEILING - KNEE) * std::tanh((size - KNEE) / (CEILING - KNEE));
            sample = std::copysign(pressed, sample);
        }
}

} // namespace

Wave PlayRecipe(const Json& recipe) {
    const bool isMusic = recipe.Has("beats");
    const double unit = isMusic ? 60 / NumberOf(recipe, "tempo", 90) : 1;
    const double seconds = isMusic ? NumberOf(recipe, "beats", 0) * unit : NumberOf(recipe, "seconds", 2.5);
    const auto length = static_cast<std::size_t>(seconds * SAMPLE_RATE);
    Json layers = Json::Object();
    layers.Set("layers", recipe["layers"]);

    // Music loops: it is played twice and the second time kept, so that the tails of its end sound into its beginning.
    Wave wave(isMusic ? 2 * length : length);
    PlayLayer(layers, {.unit = unit, .end = seconds}, wave);
    if (isMusic)
        for (std::vector<float>* channel : {&wave.left, &wave.right})
            for (std::size_t i = 0; i < length; ++i) (*channel)[length + i] += (*channel)[i];
    AddRoom(wave, NumberOf(recipe, "room", 0.12), NumberOf(recipe, "hall", 0.9));
    if (isMusic) {
        wave.left.erase(wave.left.begin(), wave.left.begin() + static_cast<std::ptrdiff_t>(length));
        wave.right.erase(wave.right.begin(), wave.right.begin() + static_cast<std::ptrdiff_t>(length));
    }
    Level(wave, NumberOf(recipe, "loudness", -18), isMusic);
    if (isMusic) return wave;
    // Short sounds come from a place on the screen: one channel.
    for (std::size_t i = 0; i < wave.Length(); ++i) wave.left[i] = wave.right[i] = (wave.left[i] + wave.right[i]) / 2;
    CutSilence(wave);
    FadeEnds(wave);
    return wave;
}

} // namespace Quillmont::Bake
