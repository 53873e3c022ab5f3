/*
 * Packs a replay into one text and unpacks it again. The text has a head with the seed and the
 * actions, then settings under a format number of their own, then the level, then optional fields
 * marked by letters. EncodeReplay and Decoder::Read must go through the fields in the same order.
 * The decoder fills the caller's replay as it goes and reports trouble by exceptions, which
 * TryLoadReplayFromString turns into an error type and an empty replay.
 */
#include "engine/core/ReplayText.h"
#include "base/Error.h"
#include "engine/core/InputActionText.h"
#include "engine/core/ReplayData.h"
#include "engine/rules/M3Diff.h"
#include <limits>

namespace Quillmont::Match3 {
namespace {

constexpr int BASE_FORMAT_VERSION = 2; ///< 1 had no versions of the engine
constexpr int FORMAT_VERSION = 3;      ///< 1 had no colour weights and no turns, 2 no tuning
// The largest count that the four-digit size of a large collection can hold.
constexpr std::size_t MAX_ACTION_COUNT = 65535;
constexpr int MAX_WORD = 65535;

class DecodeError : public Base::Error {
public:
    explicit DecodeError(EDecodeErrorType errorType)
        : Error("decode error: " + std::string(ToText(errorType))), type(errorType) {}
    EDecodeErrorType type;
};

void WriteActions(BaseReplayDataWriter& writer, std::span<const InputActionLogItem> items) {
    // Longer logs lose their tail here; otherwise the size check of the collection would throw.
    items = items.first(std::min(items.size(), MAX_ACTION_COUNT));
    int lastTime = 0;
    writer.WriteLargeCollection(items, [&](const InputActionLogItem& item) {
        // Stores the time since the previous action, as exchange returns the old time while it
        // keeps the new one. Times 100, 250, 250 are written as 100, 150, 0. The items must be
        // sorted: a negative step could be written, but ReadTime refuses it.
        writer.WriteSmartLongInt(item.time - std::exchange(lastTime, item.time));
        writer.WriteSmartByte(item.action.id);
        WriteParamsWithWriter(item.action, writer);
    });
}

/// Each only when the round had it otherwise than most: older readers look at nothing behind the level's library.
void WriteExceptions(BaseReplayDataWriter& writer, const Replay& replay) {
    // The letters must come in the order in which ReadExceptions probes for them: T, N, A, P. Each
    // may be absent.
    if (replay.areEventTokensOn) writer.WriteChar('T');
    if (replay.isTutorialOff) writer.WriteChar('N');
    if (replay.startAllowedTime) {
        writer.WriteChar('A');
        writer.WriteSmartLongInt(*replay.startAllowedTime);
    }
    if (replay.magicTimePrices != MagicTimePrices()) {
        writer.WriteChar('P');
        // No count is written, so the number of turn and coin prices is itself part of the format.
        for (const int price : replay.magicTimePrices.turns) writer.WriteSmartLongInt(price);
        for (const int price : replay.magicTimePrices.coins) writer.WriteSmartLongInt(price);
    }
}

class Decoder {
public:
    Decoder(std::string_view text, Replay& replay) : _reader(text), _replay(replay) {}

    void Read() {
        if (!_reader.TryReadChar('R')) throw DecodeError(EDecodeErrorType::NotReplay);
        // The comparison takes exactly three characters, so a project code of another length would
        // shift or refuse everything after it.
        if (_reader.ReadString(3) != M3Diff::PROJECT_NAME_CODE) throw DecodeError(EDecodeErrorType::UnknownProject);
        const int baseFormat = ReadFormat(BASE_FORMAT_VERSION);
        // Format 1 goes straight on to the seed, and the version stays 0, which means unknown.
        if (baseFormat >= 2) {
            _replay.version = _reader.ReadWord();
            _replay.minorVersion = _reader.ReadWord();
        }
        _replay.randomSeed = _reader.ReadLongInt();
        // Eight digits starting with 8 or more come out negative, for example 80000000.
        if (_replay.randomSeed < 0) throw BaseReplayDataReader::ReadException(); // no round can have it
        ReadActions();
        ReadSettings(ReadFormat(FORMAT_VERSION));
        _replay.levelId = _reader.ReadWord();
        _replay.levelLib = _reader.ReadHalfByte();
        ReadExceptions();
    }

private:
    int ReadFormat(int newest) {
        const int format = _reader.ReadByte();
        // A newer format is refused at once, because the widths and order of its fields are not
        // known here.
        if (format < 1 || format > newest) throw DecodeError(EDecodeErrorType::UnknownVersion);
        return format;
    }

