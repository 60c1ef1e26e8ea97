/** The cache lacks something without which the client can't start. */
export class ClientLoadError extends Error {
  override readonly name = "ClientLoadError";
}
