/*
 * Builds a web or mail address from the fields and opens it unless it is empty.
 */
#include "Scripts/Game/UI/UILink.h"

#include "Engine/System/Application.h"

COMPONENT(UILink)

void UILink::Open() {
    if (const std::string url = GetUrl(); !url.empty()) Application::Open(url);
}

std::string UILink::GetUrl() const {
    if (_type == LinkType::Url) return _url;
    if (_email.empty()) return "";
    std::string url = "mailto:" + _email;
    if (!_subject.empty()) url += "?subject=" + UrlPathEncode(_subject);
    // With both parts the query reads ?subject=Hi&body=Yo; without a subject the body opens it, as
    // ?body=Yo.
    if (!_body.empty()) url += (_subject.empty() ? "?body=" : "&body=") + UrlPathEncode(_body);
    return url;
}

std::string UILink::UrlPathEncode(std::string_view text) {
    constexpr std::string_view Plain =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789()*-._~", Digits = "0123456789abcdef";
    std::string encoded;
    for (const char letter : text) {
        if (Plain.find(letter) != std::string_view::npos) {
            encoded += letter;
        } else {
            // Where char is signed, bytes above 127 would give negative indices. A space is 32,
            // which becomes %20.
            const auto byte = static_cast<unsigned char>(letter);
            encoded += {'%', Digits[byte >> 4], Digits[byte & 15]};
        }
    }
    return encoded;
}
