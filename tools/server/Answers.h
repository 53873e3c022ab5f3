#pragma once
#include "server/Moods.h"
#include "server/Players.h"
#include "server/Question.h"

namespace Quillmont::Server {

/// What the server knows and says, whatever the way that it comes by.
class Answers {
public:
    /// `folder` is the server's own. `content` is what the game has been baked with.
    Answers(std::string folder, std::string content);

    using Form = std::map<std::string, std::string>;
    /// The "response" part. Throws for a method that there is not.
    Base::Json To(const Question& question, const Form& form, const std::string& host, EMood mood);
    /// A file for everybody; none when there is none.
    std::optional<std::string> File(const std::string& path) const;

private:
    Base::Json Init(const Question& question, const std::string& host, EMood mood) const;
    Base::Json Authorize(const Question& question) const;
    Base::Json StartTest(const Question& question) const;
    Base::Json GetSave(const Question& question) const;
    Base::Json SetSave(const Question& question, const Form& form) const;
    Base::Json TakeRewards(const Question& question) const;
    Base::Json Friends(const Question& question, const std::string& host) const;
    Base::Json Note(const char* file, const std::string& line) const;

    Base::Json Library(const std::string& version, const std::string& locale) const;
    /// What people have written into the folder's answers.json, over what the server says by itself.
    Base::Json Settings() const;
    Base::Json GameOf(const Base::Json& player) const;

    std::string _folder, _content;
    Players _players;
};

} // namespace Quillmont::Server
