/**
 * The oldest browsers that the app runs in. They are the first ones with `structuredClone` and `findLast`, by which
 * index.html knows older ones. What these here lack, in scripts, isn't used; what they lack in styles may be missing.
 */
export const oldest = { safari: '15.4', chrome: '98', firefox: '104' }
