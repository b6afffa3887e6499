/*
 * Plays sounds through OpenAL on a fixed set of channels, to the sound card or into a WAV file.
 * The static functions run on the game's thread: they pick a channel, set its gain, pitch, side
 * and filter directly, and pass on what concerns samples as orders. `Work` carries the orders out,
 * refills the channels that play and then unpacks at most one waiting sound. A thread calls it for
 * the card; for a file there is no thread, and Update calls it before rendering. The atomic
 * `isBusy` and `position` carry news back to the game's side.
 */
#include "engine/sound/SoundDevice.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/object/Time.h"
#include "engine/sound/PackedSound.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <fcntl.h>
#include <sndfile.h>
#include <unistd.h>

#include <array>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

namespace {

constexpr int framesAhead = 4096;       // frames of a sound in one buffer
constexpr int buffersAhead = 4;         // buffers of each channel: about a third of a second in all
constexpr int fileRate = 48000;

/// A channel of the card. Only the game's thread uses `manner` and `isTaken`. Only the feeding thread, which hands samples to the
/// card, uses `sound` and the members after it.
struct Channel {
    ALuint source = 0;
    ALuint filter = 0;
    SoundDevice::Manner manner;
    bool isTaken = false;                   // in use by the game, even if the sound has come to its end since
    // A channel can be given away again only when `isTaken` and `isBusy` are both false. Start
    // sets this flag before it gives the order, so the channel is not picked twice; Free clears
    // it.
    std::atomic<bool> isBusy = false;       // until the feeding thread is done with the sound
    std::atomic<double> position = 0;       // seconds

    std::shared_ptr<PackedSound> sound;
    std::unique_ptr<SampleReader> reader;
    std::array<ALuint, buffersAhead> buffers{};
    std::vector<ALuint> idle;
    std::int64_t framesDone = 0;            // frames of the sound before the buffer that plays
    bool loops = false;
    bool isStopping = false;
    std::int64_t silentFrom = 0;            // the frame that was heard when the channel was told to stop
    bool isAtEnd = false;
};

/// An order from the game's thread to the feeding thread.
struct Order {
    enum Kind : std::uint8_t { Start, Stop, Leave, Unpack } kind;
    Channel* channel = nullptr;
    std::shared_ptr<PackedSound> sound = nullptr;
    double seconds = 0;
    bool loops = false;
};

class Device {
public:
    explicit Device(const std::string& wavFile);
    ~Device();
    bool IsOpen() const { return context; }

    void Give(Order order);
    void Update();

    std::array<Channel, SoundDevice::channelCount> channels;
    bool hasFilters = false;

private:
    void MakeChannels();
    void Run(std::stop_token stop);
    void Work();
    void Obey(Order& order);
    void Begin(Channel& channel, Order& order);
    static std::int64_t FramesHeard(const Channel& channel);
    void Feed(Channel& channel);
    bool Fill(Channel& channel, ALuint buffer);
    void Free(Channel& channel);

    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    SNDFILE* file = nullptr;
    double fileFrames = 0;              // still to be written to the file, with fractions

