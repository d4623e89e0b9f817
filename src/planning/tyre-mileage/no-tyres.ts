/**
 * The text that the mileage grid shows when it has no rows.
 */
export const NO_TYRES = 'You have no tyres added to this event. Please use the tyre sheet to create / add tyres';
