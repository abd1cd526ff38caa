#pragma once

#include <array>
#include <functional>
#include <string>

#include "engine/Names.h"

namespace tarnhold {

struct RefCountryName;

// What is chosen for a guild without typing.
struct GuildChoices {
    int background = 0, symbol = 0;
    int recruitment_type = 0;
    int league_point = 0;  // that applicants need
    Row<RefCountryName> country;

    static GuildChoices forNewGuild();
    std::string recruitmentText() const;
};

// The three texts of a guild, their checks, and its founding: for the two screens that found one.
class GuildForm {
public:
    enum Index : int { name, slogan, description };
    using Inputs = std::array<Ref<InputField>, 3>;

    static int make_payment_type();
    static int make_payment_amount();

    bool double_check = false;  // the server has found the name free

    // Gives the inputs their limits. Only so many of them can be checked.
    void bind(const Inputs& inputs, std::size_t captions, Ref<Button> check_button);
    void clear();
    std::string text(Index index) const;

    // Each refusal has its toast.
    bool CheckName(const std::string& wanted);
    // A name with a banned word is refused; in the other texts it is masked.
    bool CheckString(const std::string& str_check, int index);
    bool maskTexts();

    // The screen is the one that holds this form.
    void checkNameOnServer(Ref<Component> screen);
    // Runs it when name, texts and purse allow: at once, or when the missing gold has been bought.
    void whenReadyToFound(const std::function<void()>& confirm);
    // The server takes the name that it has checked last. `done` comes when the new guild is loaded.
    void establish(Ref<Component> screen, const GuildChoices& choices, std::function<void()> done);

private:
    bool isChecked() const;

    Inputs _inputs;
    std::size_t _captions = 0;
    Ref<Button> _check_button;
};

}  // namespace tarnhold
