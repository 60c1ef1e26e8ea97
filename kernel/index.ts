// The client's compiled drawing: the depth-tested fills of `Raster3D`, the blending of large pictures
// and the conversion of a frame for the canvas, four pixels at a time. The pixels begin at address 0 of
// the memory that is given.
// README.md says how this goes with the fills in plain script.
export { blend } from "./blend";
export { flat } from "./flat";
export { gouraud } from "./gouraud";
export { present } from "./present";
export { textured } from "./textured";