    static void Require(bool isSupported) {
        if (!isSupported) throw DecodeError(EDecodeErrorType::NotSupportedData);
    }

    /// Time never goes back, nor does it come to an end.
    int ReadTime(int after) {
        const int delta = _reader.ReadSmartLongInt();
        // Subtracting from the maximum avoids the overflow that adding first could cause. With
        // 2147483000 already reached, 647 is left to the maximum: a step of 646 passes and 647 is
        // refused.
        if (delta < 0 || delta >= std::numeric_limits<int>::max() - after) throw BaseReplayDataReader::ReadException();
        return after + delta;
    }

    void ReadActions() {
        int time = 0;
        _reader.ReadLargeCollection([&] {
            time = ReadTime(time);
            // The id is read before the call, and the parameters then come from the same reader.
            // An empty result ends the decoding as NotSupportedData, since the length of the
            // unknown parameters cannot be skipped.
            std::optional<InputAction> action = ReadInputAction(_reader.ReadSmartByte(), _reader);
            Require(action.has_value());
            _replay.inputActionLogItems.push_back({time, std::move(*action)});
        });
    }

    void ReadSettings(int format) {
        _reader.ReadSmallCollection([&] {
            const auto type = static_cast<EStartAndFailBoostsType>(_reader.ReadHalfByte());
            // A digit can be anything up to 15, so the cast value is checked before it gets into
            // the replay. Only the type is in the text; the second member is set to true for each
            // entry.
            Require(type <= EStartAndFailBoostsType::BombAndRocket);
            _replay.startBoostsInfos.push_back({type, true});
        });
        _reader.ReadSmallCollection([&] { _replay.winStreakStartBonuses.push_back(ReadStartBonus()); });
        // Later formats only append fields. A text of format 1 ends its settings here and one of
        // format 2 after the turns, and what was not read keeps its default.
        if (format < 2) return;
        _reader.ReadSmallCollection([&] {
            const int colorId = _reader.ReadHalfByte();
            _replay.genColorWeightOverrides.push_back({colorId, _reader.ReadSmartLongInt()});
        });
        _replay.turnCountOverride = _reader.ReadByte();
        if (format < 3) return;
        _replay.swapDuration = _reader.ReadWord();
        _replay.gravityMaxVel = _reader.ReadFloat();
        _replay.gravityAcc = _reader.ReadFloat();
        _replay.jetFlightDurationCoef1 = _reader.ReadWord();
        _replay.jetFlightDurationCoef2 = _reader.ReadWord();
        _replay.jetFlightMaxTotalDuration1 = _reader.ReadWord();
        _replay.jetFlightMaxTotalDuration2 = _reader.ReadWord();
    }

    StartBonus ReadStartBonus() {
        StartBonus bonus{static_cast<EStartBonusType>(_reader.ReadHalfByte())};
        // The type is checked before its parameters are read, and the value of a boost tile only
        // afterwards, when it is known.
        Require(bonus.type >= EStartBonusType::BoostTileSpawn && bonus.type <= EStartBonusType::ExtraTurns);
        bonus.ReadParamsWithReader(_reader);
        Require(bonus.type != EStartBonusType::BoostTileSpawn || IsBoostTileMechId(bonus.value));
        return bonus;
    }

    /// A text may be followed by anything, so what does not read as one of these is none of them.
    void ReadExceptions() {
        try {
            // Probing at the end of the text throws, which is the usual way out of here. What was
            // assigned before stays: after a final T the next probe throws, yet the event tokens
            // remain on.
            _replay.areEventTokensOn = _reader.TryReadChar('T');
            _replay.isTutorialOff = _reader.TryReadChar('N');
            if (_reader.TryReadChar('A')) _replay.startAllowedTime = ReadTime(0);
            if (_reader.TryReadChar('P')) {
                // Collected in a local object, so a block that breaks off halfway leaves the
                // default prices untouched.
                MagicTimePrices prices;
                for (int& price : prices.turns) price = ReadTime(0);
                for (int& price : prices.coins) price = ReadTime(0);
                _replay.magicTimePrices = prices;
            }
        } catch (const BaseReplayDataReader::ReadException&) {
        }
    }

