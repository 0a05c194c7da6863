#pragma once

#include "engine/core/Log.h"
#include "engine/layout/LayoutFile.h"
#include "engine/layout/LayoutHooks.h"
#include "engine/node/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// What a class wants from its layout, declared once in bindLayout(): members with their types, selectors by name,
// custom properties, and the timelines whose end it waits for. Names are exact, colon included. A derived class calls
// its base's bindLayout first; what it names again takes the place of the base's entry.
class LayoutBindings {
public:
    struct Member {
        std::string name;
        bool optional;
        std::function<bool(Node*)> assign;  // false when the node is of another type; the member is null then
        std::function<bool(Node*)> accepts; // only the type test, for the layout compiler
        const char* type;                   // of the member, as the compiler's run-time type names it
        CodePlace where;
        bool asked = false; // by a node of the layout, of whatever type
    };

    explicit LayoutBindings(Object* target) : m_target(target) {}

    // The type of the Ref is the type test. A missing or wrong node leaves it null and logs the binding's line.
    template <class T>
    void member(std::string_view name, Ref<T>& slot, CodePlace where = CodePlace::current())
    {
        addMember<T>(name, slot, false, where);
    }
    // Logs nothing when the node is missing or of another type.
    template <class T>
    void optional(std::string_view name, Ref<T>& slot, CodePlace where = CodePlace::current())
    {
        addMember<T>(name, slot, true, where);
    }

    template <class T>
    void control(std::string_view name, void (T::*pressed)(Object*, unsigned))
    {
        add(m_controls, name, Selector<Object*, unsigned>(static_cast<T*>(m_target), pressed));
    }
    template <class T>
    void menu(std::string_view name, void (T::*pressed)(Object*))
    {
        add(m_menus, name, Selector<Object*>(static_cast<T*>(m_target), pressed));
    }
    template <class T>
    void callback(std::string_view name, void (T::*called)(Node*))
    {
        add(m_callbacks, name, Selector<Node*>(static_cast<T*>(m_target), called));
    }

    void property(std::string_view name, std::string& slot);
    void property(std::string_view name, int& slot);
    void property(std::string_view name, float& slot);
    void property(std::string_view name, bool& slot);
    void property(std::string_view name, std::function<void(const LayoutValue&)> take);

    // A timeline whose end the class waits for: the layout compiler checks that it exists and ends.
    void timeline(std::string_view name);

    const std::vector<Member>& members() const { return m_members; }
    std::vector<std::string> controlNames() const;
    std::vector<std::string> menuNames() const;
    std::vector<std::string> callbackNames() const;
    std::vector<std::string> propertyNames() const;
    const std::vector<std::string>& timelines() const { return m_timelines; }

    bool assign(std::string_view member, Node* node); // true when the name is known
    bool assign(std::string_view property, const LayoutValue& value) const;
    void logMissingMembers() const; // those that no node was assigned to; optional ones may be missing
    Selector<Object*, unsigned> findControl(std::string_view name) const;
    Selector<Object*> findMenu(std::string_view name) const;
    Selector<Node*> findCallback(std::string_view name) const;

private:
    template <class S>
    using Named = std::vector<std::pair<std::string, S>>;

    template <class S>
    static void add(Named<S>& list, std::string_view name, S value)
    {
        for (auto& [known, old] : list) {
            if (known == name) {
                old = std::move(value);
                return;
            }
        }
        list.emplace_back(name, std::move(value));
    }

    template <class T>
    void addMember(std::string_view name, Ref<T>& slot, bool optional, CodePlace where)
    {
        addMember({std::string(name), optional,
            [&slot](Node* node) {
                slot = as<T>(node);
                return slot.get() != nullptr;
            },
            [](Node* node) { return as<T>(node) != nullptr; }, typeid(T).name(), where, false});
    }
    void addMember(Member member);

    Object* m_target;
    std::vector<Member> m_members;
    Named<Selector<Object*, unsigned>> m_controls;
    Named<Selector<Object*>> m_menus;
    Named<Selector<Node*>> m_callbacks;
    Named<std::function<void(const LayoutValue&)>> m_properties;
    std::vector<std::string> m_timelines;
};

// Answers the reader's hooks from the binding table of the class. Comes after the node in a class's bases.
// The table is built when the first name of an object is asked for and dropped when the file is read.
class LayoutBound : public SelectorResolver, public MemberAssigner {
public:
    Selector<Object*> onResolveCCBCCMenuItemSelector(Object* target, std::string_view name) override;
    Selector<Object*, unsigned> onResolveCCBCCControlSelector(Object* target, std::string_view name) override;
    Selector<Node*> onResolveCCBCCCallFuncSelector(Object* target, std::string_view name) override;
    bool onAssignCCBMemberVariable(Object* target, std::string_view name, Node* node) override;
    bool onAssignCCBCustomProperty(Object* target, std::string_view name, const LayoutValue& value) override;

    // The whole table, for the layout compiler's contract.
    LayoutBindings describeLayout();
    // The file is read: logs the members it lacks and drops the table.
    void endLayoutBindings();

protected:
    virtual void bindLayout(LayoutBindings&) {}

private:
    LayoutBindings& bindings();

    std::unique_ptr<LayoutBindings> m_bindings;
};

}
