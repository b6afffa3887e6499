/*
 * Gathers figures about a run and writes them as one JSON object. Begin clears the totals,
 * NoteFrame adds to them frame by frame, and Write combines them with the values registered
 * through Add and AddMeasure. Those are stored as functions, so Text and Write get their state at
 * the moment of asking.
 */
#include "engine/app/Report.h"

#include "engine/base/ErrorCount.h"
#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "engine/base/Text.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/TextureStore.h"
#include "engine/object/Scene.h"
#include "engine/object/Time.h"
#include "engine/sound/Sound.h"

#include <nlohmann/json.hpp>
#include <sys/resource.h>
#include <unistd.h>

#include <fstream>

namespace engine {

namespace {

struct Value {
    std::string name;
    std::function<nlohmann::ordered_json()> ask;
};
Static<std::vector<Value>> values;

struct Totals {
    // The error count at Begin, which Write subtracts: 3 before and 5 at the end are reported as
    // 2.
    std::int64_t errorsBefore = 0;
    double milliseconds = 0;
    double lastFrameMs = 0;
    double leftOutMs = 0;
    int mostDrawCalls = 0;
    std::size_t mostTextureBytes = 0;
};
Static<Totals> totals;

// Keeps names unique. A replaced value moves to the end of the list, and so is asked last.
void Put(Value value) {
    std::erase_if(*values, [&](const Value& old) { return old.name == value.name; });
    values->push_back(std::move(value));
}

// Counts each object and, by recursion, everything below it: a root with two children, one of
// which has a child, gives 4.
int CountIn(const ObjectList& objects) {
    int count = 0;
    for (const SceneObject& object : objects) count += 1 + CountIn(object.Children());
    return count;
}

double PeakMemoryMB() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    // Linux gives ru_maxrss in kilobytes, so 204800 becomes 200 MB.
    return double(usage.ru_maxrss) / 1024;
}

double Rounded(double number) { return std::round(number * 1000) / 1000; }

} // namespace

void Report::Add(std::string_view name, std::function<std::string()> text) { Put({std::string(name), std::move(text)}); }
void Report::Add(std::string_view name, std::function<std::int64_t()> number) { Put({std::string(name), std::move(number)}); }

void Report::AddMeasure(std::string_view name, std::function<double()> measure) {
    Put({std::string(name), [measure] { return Rounded(measure()); }});
}

int Report::CountObjects() {
    int count = CountIn(Scene::Kept().Roots());
    for (const Scene* scene : Scene::All()) count += CountIn(scene->Roots());
    return count;
}

double Report::MemoryMB() {
    // The first two fields of statm are the total and the resident size in pages; the first is
    // read only to reach the second. If the file cannot be opened, the result is 0.
    std::size_t pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return double(resident) * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

std::string Report::Text(std::string_view name) {
    for (const Value& value : *values) {
        if (value.name != name) continue;
        const nlohmann::ordered_json now = value.ask();
        // A string is returned without the quotes that dump would put around it; a number becomes
        // its digits.
        return now.is_string() ? now.get<std::string>() : now.dump();
    }
    return {};
}

void Report::Begin() { totals = Totals{.errorsBefore = ErrorCount()}; }

void Report::NoteFrame(double milliseconds) {
    // Taking the time also clears it, so it is subtracted from one frame only: 20 ms with 4 left
    // out count as 16.
    milliseconds -= std::exchange(totals->leftOutMs, 0);
    totals->milliseconds += milliseconds;
    totals->lastFrameMs = milliseconds;
    totals->mostDrawCalls = std::max(totals->mostDrawCalls, Drawing::LastCounts().drawCalls);
    totals->mostTextureBytes = std::max(totals->mostTextureBytes, TextureStore::Bytes());
}

double Report::LastFrameMs() { return totals->lastFrameMs; }

void Report::LeaveOut(double milliseconds) { totals->leftOutMs += milliseconds; }

bool Report::Write(const std::string& file) {
    nlohmann::ordered_json report{
        {"frames", Time::frameCount},
        {"errors", ErrorCount() - totals->errorsBefore},
        {"msPerFrame", Rounded(totals->milliseconds / double(std::max<std::int64_t>(1, Time::frameCount)))},
        {"peakMemoryMB", Rounded(PeakMemoryMB())},
        {"objects", CountObjects()},
        {"scene", Scene::Active().name},
        {"volley", Sound::GreatestVolley().starts},
        {"volleyClip", Sound::GreatestVolley().clip},
    };
    if (totals->mostDrawCalls > 0) {
        report["drawCalls"] = totals->mostDrawCalls;
        report["textureMB"] = Rounded(double(totals->mostTextureBytes) / (1 << 20));
    }
    // Assigned by name, so an added value replaces an engine value of the same name.
    for (const Value& value : *values) report[value.name] = value.ask();
    // Invalid UTF-8 in a text is replaced; by default, dump would throw and no report would be
    // written.
    return WriteFileWhole(file, report.dump(4, ' ', false, nlohmann::json::error_handler_t::replace) + "\n");
}

} // namespace engine
