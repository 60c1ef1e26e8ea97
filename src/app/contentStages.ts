// Builds the client's content hooks from the features that its host has. A feature that is missing leaves
// its hook out. Everything a hook needs is asked for when it runs.
import type { ClientContent } from "../client/clientContent";
import { processTextCycles, updateEntities } from "../entities/entityDriver";
import { type ReelContext, spinReels } from "../ui/panels/spinners";
import {
  type InteractionStages,
  type InteractionState,
  processInteraction,
} from "../ui/pointer/interactionPass";
import type { InterfaceUpdateState } from "../ui/state/prompts";
import type { ScreenShadow } from "../ui/state/screenShadow";
import { followTradingPost } from "../ui/typing/textDialogs";
import type { EntityTickContext } from "./entityTick";
import { type HostContentContext, hostContentStages } from "./hostContent";

export interface ContentContext extends HostContentContext {
  readonly beforePackets?: { readonly ui: InterfaceUpdateState };
  readonly spinAnimations?: ReelContext;
  readonly processShadow?: { readonly shadow: ScreenShadow };
  readonly updateEntities?: EntityTickContext;
  readonly processInteraction?: {
    readonly state: InteractionState;
    readonly stages: InteractionStages;
    /** Runs the interfaces' scripts that the pass has set off. */
    runHooks(): void;
  };
}

export function contentStages(context: ContentContext): ClientContent {
  const { updateEntities: entities, processInteraction: interaction } = context;
  const { spinAnimations: reels } = context;
  const shadow = context.processShadow?.shadow;
  const ui = context.beforePackets?.ui;
  const content = hostContentStages(context);
  if (ui) content.beforePackets = () => followTradingPost(ui);
  if (reels) content.spinAnimations = () => spinReels(reels);
  if (shadow) content.processShadow = () => shadow.process();
  if (entities) {
    content.updateEntities = () => {
      const tables = entities.tables();
      updateEntities(tables, entities.movement(), entities.animation());
      processTextCycles(tables);
    };
  }
  if (interaction) {
    content.processInteraction = () => {
      processInteraction(interaction.state, interaction.stages);
      interaction.runHooks();
    };
  }
  return content;
}
