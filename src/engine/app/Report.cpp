#include "engine/app/Report.h"

#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "engine/base/Text.h"
#include "engine/object/Scene.h"
#include "engine/object/Time.h"

#include <nlohmann/json.hpp>
#include <sys/resource.h>

namespace engine {

namespace {

struct Value {
    std::string name;
    std::function<std::string()> text;
    std::function<std::int64_t()> number;   // when it has no text
};
Static<std::vector<Value>> values;

void Put(Value value) {
    std::erase_if(*values, [&](const Value& old) { return old.name == value.name; });
    values->push_back(std::move(value));
}

int CountObjects(const ObjectList& objects) {
    int count = 0;
    for (const SceneObject& object : objects) count += 1 + CountObjects(object.Children());
    return count;
}

int CountObjects() {
    int count = CountObjects(Scene::Kept().Roots());
    for (const Scene* scene : Scene::All()) count += CountObjects(scene->Roots());
    return count;
}

double PeakMemoryMB() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return double(usage.ru_maxrss) / 1024;
}

double Rounded(double number) { return std::round(number * 1000) / 1000; }

} // namespace

void Report::Add(std::string_view name, std::function<std::string()> text) {
    Put({std::string(name), std::move(text), {}});
}
void Report::Add(std::string_view name, std::function<std::int64_t()> number) {
    Put({std::string(name), {}, std::move(number)});
}

std::string Report::Text(std::string_view name) {
    for (const Value& value : *values)
        if (value.name == name) return value.text ? value.text() : ToText(value.number());
    return {};
}

bool Report::Write(const std::string& file, double msPerFrame) {
    nlohmann::ordered_json report{
        {"frames", Time::frameCount},
        {"msPerFrame", Rounded(msPerFrame)},
        {"peakMemoryMB", Rounded(PeakMemoryMB())},
        {"objects", CountObjects()},
        {"scene", Scene::Active().name},
    };
    for (const Value& value : *values) {
        if (value.text) report[value.name] = value.text();
        else report[value.name] = value.number();
    }
    return WriteFileWhole(file, report.dump(4, ' ', false, nlohmann::json::error_handler_t::replace) + "\n");
}

} // namespace engine
