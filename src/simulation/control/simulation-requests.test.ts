/*
 * Checks which ambient conditions end up in new and repeated simulation requests, and when weather
 * is reported as lacking. One test walks through run slots and setup slots, with the source set to
 * the run sheet or to the user.
 */
import { expect, test, vi } from 'vitest';
import { noAmbientConditions } from '../data/simulation-data.ts';
import { newRunSlot, newSetupSlot } from '../data/slots.ts';
import { lacksWeather, newRequest, repeatedRequest } from './simulation-requests.ts';

// Vitest hoists this above the imports, so the requests are built with a fixed requester.
vi.mock('../../frame/base/loginChecks.ts', () => ({ getUserID: () => 'ann' }));

const warm = { ...noAmbientConditions, TAmbient: 300 };
const weather = { TAir: 290, pAmbient: 100_000, rHumidity: 0.5 };
/**
 * Cast because the weather is the one field of a run that these functions read.
 */
const run = { weather } as never;
const common = { requesterID: 'ann', status: 'QUEUED' };

test('a new simulation takes what was entered only where that is chosen, and a repeated one means the same', () => {
  const ofRun = { ...newRunSlot('run', 0), setupID: 'setup' };
  const ofSetup = newSetupSlot('copy', 0);
  const bySheet = { ambientConditions: warm, selectedAmbientConditions: 'RUNSHEET' } as const;
  const byUser = { ...bySheet, selectedAmbientConditions: 'USER' } as const;
  const request = { ...common, simulationService: 'CANOPY', carSetupID: 'setup', runSheetID: 'run' };
  expect(newRequest(ofRun, bySheet)).toEqual(request);
  expect(newRequest(ofRun, byUser)).toEqual({ ...request, ...warm });
  // Choosing USER without entering anything adds no fields at all.
  expect(newRequest(ofRun, { ...byUser, ambientConditions: noAmbientConditions })).toEqual(request);
  expect(newRequest(ofSetup, bySheet)).toMatchObject({ carSetupID: 'copy', ...warm });
  const ofSheet = { TAmbient: 290, pAmbient: 100_000, rHumidity: 0.5 };
  expect(repeatedRequest(bySheet, run)).toEqual({ ...common, ...ofSheet });
  // Merged value by value: the entered 300 wins over 290, while pressure and humidity are filled
  // from the sheet.
  expect(repeatedRequest(byUser, run)).toEqual({ ...common, ...ofSheet, TAmbient: 300 });
  // Without a run the entered values count, even though RUNSHEET is selected.
  expect(repeatedRequest(bySheet, undefined)).toEqual({ ...common, ...warm });
  const noPressure = { weather: { ...weather, pAmbient: null } } as never;
  expect([bySheet, byUser].map((source) => lacksWeather(source, noPressure))).toEqual([true, false]);
});
