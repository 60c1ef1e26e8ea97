// Compiles the programs of the GPU.

class GlProgramError extends Error {
  override readonly name = "GlProgramError";

  constructor(stage: string, log: string | null) {
    super(`${stage}: ${log || "no log"}`);
  }
}

/** What the GPU was asked to make. */
export function required<T>(value: T | null, what: string): T {
  // WebGL's create calls give null rather than throw, for instance on a lost context, so the
  // failure stops here under the name of what was asked for.
  if (value === null) throw new GlProgramError(what, "returned null");
  return value;
}

/**
 * Both stages compile before the program is made, so a mistake in one shader is thrown with its
 * own stage and log and not as a failed link.
 */
export function linkProgram(
  gl: WebGL2RenderingContext,
  vertexSource: string,
  fragmentSource: string,
): WebGLProgram {
  const vertex = compile(gl, gl.VERTEX_SHADER, vertexSource, "vertex shader");
  const fragment = compile(gl, gl.FRAGMENT_SHADER, fragmentSource, "fragment shader");
  const program = required(gl.createProgram(), "program");
  gl.attachShader(program, vertex);
  gl.attachShader(program, fragment);
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) {
    throw new GlProgramError("link", gl.getProgramInfoLog(program));
  }
  // The program keeps what it needs of them.
  gl.deleteShader(vertex);
  gl.deleteShader(fragment);
  return program;
}

function compile(
  gl: WebGL2RenderingContext,
  type: number,
  source: string,
  stage: string,
): WebGLShader {
  const shader = required(gl.createShader(type), stage);
  gl.shaderSource(shader, source);
  gl.compileShader(shader);
  // A failed compile throws nothing by itself; it shows only in this status, and the log tells
  // why.
  if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS)) {
    throw new GlProgramError(stage, gl.getShaderInfoLog(shader));
  }
  return shader;
}
