/**
 * Words the message about repeated position pairs for the given action.
 */
export const duplicateText = (what: 'creation' | 'update') =>
  `ARB config has duplicate positions assigned to the elements. Please specify unique position combinations to continue with ARB config ${what}`;
