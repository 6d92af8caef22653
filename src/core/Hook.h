#pragma once

#include <type_traits>
#include <utility>

// A question that a floor asks of those above it, of which it knows nothing. It declares the question in a header, and
// whoever knows the answer gives it in their own source file, before the game begins:
//
//   inline Hook<int(int shelf)> CountBooks;                                                   // below
//   static const HookAnswer BOOKS(CountBooks, [](int shelf) { return Library::It().Count(shelf); });  // above
//
//   CountBooks(3)
template <class Signature> class Hook;

template <class Result, class... Arguments> class Hook<Result(Arguments...)> {
public:
    Result operator()(Arguments... arguments) const { return _answer(std::forward<Arguments>(arguments)...); }

private:
    friend struct HookAnswer;
    Result (*_answer)(Arguments...) = nullptr;
};

struct HookAnswer {
    template <class Result, class... Arguments>
    HookAnswer(Hook<Result(Arguments...)>& question, std::type_identity_t<Result (*)(Arguments...)> answer) {
        question._answer = answer;
    }
};
