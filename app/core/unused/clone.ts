/** A deep copy of what JSON can hold, also out of reactive data. */
export const clone = <T>(value: T) => JSON.parse(JSON.stringify(value)) as T
