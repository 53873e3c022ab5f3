#pragma once
#include "baker/library/Records.h"
#include "baker/library/Texts.h"

namespace Quillmont::Bake {

/// Puts the texts of one language into its copy of the document.
class Translator {
public:
    struct Written {
        std::string place;
        std::string shape; ///< the same in every language: places to fill; who speaks, in which mood, in how many ways
    };

    Translator(const Records& records, Faults& faults)
        : _records(records), _faults(faults), _document(records.Document()) {}

    void Put(const std::vector<TextSection>& sections);
    Base::Json TakeDocument() { return std::move(_document); }
    /// All that was put in, by its path: "windows.lives.title", "quest.c1-dust.title", "dialog.c1-dust-before".
    const std::map<std::string, Written>& Texts() const { return _texts; }

private:
    void PutText(const TextSection& section, const TextLine& line);
    void PutForFamily(const TextSection& section, const TextLine& line);
    /// Where the text of a path belongs; null when there is no such place.
    Base::Json* Find(const std::string& path);
    void PutDialogue(const TextSection& section);
    std::string MoodOf(const TextLine& line, const Base::Json& npc);
    std::size_t IndexOf(std::string_view library, std::string_view name) const;
    void Fault(const std::string& place, const std::string& text) { _faults.push_back(place + ": " + text); }

    const Records& _records;
    Faults& _faults;
    Base::Json _document;
    std::map<std::string, Written> _texts;
};

} // namespace Quillmont::Bake
