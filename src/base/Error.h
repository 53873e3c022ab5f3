#pragma once
#include <exception>
#include <string>
#include <typeinfo>
#include <vector>

namespace Quillmont::Base {

/// The root of all errors of the game: a message and the stack where it was made. The stack is kept as addresses
/// and turned into names only when somebody logs it.
class Error : public std::exception {
public:
    explicit Error(std::string message);

    const char* what() const noexcept override { return _message.c_str(); }
    const std::string& Message() const { return _message; }
    std::string StackTrace() const;

protected:
    std::string _message;

private:
    std::vector<void*> _stack;
};

/// The stack of the caller as text, one frame a line.
std::string CurrentStackTrace();

/// The full name of a type as the code writes it.
std::string TypeName(const std::type_info& type);

} // namespace Quillmont::Base
