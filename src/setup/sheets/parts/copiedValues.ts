/** What the link between two corners copies, of each car that has one. */
export const copiedValues = [
  ...['aCamber', 'aToe', 'xToe', 'aCaster', 'aCasterMeasurement'].map((value) => `suspension.${value}`),
  ...['manufacturer', 'spec', 'NDamperBumpLS', 'NDamperReboundLS'].map((value) => `damper.${value}`),
  ...['bumpStop.name', 'suspension.hBumpStopPacker', 'hRide', 'hRideMeasurement'],
];
