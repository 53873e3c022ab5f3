/*
 * Supplies the texts of the session's windows as JSON, in English or Russian. Both tables are
 * string constants in the program, and WindowTexts parses the chosen one anew at each call, so a
 * slip in their JSON shows up when that language is asked for and not when the program is built.
 */
#include "server/WindowTexts.h"

namespace Quillmont::Server {
namespace {

// Both languages have the same windows and the same keys, so a text added here needs its partner
// in RUSSIAN. The word that okLabel asks for must also be in confirmationDictionary. No text may
// contain a closing bracket followed directly by a quotation mark, which would end the raw string.
constexpr const char* ENGLISH = R"({
    "versionControl": {"title": "Attention", "selectBtn": "Select", "date": "Date: ",
        "description": "We found another saved game. Which would you like us to use?"},
    "versionAlert": {"title": "Are you sure?", "confirmLabel": "The other game will be gone.",
        "okLabel": "Enter OK in the field below", "cancelBtn": "Cancel", "confirmBtn": "Confirm",
        "confirmationDictionary": ["OK"]},
    "appVersion": {"title": "A new grove", "description": "There is more to discover in the new version.",
        "okBtn": "Fetch it"},
    "libraryUpdate": {"title": "News", "description": "There is a newer game. Shall we fetch it?",
        "okBtn": "Yes", "cancelBtn": "Later"},
    "libraryError": {"title": "Oh no!", "description": "Something could not be fetched.", "tryLater": "Later",
        "retry": "Try again", "support": "Ask for help"},
    "diskFull": {"title": "No space left", "description": "What you win can't be kept until there is some.",
        "okBtn": "Ok"}
})";

// The word to type may be written with either alphabet.
constexpr const char* RUSSIAN = R"({
    "versionControl": {"title": "Внимание", "selectBtn": "Выбрать", "date": "Дата: ",
        "description": "Нашлась ещё одна сохранённая игра. Какую продолжим?"},
    "versionAlert": {"title": "Точно?", "confirmLabel": "Другая игра пропадёт.",
        "okLabel": "Напишите ОК в поле ниже", "cancelBtn": "Отмена", "confirmBtn": "Продолжить",
        "confirmationDictionary": ["ОК", "OK"]},
    "appVersion": {"title": "Новая версия", "description": "В новой версии есть что посмотреть.",
        "okBtn": "Обновить"},
    "libraryUpdate": {"title": "Новости", "description": "Есть игра поновее. Загрузим?",
        "okBtn": "Да", "cancelBtn": "Потом"},
    "libraryError": {"title": "Ой!", "description": "Кое-что не загрузилось.", "tryLater": "Потом",
        "retry": "Ещё раз", "support": "Написать нам"},
    "diskFull": {"title": "Нет места", "description": "Пока нет места, выигранное не сохранится.",
        "okBtn": "Понятно"}
})";

} // namespace

// The match is exact: "ru" gets Russian, while "ru-RU", "RU" or an empty locale gets English.
Base::Json WindowTexts(const std::string& locale) { return Base::Json::Parse(locale == "ru" ? RUSSIAN : ENGLISH); }

} // namespace Quillmont::Server