    std::vector<std::int16_t> samples;
    // Guards `orders` alone. Only the feeding side touches `samples` and `packed`, so they need no
    // lock.
    std::mutex lock;
    std::condition_variable_any wake;
    std::vector<Order> orders;
    std::deque<std::shared_ptr<PackedSound>> packed;      // to be unpacked one at a time, so that no channel has to wait
    std::jthread thread;
};

/// Silences stderr while it lives, because without a sound card the system's libraries complain at length.
class Hush {
public:
    Hush() : old(dup(STDERR_FILENO)) {
        const int nowhere = open("/dev/null", O_WRONLY);
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
    }
    ~Hush() {
        dup2(old, STDERR_FILENO);
        close(old);
    }
    Hush(const Hush&) = delete;
    Hush& operator=(const Hush&) = delete;

private:
    int old;
};

Device::Device(const std::string& wavFile) {
    if (wavFile.empty()) {
        const Hush hush;
        // The sound library reads this file in addition to the player's own settings. If the player's environment names another
        // file already, that one is used.
        setenv("ALSOFT_CONF", JoinPath(ContentFolder(), "Sound.conf").c_str(), 0);
        device = alcOpenDevice(nullptr);
        if (device) context = alcCreateContext(device, nullptr);
    } else {
        SF_INFO info{};
        info.samplerate = fileRate;
        info.channels = 2;
        info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
        file = sf_open(wavFile.c_str(), SFM_WRITE, &info);
        // A loopback device makes samples only when asked to, which lets Update render just as
        // much as a frame of the game lasts. If the file cannot be opened, device and context stay
        // null and IsOpen returns false.
        device = file ? alcLoopbackOpenDeviceSOFT(nullptr) : nullptr;
        const ALCint wanted[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT,
                                 ALC_FREQUENCY, fileRate, ALC_HRTF_SOFT, ALC_FALSE, 0};
        if (device) context = alcCreateContext(device, wanted);
    }
    if (!context || !alcMakeContextCurrent(context)) return;
    MakeChannels();
    if (!file) thread = std::jthread([this](std::stop_token stop) { Run(stop); });
}

Device::~Device() {
    if (thread.joinable()) {
        thread.request_stop();
        wake.notify_all();
        thread.join();
    }
    if (context) {
        for (Channel& channel : channels) {
            // Takes the buffers off the source, since OpenAL refuses to delete a buffer that is
            // still attached.
            Free(channel);
            alDeleteSources(1, &channel.source);
            alDeleteBuffers(buffersAhead, channel.buffers.data());
            if (channel.filter) alDeleteFilters(1, &channel.filter);
        }
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context);
    }
    if (device) alcCloseDevice(device);
    if (file) sf_close(file);
}

