// What the server says of the party at a floor's end shows at once: the names, the titles and how each
// member stands.
import type { Cs2Runtime } from "../Cs2Runtime";
import type { Cs2State } from "../cs2State";
import type { ComponentLookup } from "../scriptContext";
import { c } from "./components";
import { PARTY, type PartySlot } from "./party";
import { partySlot, script2276 } from "./partySlots";

type TransmitScript = (rt: Cs2Runtime, state: Cs2State, widget: ComponentLookup) => void;

const TITLES = [0, 1, 2, 3, 4, 5];
const STATUS_COLOURS = [0xffb400, 0x00ff00, 0xff0000];

const refill =
  (slot: PartySlot): TransmitScript =>
  (rt, state, widget) =>
    partySlot(rt, state, widget, slot);

const nameSetter =
  ({ occupied, name, nameVarc }: PartySlot): TransmitScript =>
  (rt, state, widget) => {
    if (state.getInt(occupied) !== 1) return;
    rt.ifSetText(c(widget, name), state.getString(nameVarc));
  };

const titleSetters = ({ occupied, name, titleVarc }: PartySlot): readonly TransmitScript[] =>
  TITLES.map(
    (title) => (rt, state, widget) =>
      script2276(
        rt,
        c(widget, name + 1 + title),
        state.getInt(occupied),
        state.getInt(titleVarc + title),
      ),
  );

const statusSetter =
  ({ statusMark, statusVarc }: PartySlot): TransmitScript =>
  (rt, state, widget) => {
    const colour = STATUS_COLOURS[state.getInt(statusVarc)];
    if (colour !== undefined) rt.ifSetColour(c(widget, statusMark), colour);
  };

export const [script2277, script2288, script3162, script3247, script3256] = PARTY.map(refill);
export const [script2279, script2939, script3240, script3249, script3258] = PARTY.map(nameSetter);
export const [script950, script951, script952, script953, script1199] = PARTY.map(statusSetter);

const [first, second, third, fourth, fifth] = PARTY.map(titleSetters);
export const [script2280, script2281, script2282, script2285, script2286, script2287] = first;
export const [script2942, script2965, script2966, script3021, script3033, script3034] = second;
export const [script3241, script3242, script3243, script3244, script3245, script3246] = third;
export const [script3250, script3251, script3252, script3253, script3254, script3255] = fourth;
export const [script3259, script3260, script3261, script3262, script3263, script3264] = fifth;
