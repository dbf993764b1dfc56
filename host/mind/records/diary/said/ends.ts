/** Nothing more is said in this piece. */
export const ENDS = '(?=$|[，,。；;！!\\s])'
