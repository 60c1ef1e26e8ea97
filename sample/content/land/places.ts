// All places of the land as one.
import { stoneCircle } from "./circle";
import { fair } from "./fair";
import { farm } from "./farm";
import { gorge } from "./gorge";
import { lookout } from "./lookout";
import { mill } from "./mill";
import { together } from "./Place";
import { river } from "./river";
import { roads } from "./roads";
import { ruin } from "./ruin";
import { village } from "./village";

/** How many tiles the land measures, either way. */
export const LAND = 192;

/** Earlier places lie over later ones. */
export const places = together(
  village,
  fair,
  lookout,
  river,
  mill,
  farm,
  ruin,
  stoneCircle,
  gorge,
  roads,
);
