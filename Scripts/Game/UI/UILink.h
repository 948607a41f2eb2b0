#pragma once
#include "Engine/Scene/Component.h"

enum class LinkType { Url, Email };
ENUM(LinkType, Url, Email)

/// Leads a button out of the game, to a page or to a letter that has been begun. Wire its click to Open.
class UILink : public Component {
public:
    void Open();
    /// Empty if it leads nowhere.
    std::string GetUrl() const;
    /// As a part of an address.
    static std::string UrlPathEncode(std::string_view text);

    FIELDS(Component, _type, _url, _email, _subject, _body)
    OPERATIONS(Open)

private:
    LinkType _type = LinkType::Url;
    std::string _url;
    std::string _email, _subject, _body;
};
