/** What the link between two corners copies, of each car that has one. A bump stop has a specification, or a name. */
export const copiedValues = [
  ...['aCamber', 'aToe', 'xToe', 'aCaster', 'aCasterMeasurement'].map((value) => `suspension.${value}`),
  ...['damper.manufacturer', 'damper.spec'],
  ...['bumpStop.name', 'bumpStop.specificationID', 'suspension.hBumpStopPacker', 'hRide', 'hRideMeasurement'],
];
