/** Ends the whole answer, where any other error only leaves a field empty. */
export class TooMuchWork extends Error {}
