// The sprite store of the interface: pictures that the client itself asks for by number.
import type { Painting } from "../../paint/Painting";
import { chatArt } from "./chat";
import { frameArt } from "./frame";
import { minimapArt } from "./minimap";
import { poisonedFaces } from "./orbs";

export const clientArt = (): Map<number, Painting> =>
  new Map([...frameArt(), ...chatArt(), ...minimapArt(), ...poisonedFaces()]);
