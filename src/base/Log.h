#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace Quillmont::Base {

enum class ELogLevel { Info, Warning, Error, Exception, Assertion };

struct LogEntry {
    ELogLevel level = ELogLevel::Info;
    std::string text;
    std::string stack; ///< empty for information and warnings
};

/// The application log. Lines go to the standard error stream and to every sink, in the order the sinks joined.
/// What a sink logs while it is called does not come back to it. Any thread may log.
namespace Log {
void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
/// Logs an error caught at a boundary: its text, where it was caught, and its stack.
void Exception(const std::exception& error, std::string_view origin = {});
void Write(LogEntry entry);

using Sink = std::function<void(const LogEntry&)>;
int AddSink(Sink sink);
void RemoveSink(int id);
/// Switches the lines on the standard error stream off and on; sinks hear everything all the same.
void SetConsole(bool on);
} // namespace Log

} // namespace Quillmont::Base
