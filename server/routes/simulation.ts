import { Refusal, type Route, readJson, sendJson } from '../exchange.ts';
import { steadyState } from '../operations/simulations.ts';
import type { Fields } from '../store.ts';

/**
 * Stands in for a team's own simulation program. Such a program knows nothing of this server: it gets a setup, as one
 * level or as it is stored, and answers a text that holds JSON itself.
 */
export const answerSimulation: Route = async (_, request, response) => {
  const { flattened } = await readJson<{ flattened?: Fields }>(request);
  if (!flattened) throw new Refusal(400, 'There is no setup in this request.');
  const end = (name: string) => flattened[name] ?? { hRide: flattened[`${name}.hRide`] };
  const simResult = {
    carSetupID: flattened._id,
    runSheetID: flattened.runSheetID,
    name: flattened.suffix || 'Lap time',
    simType: 'QUASI_STATIC_LAP',
    simulationService: 'CUSTOM',
    status: 'COMPLETE',
    data: steadyState({ front: end('front'), rear: end('rear') }),
  };
  sendJson(response, JSON.stringify({ model: flattened.modelData ?? null, simResult }));
};

/** The menu that sends run sheets to a machine nearby offers the same program, which has no use for them. */
export const takeRunSheet: Route = async (_, request, response) => {
  await readJson(request);
  sendJson(response, {});
};
