/** Whether there is a name to show: some things are called "null". */
export const isNamed = (name: string | null): name is string => name !== null && name !== "null";
