/**
 * Types `findWebkit` for TypeScript callers, who must handle `undefined`.
 */
export function findWebkit(): { driver: string; screen: string } | undefined
