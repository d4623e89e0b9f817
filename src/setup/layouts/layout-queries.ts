/** Where layouts show: their list, the designer, and the sheets of all setups. */
export const layoutQueries = [
  ...['GetSetupSheetStyleList', 'GetSetupSheetStyle'],
  ...['GetSetupSheetStyleForFlexSetupSheet', 'GetCarSetupSpecForSetupSheetFlex'],
] as const;
