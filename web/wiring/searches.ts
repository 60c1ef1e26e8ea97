// The searches in this page's interfaces: the player types them, and the server's packets run them again.
import {
  type FieldSearchRootContext,
  refreshListSearch,
  refreshSearchBox,
  runFieldSearch,
} from "../../src/app/fieldSearchRoot";
import { shownTabInterface } from "../../src/ui/tabs/tabArea";
import type { InputFieldContext } from "../../src/ui/typing/inputField";
import type { Host } from "../host";
import { fontLookup } from "./widgetInputs";
import { widgetLookup } from "./widgetLookup";

/** The packet that fills the first of the lists; failures are told under it. */
const LIST_OPCODE = 53;

type SearchHost = Pick<Host, "boot" | "definitions" | "reportPacketError" | "ui">;

function searchContext(host: SearchHost): FieldSearchRootContext {
  const { boot, definitions, reportPacketError, ui } = host;
  return {
    state: ui.fieldSearches,
    widget: widgetLookup(host),
    itemName: (id) => definitions.itemDefinition(id)?.name ?? null,
    dynamicButton: (id) => boot.assets.interfaces?.dynamicButton(id) ?? null,
    onFailure: (field, error) =>
      reportPacketError(`opcode ${LIST_OPCODE} failed on interface ${field}`, error),
  };
}

export function searchRefreshes(host: SearchHost) {
  const context = searchContext(host);
  return {
    refreshSearchBox: () => refreshSearchBox(context),
    refreshListSearch: (field: number, firstRow: number, lastRow: number) =>
      refreshListSearch(context, field, firstRow, lastRow),
  };
}

/** The text field that has the keyboard. */
export function typedField(host: SearchHost & Pick<Host, "panels">): InputFieldContext {
  const { ui } = host;
  const context = searchContext(host);
  const font = fontLookup(host);
  return {
    selection: ui.fieldSearches,
    get openInterfaceId() {
      return ui.stack.openInterfaceId;
    },
    get tabInterfaceId() {
      return shownTabInterface(host);
    },
    widget: context.widget,
    measure: (field, text) => font(field.font)?.measure(text) ?? 0,
    handleInput: ({ textInputId }) => runFieldSearch(context, textInputId),
  };
}
