// Draws this page's chrome: the border of the game's view with all panels in it.
import { spriteKey } from "../../src/app/clientLoadStages";
import { drawSprite } from "../../src/rendering/sprites/sprite";
import type { WorldOverlayStages } from "../../src/ui/hud/worldOverlay";
import { type PassName, timePass } from "../frameTiming";
import type { Host } from "../host";
import { mobileHudDraw } from "../phone/chrome";
import type { StageGuard } from "../stageGuard";
import { chatAreaDraw } from "./chatBox";
import { minimapDraw } from "./minimapDraw";
import { tabAreaDraw } from "./tabs";

/** Draws the panels, each in a timed pass; one that fails leaves the others their pictures. */
export function chromeAreasDraw(host: Host, guard: StageGuard): () => void {
  const { phone } = host;
  const area = (pass: PassName, name: string, draw: () => void) => {
    const guarded = guard(name, draw);
    return () => timePass(pass, guarded);
  };
  const drawChat = area("chatArea", "the chat box", chatAreaDraw(host));
  const areas = [
    // A phone has what the chat box asks over an open interface.
    () => phone?.mobileUiLayout().largeInterfaceOpen || drawChat(),
    area("tabArea", "the side panel", tabAreaDraw(host)),
    area("minimap", "the minimap", minimapDraw(host)),
    ...(phone ? [area("mobileHud", "the phone's buttons", mobileHudDraw(host, phone))] : []),
  ];
  return () => {
    for (const draw of areas) draw();
  };
}

const CHROME_PIECES = ["left", "top", "right"] as const;

/** Draws a piece of the border around the 3D view in the fixed layout. */
export const chromePieceDraw =
  ({
    boot,
    screen,
  }: Pick<Host, "boot" | "screen">): Required<WorldOverlayStages>["drawScreenFrame"] =>
  (piece, x, y) => {
    const { raster, layout } = screen;
    const index = CHROME_PIECES.indexOf(piece);
    const sprite = boot.assets.sprites.get(spriteKey("screenframe", index));
    if (sprite) drawSprite(raster, sprite, x, y);
    if (piece !== "right") return;
    // Names above heads reach out of the view, into the gap before its right border.
    const edge = layout.viewport.x + layout.viewport.width;
    raster.fillRect(edge, y, x - edge, layout.viewport.height, 0);
  };
