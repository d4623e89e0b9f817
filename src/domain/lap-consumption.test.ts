/*
 * Checks how the values of an event and a run are merged for each layout, and from which source
 * the fuel of one lap is then taken.
 */
import { expect, test } from 'vitest';
import { getLapFuelConsumption, mergeLayoutConsumptions } from './lap-consumption.ts';

const manual = (values: object) => ({ data: [{ source: 'MANUAL', ...values }] });

test('the consumptions of a run lie over those of its event, layout by layout', () => {
  const event = {
    consumptions: [
      { trackLayoutID: 'gp', fuelRequired: { PUSH: 2.5, PREP: 3 } },
      { trackLayoutID: 'short', fuelRequired: { PUSH: 1.5 } },
    ],
  };
  // The null for PREP lets the 3 of the event through, while the zero for COOL counts as a value.
  const runSheet = {
    consumptions: [
      { trackLayoutID: 'night', SoCRequired: { PUSH: 0.04 } },
      { trackLayoutID: 'gp', fuelRequired: { PUSH: 2.7, PREP: null, COOL: 0 } },
    ],
  };
  const merged = mergeLayoutConsumptions(event, runSheet);
  // Layouts of the event come first, then those that only the run has.
  expect([...merged.keys()]).toEqual(['gp', 'short', 'night']);
  expect(merged.get('gp')?.fuelRequired).toMatchObject({ PUSH: 2.7, PREP: 3, COOL: 0 });
  expect(merged.get('night')?.SoCRequired.PUSH).toBe(0.04);
});

// The second part of each result tells whether the value for a push lap had to stand in. Here a
// zero counts as missing, unlike in the merge above.
test.each<[string, Parameters<typeof getLapFuelConsumption>[0], [number, boolean]]>([
  ['typed', { ...manual({ mFuelConsumptionThisLap: 2.1 }), fuelConsumptionThisLap: 2.2 }, [2.1, false]],
  ['typed as zero', { ...manual({ mFuelConsumptionThisLap: 0 }), fuelConsumptionThisLap: 2.2 }, [2.2, false]],
  ['of a push lap', { lapType: 'PUSH' }, [2.5, false]],
  ['of a type without a value', { lapType: 'COOL' }, [2.5, true]],
  ['of a type whose value is zero', { lapType: 'PREP' }, [2.5, true]],
  ['of a lap without a type', {}, [2.5, true]],
])('the fuel that a lap takes: %s', (_, shown, expected) => {
  const layout = { fuelRequired: { PUSH: 2.5, PREP: 0 } };
  expect(getLapFuelConsumption(shown, shown.data?.[0] ?? undefined, layout)).toEqual(expected);
  // Without a layout there is no push value to borrow, so the flag stays false.
  expect(getLapFuelConsumption({ lapType: 'PUSH' })).toEqual([0, false]);
});
