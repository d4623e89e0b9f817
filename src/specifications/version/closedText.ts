/**
 * Tells the user why a released chassis specification cannot be edited.
 */
export const closedText = 'Chassis spec is released, therefore read-only';
