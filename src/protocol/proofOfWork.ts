// The work that a client must show before the server takes its login: the smallest nonce for which
// the SHA-256 digest of the server's seed and the nonce starts with a number of zero bits.
// Runs on the page's worker, so nothing here may need the page.
import { paddedBlockFor16Bytes, sha256Block } from "../io/sha256";
import { searchNonce } from "./generated/searchNonce";

/** What the game server asks for: 16.8 million attempts on average. */
export const PROOF_OF_WORK_BITS = 24;
const SEARCH_BUDGET = 2 ** 30;
/**
 * Nonces in one call of the search, about a millisecond's work: browsers run code that is called
 * again and again up to half as fast again as a loop that they have to optimise while it runs.
 */
const BATCH = 8192;

/** Searches the nonces from 1 to `budget` (below 2^32); throws when none is good enough. */
export function proofOfWork(
  challenge: bigint,
  bits = PROOF_OF_WORK_BITS,
  budget = SEARCH_BUDGET,
): bigint {
  const high = Number(BigInt.asIntN(32, challenge >> 32n));
  const low = Number(BigInt.asIntN(32, challenge));
  const nonce =
    bits >= 1 && bits <= 32
      ? searchFirstWord(high, low, bits, budget)
      : searchWholeDigest(high, low, bits, budget);
  if (nonce === 0) throw new Error(`proof of work exceeded ${budget} attempts at ${bits} bits`);
  return BigInt(nonce);
}

function searchFirstWord(high: number, low: number, bits: number, budget: number): number {
  for (let first = 1; first <= budget; first += BATCH) {
    const last = Math.min(first + BATCH - 1, budget);
    const nonce = searchNonce(high, low, bits, first, last);
    if (nonce !== 0) return nonce;
  }
  return 0;
}

/** For the bit counts that the first digest word can't decide. */
function searchWholeDigest(high: number, low: number, bits: number, budget: number): number {
  const block = paddedBlockFor16Bytes(new Uint8Array(16));
  const message = new DataView(block.buffer);
  message.setInt32(0, high);
  message.setInt32(4, low);
  const digest = new Int32Array(8);
  for (let nonce = 1; nonce <= budget; nonce++) {
    message.setInt32(12, nonce);
    sha256Block(block, digest);
    if (leadingZeroBits(digest) >= bits) return nonce;
  }
  return 0;
}

/** The zero bits at the start of a digest of 8 words. */
export function leadingZeroBits(digest: Int32Array): number {
  const word = digest.findIndex((value) => value !== 0);
  return word < 0 ? digest.length * 32 : word * 32 + Math.clz32(digest[word]);
}