void Device::MakeChannels() {
    hasFilters = alcIsExtensionPresent(device, "ALC_EXT_EFX");
    samples.resize(std::size_t(framesAhead) * 2);
    // With no distance model, and positions relative to the listener, the place of a source only
    // sets its direction; it does not make the sound quieter.
    alDistanceModel(AL_NONE);
    for (Channel& channel : channels) {
        alGenSources(1, &channel.source);
        alGenBuffers(buffersAhead, channel.buffers.data());
        channel.idle.assign(channel.buffers.begin(), channel.buffers.end());
        alSourcei(channel.source, AL_SOURCE_RELATIVE, AL_TRUE);
        if (!hasFilters) continue;
        alGenFilters(1, &channel.filter);
        alFilteri(channel.filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    }
}

void Device::Give(Order order) {
    {
        std::lock_guard guard(lock);
        orders.push_back(std::move(order));
    }
    wake.notify_one();
}

void Device::Run(std::stop_token stop) {
    while (!stop.stop_requested()) {
        Work();
        std::unique_lock guard(lock);
        // Sleeps at most 20 ms at a time, far less than what is buffered, so that the channels do
        // not run dry. While sounds wait to be unpacked it does not sleep at all.
        wake.wait_for(guard, stop, std::chrono::milliseconds(20), [this] { return !orders.empty() || !packed.empty(); });
    }
}

void Device::Work() {
    std::vector<Order> given;
    {
        std::lock_guard guard(lock);
        given.swap(orders);
    }
    // Once the heard frame has moved on from `silentFrom`, the card has mixed a stretch with gain
    // 0, and cutting the sound off makes no click.
    for (Channel& channel : channels)
        if (channel.isStopping && FramesHeard(channel) != channel.silentFrom) Free(channel);
    for (Order& order : given) Obey(order);
    for (Channel& channel : channels)
        if (channel.reader) Feed(channel);
    if (packed.empty()) return;
    packed.front()->Unpack();
    packed.pop_front();
}

void Device::Obey(Order& order) {
    Channel* channel = order.channel;
    switch (order.kind) {
    case Order::Start: return Begin(*channel, order);
    case Order::Unpack: return packed.push_back(std::move(order.sound));
    case Order::Leave:
        // The reader goes on from where it is and stops at the next end of the sound, so a new
        // pass that is already buffered is still heard.
        channel->loops = false;
        return;
    case Order::Stop:
        channel->isStopping = true;     // the card fades the sound out, since its gain is 0; then `Work` frees the channel
        channel->silentFrom = FramesHeard(*channel);
        return;
    }
}

void Device::Begin(Channel& channel, Order& order) {
    channel.sound = std::move(order.sound);
    channel.loops = order.loops;
    channel.isAtEnd = false;
    // A Stop may have been ordered just as the old sound ended and freed the channel. Without this
    // reset, that late order would cut off the new sound.
    channel.isStopping = false;
    channel.isBusy = true;
    channel.reader = channel.sound->Open();
    const SoundMeasures& measures = channel.sound->measures;
    // For example, 1.5 seconds at a rate of 48000 give frame 72000; a time beyond the end becomes
    // the end.
    channel.framesDone = std::min(std::int64_t(order.seconds * measures.rate), measures.frames);
    if (channel.reader && channel.framesDone > 0) channel.reader->Seek(channel.framesDone);
    if (!channel.reader) Free(channel);
}

// OpenAL counts the offset from the first buffer that is still queued. When Feed takes off a
// played buffer of 4096 frames, `framesDone` grows by 4096 and the offset shrinks by as much, so
// the sum stays right.
std::int64_t Device::FramesHeard(const Channel& channel) {
    ALint offset;
    alGetSourcei(channel.source, AL_SAMPLE_OFFSET, &offset);
    return channel.framesDone + offset;
}

void Device::Feed(Channel& channel) {
    ALint done = 0;
    alGetSourcei(channel.source, AL_BUFFERS_PROCESSED, &done);
    for (; done > 0; --done) {
        ALuint buffer;
        alSourceUnqueueBuffers(channel.source, 1, &buffer);
        ALint size;
        alGetBufferi(buffer, AL_SIZE, &size);
        channel.framesDone += size / int(sizeof(std::int16_t)) / channel.sound->measures.channels;
        channel.idle.push_back(buffer);
    }
    while (!channel.isAtEnd && !channel.idle.empty() && Fill(channel, channel.idle.back())) {
        alSourceQueueBuffers(channel.source, 1, &channel.idle.back());
        channel.idle.pop_back();
    }
    channel.position = double(FramesHeard(channel)) / channel.sound->measures.rate;
    ALint state;
    alGetSourcei(channel.source, AL_SOURCE_STATE, &state);
    if (state == AL_PLAYING) return;
    // The source is not playing although buffers are queued: either the sound is new, or the queue
    // ran dry and has just been refilled. If nothing is queued and nothing is left to read, the
    // sound is over.
    if (channel.idle.size() < buffersAhead) alSourcePlay(channel.source);
    else if (channel.isAtEnd) Free(channel);
}

// Reads on across the end of a loop, so that there is no gap: with a looping sound of 3000 frames,
// a buffer gets all 3000 and then the first 1096 again. Returns false if there was nothing to put
// into the buffer, which then stays idle.
bool Device::Fill(Channel& channel, ALuint buffer) {
    const int width = channel.sound->measures.channels;
    int filled = 0;
    // True: the reader is back at the beginning of the sound, and has read nothing since. Without this check, an empty sound
    // would loop for ever.
    bool isFresh = false;
    while (filled < framesAhead) {
        const int read = channel.reader->Read(samples.data() + std::size_t(filled) * width, framesAhead - filled);
        filled += read;
        if (read > 0) {
            isFresh = false;
        } else if (channel.loops && !isFresh && channel.reader->Seek(0)) {
            isFresh = true;
        } else {
            channel.isAtEnd = true;
            break;
        }
    }
    if (filled == 0) return false;
    alBufferData(buffer, width == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 ALsizei(std::size_t(filled) * width * sizeof(std::int16_t)), channel.sound->measures.rate);
    return true;
}

// Stopping comes first, because a source lets go of its queue only when it is not playing.
// Clearing `isBusy` comes last: from then on the game's thread may take the channel for another
// sound.
void Device::Free(Channel& channel) {
    alSourceStop(channel.source);
    alSourcei(channel.source, AL_BUFFER, 0);
    channel.idle.assign(channel.buffers.begin(), channel.buffers.end());
    channel.reader.reset();
    channel.sound.reset();
    channel.isStopping = false;
    channel.isBusy = false;
}

void Device::Update() {
    if (!file) return;
    Work();
    fileFrames += double(Time::unscaledDeltaTime) * fileRate;
    // Fractions carry over: at 144 frames a second, 333.33 are due each time, which gives 333, 333
    // and 334. The small addition keeps 799.9999 from being cut down to 799.
    const int count = int(fileFrames + 0.001);
    fileFrames -= count;
    std::vector<std::int16_t> mix(std::size_t(count) * 2);
    alcRenderSamplesSOFT(device, mix.data(), count);
    sf_writef_short(file, mix.data(), count);
}

std::unique_ptr<Device> device;
std::vector<std::shared_ptr<PackedSound>> awaited;      // asked for without a device; the next Update marks them as loaded

// Sends nothing if the manner is the same as before, and everything for a new sound, because the
// source still has the settings of the sound before it.
void Apply(Channel& channel, const SoundDevice::Manner& manner, bool isNew) {
    SoundDevice::Manner& old = channel.manner;
    if (!isNew && old == manner) return;
    const ALuint source = channel.source;
    alSourcef(source, AL_GAIN, manner.gain);
    alSourcef(source, AL_PITCH, std::max(manner.pitch, 0.01f));
    if (isNew || old.side != manner.side) {
        // Puts the source on a half circle in front of the listener, at distance 1: a side of 0.6
        // lies 0.8 ahead. Forward is negative z.
        const float ahead = std::sqrt(std::max(0.0f, 1 - manner.side * manner.side));
        alSource3f(source, AL_POSITION, manner.side, 0, -ahead);
    }
    if (isNew) alSourcei(source, AL_SOURCE_SPATIALIZE_SOFT, manner.isPlaced ? AL_TRUE : AL_AUTO_SOFT);
    if (channel.filter && (isNew || old.muffle != manner.muffle)) {
        alFilterf(channel.filter, AL_LOWPASS_GAINHF, std::clamp(1 - manner.muffle, 0.0f, 1.0f));
        // OpenAL copies the settings of a filter when it is attached, so it has to be attached
        // again after each change.
        alSourcei(source, AL_DIRECT_FILTER, ALint(manner.muffle > 0 ? channel.filter : AL_FILTER_NULL));
    }
    old = manner;
}

} // namespace

