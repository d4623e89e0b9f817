/** What reads a setup, in either kind of sheet. */
export const setupQueries = (id?: string | null) =>
  [
    ['GetCarSetup', { id }],
    ['GetCarSetupForSetupSheetFlex', { id }],
  ] as const;
