// The sprite store of the interface: pictures that the client itself asks for by number.
import type { Painting } from "../../paint/Painting";
import { candleArt } from "./candles";
import { chatArt } from "./chat";
import { fairArt } from "./fair";
import { fightArt } from "./fighting";
import { frameArt } from "./frame";
import { hudArt } from "./hud";
import { minimapArt } from "./minimap";
import { poisonedFaces } from "./orbs";
import { listArrows, quickChatClose } from "./windows";

export const clientArt = (): Map<number, Painting> =>
  new Map([
    ...frameArt(),
    ...chatArt(),
    ...minimapArt(),
    ...hudArt(),
    ...poisonedFaces(),
    ...listArrows(),
    ...quickChatClose(),
    ...fightArt(),
    ...candleArt(),
    ...fairArt(),
  ]);
