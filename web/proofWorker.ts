// The worker's own program: answers each request with the nonce, or with what went wrong.
import { proofOfWork } from "../src/protocol/proofOfWork";
import type { WorkReply, WorkRequest } from "./proofSolver";

addEventListener("message", ({ data }: MessageEvent<WorkRequest>) => postMessage(answer(data)));

function answer({ challenge, bits }: WorkRequest): WorkReply {
  try {
    return { nonce: `${proofOfWork(BigInt(challenge), bits)}` };
  } catch (error) {
    return { error: String(error) };
  }
}
