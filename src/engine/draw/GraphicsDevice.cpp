/*
 * Draws a `DrawList` with OpenGL ES into a texture of the screen's size or into render textures,
 * then copies the screen's texture to the window or reads pixels back. `Render` uploads vertices
 * and indices once and draws the views in order, each with its batches first and its effect steps
 * after them. The GL objects live in `State`, so a context must be current from `Open` to `Close`.
 * Pictures are kept with their rows from the top and colours multiplied by alpha; `PixelBox`,
 * `Show` and `ReadTarget` convert where others expect something else.
 */
#include "engine/draw/GraphicsDevice.h"

#include "engine/base/Log.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Screen.h"
#include "engine/draw/TextureStore.h"
#include "engine/object/Time.h"

#include <epoxy/gl.h>

#include <cmath>
#include <cstddef>
#include <map>

namespace engine {

namespace {

struct Program {
    GLuint name = 0;

    void Use() const { glUseProgram(name); }
    // Gives -1 for a uniform that the shader does not use, and GL ignores values set there. The
    // `Set` methods write to the program in use, so `Use` must come first.
    GLint Place(const char* uniform) const { return glGetUniformLocation(name, uniform); }
    void Set(const char* uniform, Vec2 value) const { glUniform2f(Place(uniform), value.x, value.y); }
    void Set(const char* uniform, Vec4 value) const { glUniform4f(Place(uniform), value.x, value.y, value.z, value.w); }
};

GLuint Compile(GLenum kind, std::initializer_list<const char*> parts) {
    GLuint shader = glCreateShader(kind);
    // GL joins the parts in order, so a `#version` line has to begin the first one.
    glShaderSource(shader, GLsizei(parts.size()), parts.begin(), nullptr);
    glCompileShader(shader);
    GLint isDone = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isDone);
    if (!isDone) {
        char text[2000] = "";
        glGetShaderInfoLog(shader, sizeof text, nullptr, text);
        LogError("A shader does not compile: ", text);
    }
    return shader;
}

Program Link(GLuint vertexShader, GLuint fragmentShader) {
    Program program{glCreateProgram()};
    glAttachShader(program.name, vertexShader);
    glAttachShader(program.name, fragmentShader);
    glLinkProgram(program.name);
    // The shaders are attached, so GL only marks them here and frees them together with the
    // program.
    glDeleteShader(vertexShader);
    glDeleteShader(fragmentShader);
    return program;
}

// A rectangle in the pixels of a picture, whose rows count from the top, while `Rect` counts from the lower left corner.
struct PixelBox {
    GLint x, y;
    GLsizei width, height;

    PixelBox(const Rect& rect, int pictureHeight) {
        // Rounds the edges, not the size, so that rectangles that touch still touch in pixels: one
        // from 0.4 to 1.6 covers 0 to 2, and its neighbour starts at 2. In a picture 100 high, y =
        // 10 with height 30 becomes y = 60 with height 30. Negative sizes become 0, because GL
        // refuses them.
        x = GLint(std::lround(rect.x));
        width = std::max(0, GLint(std::lround(rect.x + rect.width)) - x);
        y = pictureHeight - GLint(std::lround(rect.y + rect.height));
        height = std::max(0, pictureHeight - GLint(std::lround(rect.y)) - y);
    }
};

} // namespace

struct GraphicsDevice::State {
    // A texture that is drawn on or copied to. It loses its content when its size changes.
    struct Surface {
        GLuint texture = 0;
        int width = 0, height = 0;

        void Resize(int newWidth, int newHeight);
    };

    GLuint drawTarget = 0, readTarget = 0;                          // framebuffers
    // `emptyArray` has no attributes, for the triangle of `Run`, which needs no vertex data.
    GLuint vertexArray = 0, emptyArray = 0, vertices = 0, indices = 0;
    // The code is compared by its address, so each shader's text must stay at one place in memory.
    std::map<std::pair<const char*, int>, Program> programs;        // by fragment code and the features compiled in, as bits
    Surface screen, copy;
    // "llvmpipe" is Mesa's renderer on the processor. The query runs as soon as a `State` is made,
    // which therefore needs a current context.
    const bool isProcessor = std::string_view(reinterpret_cast<const char*>(glGetString(GL_RENDERER))).starts_with("llvmpipe");

