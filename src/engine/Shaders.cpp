#include "engine/Shaders.h"

#include "base/Log.h"

#include <GLES2/gl2.h>

using namespace shaders;

namespace {

GLuint compile(GLenum kind, const std::string& source) {
    const GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    char why[1000] = "";
    glGetShaderInfoLog(shader, sizeof why, nullptr, why);
    echoError("the driver refuses a shader: {}", why);
    glDeleteShader(shader);
    return 0;
}

}  // namespace

Program shaders::make(Kind kind, bool marks) {
    const bool mixes = kind == Few || kind == Many, tints = kind != Plain;
    std::string vertex =
        "attribute vec2 place; attribute vec2 at; attribute vec4 color; attribute vec4 extra;\n"
        "uniform vec4 world; varying vec2 from; varying vec4 tint; varying vec4 effect;\n"
        "void main() { gl_Position = vec4(place * world.xy + world.zw, 0.0, 1.0); from = at;\n";
    if (tints) vertex += "tint = color;\n";
    if (mixes) vertex += "effect = vec4(extra.x, extra.yzw / 255.0);";
    vertex += "}";

    std::string fragment = "precision mediump float; varying vec4 tint; varying vec4 effect;\n";
    fragment += "#ifdef GL_FRAGMENT_PRECISION_HIGH\nvarying highp vec2 from;\n#else\nvarying vec2 from;\n#endif\n";
    for (int i = 0; i < pictures(kind); ++i) fragment += fmt::format("uniform sampler2D picture{};\n", i);
    fragment += "uniform sampler2D letters; uniform float threshold; void main() { vec4 c;\n";
    if (mixes) {
        for (int i = 0; i < pictures(kind); ++i)
            fragment += fmt::format("if (effect.x < {}.5) c = texture2D(picture{}, from); else\n", i, i);
        fragment += "c = vec4(texture2D(letters, from).a);\n";
        fragment += "c = max(c, vec4(effect.y)); c = mix(c, vec4(c.a), effect.w) * tint;\n";
        fragment += "c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), effect.z);\n";
    } else {
        fragment += tints ? "c = texture2D(picture0, from) * tint;\n" : "c = texture2D(picture0, from);\n";
    }
    if (marks) fragment += "if (c.a <= threshold) discard;\n";
    fragment += "gl_FragColor = c; }";

    const GLuint vertexShader = compile(GL_VERTEX_SHADER, vertex),
                 fragmentShader = compile(GL_FRAGMENT_SHADER, fragment);
    Program made;
    if (!vertexShader || !fragmentShader) return made;
    made.id = glCreateProgram();
    glAttachShader(made.id, vertexShader);
    glAttachShader(made.id, fragmentShader);
    const char* names[] = {"place", "at", "color", "extra"};
    for (GLuint i = 0; i < 4; ++i) glBindAttribLocation(made.id, i, names[i]);
    glLinkProgram(made.id);
    glDeleteShader(vertexShader);
    glDeleteShader(fragmentShader);
    glUseProgram(made.id);
    for (int i = 0; i < pictures(kind); ++i)
        glUniform1i(glGetUniformLocation(made.id, fmt::format("picture{}", i).c_str()), i);
    glUniform1i(glGetUniformLocation(made.id, "letters"), kLetters);
    made.world = glGetUniformLocation(made.id, "world");
    made.threshold = glGetUniformLocation(made.id, "threshold");
    glReleaseShaderCompiler();  // else its tables would take 6 MB for good, though few programs are ever made
    return made;
}