    BaseReplayDataReader _reader;
    Replay& _replay;
};

} // namespace

std::string_view ToText(EDecodeErrorType type) {
    // Indexed by the number of the enum value, so a new error type needs its text at the same
    // place in both arrays. A number beyond them makes at() throw.
    return std::array<std::string_view, 6>{"None",           "NotReplay",      "ReadError",
                                           "UnknownVersion", "UnknownProject", "NotSupportedData"}
        .at(static_cast<std::size_t>(type));
}

std::string_view ErrorToDebugString(EDecodeErrorType type) {
    return std::array<std::string_view, 6>{"",
                                           "Реплей не обнаружен",
                                           "Ошибка чтения данных",
                                           "Неизвестная версия данных",
                                           "Данные из другого проекта",
                                           "Обнаружены неподдерживаемые данные"}
        .at(static_cast<std::size_t>(type));
}

std::string EncodeReplay(const Replay& replay) {
    BaseReplayDataWriter writer;
    writer.WriteChar('R');
    writer.WriteString(M3Diff::PROJECT_NAME_CODE);
    // This number covers the head only; the settings carry FORMAT_VERSION, so either part can
    // change without the other.
    writer.WriteByte(BASE_FORMAT_VERSION);
    writer.WriteWord(replay.version);
    writer.WriteWord(replay.minorVersion);
    writer.WriteLongInt(replay.randomSeed);
    WriteActions(writer, replay.inputActionLogItems);

    writer.WriteByte(FORMAT_VERSION);
    // A small collection holds at most 15 entries, and a longer one makes the encoding throw.
    writer.WriteSmallCollection(replay.startBoostsInfos, [&](const StartAndFailBoostsInfo& info) {
        writer.WriteHalfByte(static_cast<int>(info.type));
    });
    writer.WriteSmallCollection(replay.winStreakStartBonuses, [&](const StartBonus& bonus) {
        writer.WriteHalfByte(static_cast<int>(bonus.type));
        bonus.WriteParamsWithWriter(writer);
    });
    writer.WriteSmallCollection(replay.genColorWeightOverrides, [&](const auto& item) {
        writer.WriteHalfByte(item.colorId);
        writer.WriteSmartLongInt(item.weightInHundredths);
    });
    writer.WriteByte(replay.turnCountOverride);
    writer.WriteWord(replay.swapDuration);
    writer.WriteFloat(replay.gravityMaxVel);
    writer.WriteFloat(replay.gravityAcc);
    writer.WriteWord(replay.jetFlightDurationCoef1);
    writer.WriteWord(replay.jetFlightDurationCoef2);
    writer.WriteWord(replay.jetFlightMaxTotalDuration1);
    writer.WriteWord(replay.jetFlightMaxTotalDuration2);
    // An id out of range is clamped instead of throwing: 70000 is stored as 65535. The word fields
    // above have no such clamp.
    writer.WriteWord(M3Math::Clamp(replay.levelId, 0, MAX_WORD));
    writer.WriteHalfByte(replay.levelLib);
    WriteExceptions(writer, replay);
    return writer.GetResult();
}

EDecodeErrorType TryLoadReplayFromString(std::string_view sourceString, Replay& outputReplay) {
    outputReplay = {};
    std::string text(sourceString);
    std::erase_if(text, [](char c) { return c == ' ' || c == '\t'; });
    // Text of nothing but spaces and tabs is no replay. Without this line the first probe would
    // report it as ReadError.
    if (text.empty()) return EDecodeErrorType::NotReplay;
    EDecodeErrorType error = EDecodeErrorType::None;
    try {
        // The decoder keeps a view of the stripped copy, so that copy must live until Read
        // returns.
        Decoder(text, outputReplay).Read();
        return error;
    } catch (const BaseReplayDataReader::ReadException&) {
        error = EDecodeErrorType::ReadError;
    } catch (const DecodeError& decodeError) {
        error = decodeError.type;
    }
    // The decoder may have filled some fields before it failed, so they are cleared again.
    outputReplay = {};
    return error;
}

} // namespace Quillmont::Match3