    State();
    ~State();
    const Program& Find(const Batch& batch);
    const Program& FindStep(std::string_view name);
    void Draw(const DrawnView& view);
    void DrawBatch(const DrawnView& view, const Batch& batch, int height);
    void Run(const CameraEffect::Step& step, const PixelBox& area, int width, int height);
};

std::unique_ptr<GraphicsDevice::State> GraphicsDevice::state;

void GraphicsDevice::State::Surface::Resize(int newWidth, int newHeight) {
    if (width == newWidth && height == newHeight) return;
    width = newWidth;
    height = newHeight;
    // `glTexStorage2D` fixes the size of a texture for good, so another size takes a new texture.
    if (texture) glDeleteTextures(1, &texture);
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

GraphicsDevice::State::State() {
    glGenFramebuffers(1, &drawTarget);
    glGenFramebuffers(1, &readTarget);
    glGenVertexArrays(1, &emptyArray);
    glGenVertexArrays(1, &vertexArray);
    glGenBuffers(1, &vertices);
    glGenBuffers(1, &indices);
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    // The vertex array remembers this binding but not that of `GL_ARRAY_BUFFER`, which `Render`
    // therefore binds again.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    auto floats = [](GLuint place, GLint count, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<void*>(offset));
    };
    // The first number is the attribute's location, which must agree with the vertex program.
    floats(0, 2, offsetof(Vertex, position));
    floats(1, 2, offsetof(Vertex, uv));
    floats(2, 4, offsetof(Vertex, color));
    floats(3, 4, offsetof(Vertex, values));
    floats(5, 1, offsetof(Vertex, texels));
    glEnableVertexAttribArray(4);
    glVertexAttribIPointer(4, 1, GL_UNSIGNED_INT, sizeof(Vertex), reinterpret_cast<void*>(offsetof(Vertex, source)));
    glBindVertexArray(0);
}

GraphicsDevice::State::~State() {
    for (const auto& [body, program] : programs) glDeleteProgram(program.name);
    // GL ignores the name 0, so surfaces that were never sized do no harm.
    for (GLuint texture : {screen.texture, copy.texture}) glDeleteTextures(1, &texture);
    for (GLuint buffer : {vertices, indices}) glDeleteBuffers(1, &buffer);
    for (GLuint array : {vertexArray, emptyArray}) glDeleteVertexArrays(1, &array);
    for (GLuint target : {drawTarget, readTarget}) glDeleteFramebuffers(1, &target);
}

// Returns the shader program for a batch, compiled without the features that the batch does not use. Without a graphics card,
// the processor would compute them for each pixel all the same.
const Program& GraphicsDevice::State::Find(const Batch& batch) {
    const bool hasSecond = batch.arrays[1] >= 0;
    // A batch that dissolves and has a second array gets 1 + 2 = 3. A new key adds an entry with
    // name 0, which means not yet built. The returned reference stays valid, because a map does
    // not move its entries.
    Program& program = programs[{batch.shader->program, hasSecond + 2 * batch.dissolves + 4 * batch.isOfTarget}];
    if (!program.name) {
        const std::string needs = Format("#version 300 es\nconst bool hasSecond = {0}, dissolves = {1}, isOfTarget = {2}, isProcessor = {3};\n",
                                         hasSecond, batch.dissolves, batch.isOfTarget, isProcessor);
        program = Link(Compile(GL_VERTEX_SHADER, {needs.c_str(), vertexProgram}),
                       Compile(GL_FRAGMENT_SHADER, {needs.c_str(), fragmentStart, batch.shader->program}));
        program.Use();
        // A program keeps its uniforms, so the samplers are set only once. The units 0 and 1 are
        // those that `DrawBatch` binds.
        glUniform1i(program.Place("firstArray"), 0);
        glUniform1i(program.Place("secondArray"), 1);
    }
    return program;
}