bool SoundDevice::Open() {
    device = std::make_unique<Device>("");
    if (device->IsOpen()) return true;
    device.reset();
    LogInfo("There is no sound device; the game goes on without sound");
    return false;
}

bool SoundDevice::OpenFile(const std::string& wavFile) {
    // The old device goes first: its destructor clears the current context, which would otherwise
    // take it from the new device.
    device.reset();
    device = std::make_unique<Device>(wavFile);
    if (device->IsOpen()) return true;
    device.reset();
    LogError("Sound cannot be written to ", wavFile);
    return false;
}

void SoundDevice::Close() { device.reset(); }
bool SoundDevice::IsOpen() { return device != nullptr; }

int SoundDevice::Start(std::shared_ptr<PackedSound> sound, double seconds, bool loops, const Manner& manner) {
    if (!device || !sound) return -1;
    for (int i = 0; i < channelCount; ++i) {
        Channel& channel = device->channels[std::size_t(i)];
        if (channel.isTaken || channel.isBusy) continue;
        channel.isTaken = channel.isBusy = true;
        channel.position = 0;
        // Comes before the order, because an earlier Stop may have left the gain at 0, and the
        // feeding thread may start the sound at once.
        Apply(channel, manner, true);
        device->Give({Order::Start, &channel, std::move(sound), seconds, loops});
        return i;
    }
    return -1;
}

void SoundDevice::Change(int index, const Manner& manner) {
    if (!device || index < 0) return;
    Apply(device->channels[std::size_t(index)], manner, false);
}

double SoundDevice::Position(int index) {
    return device && index >= 0 ? device->channels[std::size_t(index)].position.load() : 0;
}

void SoundDevice::Stop(int index) {
    if (!device || index < 0) return;
    Channel& channel = device->channels[std::size_t(index)];
    channel.isTaken = false;
    if (!channel.isBusy) return;
    alSourcef(channel.source, AL_GAIN, 0);
    device->Give({Order::Stop, &channel});
}

void SoundDevice::Leave(int index) {
    if (!device || index < 0) return;
    Channel& channel = device->channels[std::size_t(index)];
    channel.isTaken = false;
    device->Give({Order::Leave, &channel});
}

void SoundDevice::Unpack(const std::shared_ptr<PackedSound>& sound) {
    if (device) device->Give({Order::Unpack, nullptr, sound});
    else awaited.push_back(sound);
}

void SoundDevice::Update() {
    for (const std::shared_ptr<PackedSound>& sound : awaited) sound->state = AudioClip::LoadState::Loaded;
    awaited.clear();
    if (device) device->Update();
}

} // namespace engine
