/**
 * Offers the event types to choose from, with the text that is shown also serving as the value.
 */
export const eventTypeOptions = ['Race', 'Test', 'Media', 'Rig/Dyno', 'Simulator', 'Aero', 'Other'].map((type) => ({
  label: type,
  value: type,
}));
