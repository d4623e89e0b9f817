/*
 * Stores one public layout: a table of limits with weight 55, and beside it a row with weight 45
 * that holds two groups of tabs.
 */
import type { Demo } from './add.ts';
import { model, row, tab, tabs } from './layouts.ts';

/** What each car gained and lost, beside the curves of its boost */
export function addBopLayout({ add }: Demo) {
  const selectedBopFields = [
    ...['mCarWeightEmptyMin', 'mCarBallastMin', 'PEngineMax', 'xAirRestrictorMax'],
    ...['mFuelMassCapacityMax', 'hRideFmin', 'aWingRmin'],
  ];
  const arranged = model(
    tabs(55, tab('Limits', 'bopTrackerTable', { selectedBopFields })),
    row(
      45,
      tabs(
        50,
        tab('Minimum mass', 'bopPlotly', { selectedBopField: 'mCarWeightEmptyMin' }),
        tab('Power', 'bopPlotly', { selectedBopField: 'PEngineMax' }),
      ),
      tabs(
        50,
        tab('Boost of the H24 GT', 'bopBoostPlotly', { selectedManufacturer: 'H24 GT' }),
        tab('Boost', 'bopBoostTable', { selectedManufacturers: [] }),
      ),
    ),
  );
  // Needs at least one border in the model. Its settings go on unchanged, its children are cut to
  // the first, and further borders are dropped. The spreads below build new objects, so `arranged`
  // stays as it was.
  const [{ children, ...border }] = arranged.borders;
  add('FlexLayoutConfig', {
    name: 'Who gained',
    version: '1',
    intendedFor: 'BOP',
    isPublic: true,
    // There are no runs here that could have colours.
    model: { ...arranged, borders: [{ ...border, children: children.slice(0, 1) }] },
  });
}
