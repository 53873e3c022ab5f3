#include "platform/RegisterComponents.h"
#include "platform/scene/Transform.h"

namespace Quillmont::Platform {

void RegisterComponents() {
    for (const ComponentType* type : {
             &Transform::StaticType(),
             &UiRect::StaticType(),
         })
        ComponentTypes::Add(*type);
}

} // namespace Quillmont::Platform
