export const calculationsGrid = 'GetCalculationsForCalculationManagerPageInfiniteQuery';

/** What shows the templates, to be read again after a write. */
export const showCalculations = [
  calculationsGrid,
  'GetAllCalculations',
  'GetCalculation',
  'GetCarDataServiceCalculationsForCarDataServiceConfigInfiniteQuery',
] as const;
