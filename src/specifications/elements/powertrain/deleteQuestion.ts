/**
 * Holds the wording that gears and differentials share when one is deleted.
 */
export const deleteQuestion = {
  title: 'Delete Confirmation',
  button: 'Delete Spec',
  done: ({ name }: { name: string | null }) => `The specification: ${name ?? ''} has been deleted`,
};