const Program& GraphicsDevice::State::FindStep(std::string_view name) {
    // The name must be one of `ScreenShaders`, for nothing else ends the search.
    const ScreenShader* shader = ScreenShaders().data();
    while (shader->name != name) shader++;
    Program& program = programs[{shader->program, 0}];
    if (!program.name)
        program = Link(Compile(GL_VERTEX_SHADER, {screenVertexProgram}),
                       Compile(GL_FRAGMENT_SHADER, {screenFragmentStart, shader->program}));
    return program;
}

void GraphicsDevice::State::DrawBatch(const DrawnView& view, const Batch& batch, int height) {
    const Program& program = Find(batch);
    program.Use();
    program.Set("middle", view.middle);
    program.Set("right", view.right);
    program.Set("up", view.up);
    // Starting again every hour keeps the float precise: below 3600, its steps are at most 1/4096
    // of a second.
    glUniform1f(program.Place("seconds"), float(std::fmod(Time::time, 3600.0)));
    for (int i = 0; i < 2; i++) {
        // Without a second array, the first is bound to both units. A batch without textures binds
        // nothing.
        const int array = batch.arrays[i] >= 0 ? batch.arrays[i] : batch.arrays[0];
        glActiveTexture(GLenum(GL_TEXTURE0 + i));
        if (array >= 0) glBindTexture(GL_TEXTURE_2D_ARRAY, TextureStore::Upload(array));
    }
    // The scissor box stays from the batch before, so it is set for unclipped batches too, to the
    // whole area of the view.
    const PixelBox clip(batch.isClipped ? batch.clip : view.area, height);
    glScissor(clip.x, clip.y, clip.width, clip.height);
    // GL wants the offset in bytes: a batch that begins at index 6 begins at byte 24.
    glDrawElements(GL_TRIANGLES, GLsizei(batch.count), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(std::size_t(batch.first) * sizeof(std::uint32_t)));
}

// Runs one shader of a camera effect. Copies the picture first, because no shader can read what it draws on.
void GraphicsDevice::State::Run(const CameraEffect::Step& step, const PixelBox& area, int width, int height) {
    // As large as the whole target, so that a pixel has the same coordinates in both, though only
    // the view's area is copied.
    copy.Resize(width, height);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, drawTarget);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, area.x, area.y, area.x, area.y, area.width, area.height);
    const Program& program = FindStep(step.shader);
    program.Use();
    // The area as fractions of the copy: the right half of a picture 1280 wide starts at 0.5 and
    // is 0.5 wide.
    program.Set("part", Vec4(area.x, area.y, area.width, area.height) / Vec4(width, height, width, height));
    program.Set("size", Vec2(area.width, area.height));
    program.Set("values", step.values);
    program.Set("color", Vec4(step.color.r, step.color.g, step.color.b, step.color.a));
    glScissor(area.x, area.y, area.width, area.height);
    // The shader has already taken the old picture into account, so its result replaces what is
    // there. `Draw` switches blending on again for the next view.
    glDisable(GL_BLEND);
    glBindVertexArray(emptyArray);
    // The vertex shader makes the corners of one triangle without any vertex data.
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void GraphicsDevice::State::Draw(const DrawnView& view) {
    int width = screen.width, height = screen.height;
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, drawTarget);
    if (view.target) {
        width = view.target->Width();
        height = view.target->Height();
        const TexturePlace& place = TextureStore::Find(*view.target);
        glActiveTexture(GL_TEXTURE0);
        const unsigned texture = TextureStore::Upload(place.array);
        glFramebufferTextureLayer(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, texture, 0, place.layer);
    } else {
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, screen.texture, 0);
    }
    const PixelBox area(view.area, height);
    glViewport(area.x, area.y, area.width, area.height);
    // `glClear` heeds the scissor box but not the viewport; without it, a camera with a small area
    // would wipe the whole target.
    glScissor(area.x, area.y, area.width, area.height);
    glEnable(GL_SCISSOR_TEST);
    if (view.clears) {
        const Color& color = view.background;
        // Multiplied by alpha like everything else in the target: red with alpha 0.5 is stored as
        // (0.5, 0, 0, 0.5).
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    glEnable(GL_BLEND);
    // Fits colours already multiplied by alpha: 0.5 with alpha 0.5 over 0.4 gives 0.5 + 0.4 * 0.5
    // = 0.7.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBindVertexArray(vertexArray);
    for (const Batch& batch : view.batches) DrawBatch(view, batch, height);
    for (const CameraEffect::Step& step : view.steps) Run(step, area, width, height);
}

