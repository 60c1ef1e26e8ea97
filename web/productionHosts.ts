// Where the live game runs. A build that points at one of these refuses to start unless its page
// configuration consents, so that nobody plays a development build on real players' worlds by
// mistake. Deployment configuration: list your own servers here.

/** Production domain names; their subdomains count too. */
const PRODUCTION_HOSTS: readonly string[] = ["vestrel.example"];

/** Production server addresses. */
const PRODUCTION_IPS: readonly string[] = ["203.0.113.10", "203.0.113.11"];

/** Names that never count as production. */
const LOCAL_HOSTS: readonly string[] = ["localhost", "127.0.0.1", "::1", "0.0.0.0", ""];

/** Whether a host name counts as production. */
export function isProductionHost(host: string | undefined): boolean {
  // A final dot says that the name is complete; it is the same host.
  const name = (host ?? "").trim().toLowerCase().replace(/\.$/, "");
  if (LOCAL_HOSTS.includes(name)) return false;
  if (PRODUCTION_IPS.includes(name)) return true;
  return PRODUCTION_HOSTS.some((domain) => name === domain || name.endsWith(`.${domain}`));
}
