#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Core/Operations.h"

/// A call that a content file wires: target, operation, argument.
struct Wire {
    Ref<Object> target;
    const Operation* operation = nullptr;
    std::vector<Argument> arguments;
};

/// Calls the wires, each under the guard; `sent` serves those without an argument of their own.
void CallWires(const std::vector<Wire>& wires, const Argument& sent);

/// An event to which content files can wire operations besides what code adds:
///     "clicked": [["/", "UITownHall.SetEnabled", false]]
template <class... Arguments>
class WiredEvent : public Event<Arguments...> {
public:
    void Raise(Arguments... arguments) const {
        if constexpr (sizeof...(Arguments) == 1 && (std::is_arithmetic_v<Arguments> && ...)) {
            CallWires(wires,
                      Argument(std::conditional_t<std::is_same_v<std::decay_t<Arguments>..., bool>, bool, double>(
                          arguments)...));
        } else if constexpr (sizeof...(Arguments) == 1 &&
                             (std::is_base_of_v<Object, std::remove_reference_t<Arguments>> && ...)) {
            CallWires(wires, Argument(Ref<Object>(arguments...)));
        } else {
            CallWires(wires, {});
        }
        Event<Arguments...>::Raise(arguments...);
    }

    std::vector<Wire> wires;
};

template <>
struct FieldOf<std::vector<Wire>> {
    static void Read(std::vector<Wire>& field, const Data& data, References& references);
    static Data Write(const std::vector<Wire>&) { return {}; }
    static void Copy(std::vector<Wire>& to, const std::vector<Wire>& from, const Copies& copies);
};

template <class... Arguments>
struct FieldOf<WiredEvent<Arguments...>> {
    using Event = WiredEvent<Arguments...>;
    static void Read(Event& field, const Data& data, References& references) {
        FieldOf<std::vector<Wire>>::Read(field.wires, data, references);
    }
    static Data Write(const Event&) { return {}; }
    static void Copy(Event& to, const Event& from, const Copies& copies) {
        FieldOf<std::vector<Wire>>::Copy(to.wires, from.wires, copies);
    }
};
