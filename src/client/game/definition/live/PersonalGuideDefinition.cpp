/*
 * Reads the guide's tasks and their speeches from definition data; the nested constructors do the
 * work while initBy asks for the list.
 */
#include "client/game/definition/live/PersonalGuideDefinition.h"

namespace brinvale {

PersonalTaskSpeechDefinition::PersonalTaskSpeechDefinition(const Item& speech)
    : loca(Definition::getValueString(speech, "loca")),
      modelName(Definition::getValueString(speech, "ui_model")),
      guideTexture(Definition::getValueString(speech, "guide_texture")),
      guideOrienation(Definition::getValueString(speech, "guide_orientation")) {}

PersonalTaskDefinition::PersonalTaskDefinition(const Item& task)
    : id(Definition::getValueString(task, "id")),
      type(Definition::getValueString(task, "type")),
      speeches(task.list<PersonalTaskSpeechDefinition>("speeches", "speech")) {}

void PersonalGuideDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    // Assigning replaces the whole list, so no reference into tasks() may be kept across another
    // call of this method.
    _tasks = item.list<PersonalTaskDefinition>("tasks", "task");
}

}  // namespace brinvale
