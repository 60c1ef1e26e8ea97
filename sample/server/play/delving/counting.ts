/** Tokens come by the thousands. */
export const inWords = (amount: number): string => amount.toLocaleString("en");
