import { Refusal, type Route, readJson, sendJson } from '../exchange.ts';
import { carOf, lapChannels, lapTimeOf } from '../operations/simulated-car.ts';
import type { Fields } from '../store.ts';

/**
 * Stands in for a team's own simulation program. Such a program knows nothing of this server: it gets a setup, as one
 * level or as it is stored, and answers a text that holds JSON itself.
 */
export const answerSimulation: Route = async (_, request, response, context) => {
  const { flattened } = await readJson<{ flattened?: Fields }>(request, context, true);
  if (!flattened) throw new Refusal(400, 'There is no setup in this request.');
  const tLap = lapTimeOf(carOf(flattened));
  const simResult = {
    carSetupID: flattened._id,
    runSheetID: flattened.runSheetID,
    name: flattened.suffix || 'Lap time',
    simType: 'QUASI_STATIC_LAP',
    simulationService: 'CUSTOM',
    status: 'COMPLETE',
    refValues: { tLap },
    data: lapChannels({ length: 4_300, tLap }),
  };
  sendJson(response, JSON.stringify({ model: flattened.modelData ?? null, simResult }));
};

/** The menu that sends run sheets to a machine nearby offers the same program, which has no use for them. */
export const takeRunSheet: Route = async (_, request, response, context) => {
  await readJson(request, context, true);
  sendJson(response, {});
};
