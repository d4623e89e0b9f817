/*
 * Posts setups to the simulation route of a complete server that keeps its records in memory, once
 * with dotted keys and once nested, and checks that both forms are understood.
 */
import { expect, test } from 'vitest';
import { serve } from '../http.ts';
import { openServer } from '../server.ts';

test('a simulation program gets a setup and answers a result as text', async () => {
  const { address, close } = await serve({ ...openServer('src/api', ':memory:'), port: 0 });
  const simulate = async (body: object) => {
    const headers = { 'content-type': 'application/json', origin: 'http://localhost:8348' };
    const response = await fetch(`${address}/simulation`, { method: 'POST', headers, body: JSON.stringify(body) });
    // Parsed twice, since the answer is a JSON string that holds JSON again. A refusal comes back
    // as its bare status, such as the 400 for a body without a setup.
    return response.ok ? JSON.parse(await response.json()).simResult : response.status;
  };
  const [flat, nested] = [{ 'front.hRide': 0.054 }, { front: { hRide: 0.054 } }];
  for (const setup of [flat, nested]) {
    const result = await simulate({ flattened: { _id: 'setup', suffix: 'Wet', ...setup } });
    expect(result).toMatchObject({ carSetupID: 'setup', name: 'Wet', status: 'COMPLETE' });
    // A lower nose makes a faster car.
    expect(result.refValues.tLap).toBeLessThan((await simulate({ flattened: { 'front.hRide': 0.06 } })).refValues.tLap);
  }
  expect(await simulate({})).toBe(400);
  await close();
});
