/*
 * Collects a task's fields as text that is ready to be written, and puts them out as XML in the
 * order in which they were first set. Escaping happens once, on the way in, so write() and merge()
 * can use the stored values as they are.
 */
#include "client/service/connection/task/Task.h"

#include <algorithm>

#include "client/game/protocol/Secrets.h"
#include "platform/Xml.h"

namespace brinvale {

Task& Task::set(const char* field, std::string_view value) { return set(field, Markup{escapeXml(value)}); }

Task& Task::set(const char* field, Markup value) {
    if (Field* present = find(field))
        present->value = std::move(value.text);
    else
        _fields.push_back({field, std::move(value.text)});
    return *this;
}

Task& Task::setSecret(const char* field, std::string_view value) {
    // Both spellings are registered, because a value with an ampersand reads differently in the
    // written task than in plain text.
    Secrets::add(value);
    Secrets::add(escapeXml(value));
    return set(field, value);
}

std::string_view Task::field(std::string_view name) const {
    const Field* field = const_cast<Task*>(this)->find(name);
    return field ? std::string_view(field->value) : std::string_view();
}

Task::Field* Task::find(std::string_view name) {
    const auto found = std::ranges::find(_fields, name, &Field::name);
    return found == _fields.end() ? nullptr : &*found;
}

Task& Task::joinBy(const char* field) {
    _joined = field;
    return *this;
}

bool Task::merge(const Task& next) {
    if (_joined.empty() || next._joined != _joined || next._action != _action) return false;
    const auto alike = [this](const Field& a, const Field& b) {
        return a == b || (a.name == _joined && b.name == _joined);
    };
    // Compared position by position, so the same fields set in another order don't merge. The time
    // isn't compared: this task keeps its own, and that of the next is dropped.
    if (!std::ranges::equal(_fields, next._fields, alike)) return false;
    // Values 12 and 15 become 12,15.
    find(_joined)->value.append(",").append(next.field(_joined));
    return true;
}

void Task::write(std::string& text) const {
    text.append("<task>\n<action>").append(_action).append("</action>\n");
    for (const Field& field : _fields)
        text.append("<")
            .append(field.name)
            .append(">")
            .append(field.value)
            .append("</")
            .append(field.name)
            .append(">\n");
    text.append("<time>").append(toText(_timestamp)).append("</time>\n</task>\n");
}

}  // namespace brinvale