void GraphicsDevice::Open() { state = std::make_unique<State>(); }

void GraphicsDevice::Close() {
    // The store has to let go of the device while `state` still exists.
    if (state) TextureStore::ForgetDevice();
    state = nullptr;
}

bool GraphicsDevice::IsOpen() { return state != nullptr; }

void GraphicsDevice::Render(const DrawList& list) {
    if (!state) return;
    state->screen.Resize(std::max(1, Screen::width), std::max(1, Screen::height));
    // Has to be bound before the indices are uploaded, because their buffer is found through it.
    glBindVertexArray(state->vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, state->vertices);
    const std::size_t vertexBytes = list.vertexCount * sizeof(Vertex);
    const std::size_t indexBytes = list.indexCount * sizeof(std::uint32_t);
    // Sends only the part in use, as the vectors may be longer. New storage for each picture
    // spares the driver waiting for draws that still read the old one.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertexBytes), list.vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indexBytes), list.indices.data(), GL_STREAM_DRAW);
    glDisable(GL_CULL_FACE);
    glDisable(GL_DEPTH_TEST);
    // Clear everything, because the last picture would stay where no camera clears.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, state->drawTarget);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, state->screen.texture, 0);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    for (const DrawnView& view : list.views) state->Draw(view);
    // Otherwise the last batch's box would also cut the clearing and copying in `Show`, and the
    // clearing of the next picture.
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(0);
}

void GraphicsDevice::Show(int x, int y, int width, int height) {
    if (!state || !state->screen.texture) return;
    const State::Surface& screen = state->screen;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, state->readTarget);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, screen.texture, 0);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // Blackens the bars that remain beside the picture.
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    // The target's upper and lower edges are swapped, because rows count from the top in the
    // texture but from the bottom in the window.
    glBlitFramebuffer(0, 0, screen.width, screen.height, x, y + height, x + width, y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

// Leaves the layer attached for the caller's next read. The device must be open.
void GraphicsDevice::ReadFrom(unsigned texture, int layer, int level) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, state->readTarget);
    glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, texture, level, layer);
}

Picture GraphicsDevice::ReadTarget(const RenderTexture* target) {
    if (!state || (!target && !state->screen.texture)) return {};
    const int width = target ? target->Width() : state->screen.width;
    const int height = target ? target->Height() : state->screen.height;
    Picture picture{width, height, std::vector<Pixel>(std::size_t(width) * height)};
    if (target) {
        const TexturePlace& place = TextureStore::Find(*target);
        ReadFrom(TextureStore::Upload(place.array), place.layer);
    } else {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, state->readTarget);
        glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, state->screen.texture, 0);
    }
    // The rows already run from the top, so nothing is turned over.
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    for (Pixel& pixel : picture.pixels) {
        // The screen counts as opaque, whatever alpha the blending has left there.
        if (!target) pixel.a = 255;
        if (pixel.a == 0 || pixel.a == 255) continue;
        // Divides the colour by alpha again, rounding to the nearest: 64 with alpha 128 gives (64
        // * 255 + 64) / 128 = 128. The limit catches parts greater than their alpha, and alpha 0
        // was skipped above because it cannot divide.
        auto straight = [&](int part) { return std::uint8_t(std::min(255, (part * 255 + pixel.a / 2) / pixel.a)); };
        pixel = {straight(pixel.r), straight(pixel.g), straight(pixel.b), pixel.a};
    }
    return picture;
}

} // namespace engine
