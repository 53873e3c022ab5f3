#include "core/server/RequestError.h"
#include "base/Text.h"

namespace Quillmont::Core {

std::string RequestError::ToText() const {
    constexpr const char* NO_CONTEXT = "";
    return Base::Format("RequestError:\nIsInternal={0}\nCode={1}\nType={2}\nTitle={3}\nMessage={4}\nContext={5}\n",
                        IsInternal, Code, Type, Title, Message, NO_CONTEXT) +
           "Stack: " + Stack;
}

} // namespace Quillmont::Core
