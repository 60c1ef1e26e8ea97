// Fills the components of this page's interfaces whose content is the client's own.
import type { Raster2D } from "../../src/rendering/pixels/Raster2D";
import type { Widget } from "../../src/ui/components/widget";
import { type ContentTypeContext, processContentType } from "../../src/ui/drawing/contentTypes";
import type { MediaModelCache } from "../../src/ui/drawing/mediaModel";
import { genderButtonSprite } from "../../src/ui/player/characterDesign";
import type { Host } from "../host";
import { type DelvingHost, dungeonMap } from "./dungeonDraw";
import { modelPreviews } from "./previews";

/** How an item without a definition is turned, and from how far it is seen. */
const UNKNOWN_ITEM = { rotationX: 0, rotationY: 0, zoom: 2000 };

/** The dungeon's map is drawn into the raster. */
export function contentFiller(
  host: DelvingHost & Pick<Host, "entities" | "models" | "world">,
  shownModels: MediaModelCache,
  raster: Raster2D,
): (widget: Widget, x: number, y: number) => void {
  const { definitions, ui } = host;
  const context: ContentTypeContext = {
    social: ui.social,
    get inputTextType() {
      return ui.session.inputTextType;
    },
    skills: {
      ...ui.skills,
      goalData: ui.goals.goalData,
    },
    itemModelView: (id) => definitions.itemDefinition(id) ?? UNKNOWN_ITEM,
    modelPreview: modelPreviews(host, shownModels),
    designGenderSprite: (widget, contentType) => genderButtonSprite(ui.design, contentType, widget),
    drawDelvingMap: dungeonMap(host, raster),
  };
  return (widget, x, y) => processContentType(widget, x, y, context);
}
