/*
 * Runs the real dispatch with only fetch replaced: GraphQL requests get canned answers, while
 * those to any other address count as the simulating program and are recorded. The tests then
 * compare what was sent to the program, what was stored through mutations and what the toasts say.
 * The server select is rendered along with them, for the test of the remembered choice.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { ToastContainer } from 'react-toastify';
import { afterEach, expect, test, vi } from 'vitest';
import { config_default } from '../../frame/base/settings.ts';
import { dispatchCustomSimulation } from './dispatchCustomSimulation.ts';
import { SimulationServerSelect } from './SimulationServerSelect.tsx';

/**
 * The port here differs from the model's serverPort on purpose of the address check: only the
 * latter may show up in the address.
 */
const connection = { host: 'box', port: 1, useSSL: false, outputFolder: 'out' };
const model = { name: 'Lap', version: '1' };
/**
 * The model as the specification lists it. The dispatch is given just name and version and has to
 * find the rest here.
 */
const listed = { ...model, serverPort: 9000, endPoint: 'run', data: { grip: 1 } };

// The chosen server lives in localStorage and would otherwise carry over into the next test.
afterEach(() => localStorage.clear());

interface Request {
  flattened: Record<string, unknown>;
}

/** The team's server, and the program that simulates. `stored` lists what the first one was given to keep. */
function answerWith(simulate: (body: Request) => Response) {
  const stored: [string, unknown][] = [];
  const sent: { address: string; body: Request; headers: object }[] = [];
  const answers: Record<string, (variables: { id: string; driveFileIDs: string[] }) => object> = {
    // Only the id "nested" gets a mapping other than "Flat", which sends it down the branch that
    // reads the setup as stored.
    GetCarSetupForCustomSimulation: ({ id }) => ({
      carSetup: {
        _id: id,
        runSheetID: 'run',
        runSheet: { startTime: '2027-01-01' },
        chassisSpec: { customSimulationModels: [{ ...listed, dataMapping: id === 'nested' ? 'Standard' : 'Flat' }] },
      },
    }),
    GetCarSetupForSetupSheetFlex: ({ id }) => ({ carSetup: { _id: id, front: { hRide: 0.05 } } }),
    // Echoes its variables, so the body sent to the program reveals what the flattening was asked
    // for.
    GetFlattenedSetupForKelvoCustomSimulation: (variables) => ({ flattenedSetupForSimulation: variables }),
    GetSimulationDriveFilesForCustomSimulation: () => ({ simulationDriveFiles: { items: [] } }),
    GetVersion: () => ({ version: '7' }),
    GetLocalConnectionsForFlexSetupSheet: () => ({ person: { localConnections: [connection] } }),
  };
  // A token of three parts, whose middle one holds the claims as base64. Its sub, "ann", is the
  // user id expected in the nested body.
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'ADMIN' }))}.c`);
  vi.stubGlobal('fetch', async (address: string, { body, headers }: { body: string; headers: object }) => {
    const request = JSON.parse(body);
    if (!address.endsWith('/graphql')) {
      sent.push({ address, body: request, headers });
      return simulate(request);
    }
    // The operation is recognised by the kind and name in the query text. One without a canned
    // answer gets empty data, which is enough for the mutations.
    const [, kind, name] = /(query|mutation) (\w+)/.exec(request.query) ?? [];
    if (kind === 'mutation') stored.push([name, request.variables]);
    return Response.json({ data: answers[name]?.(request.variables) ?? {} });
  });
  const client = new QueryClient();
  render(
    <QueryClientProvider client={client}>
      <SimulationServerSelect />
      <ToastContainer />
    </QueryClientProvider>,
  );
  return { stored, sent };
}

/**
 * JSON within a JSON string, because the dispatch parses the answer twice. Flat bodies name the
 * setup in carSetupID, stored ones in _id, and "of" ties each result to its setup.
 */
const result = ({ flattened }: Request) =>
  Response.json(JSON.stringify({ of: flattened.carSetupID ?? flattened._id, simResult: { name: 'Lap' } }));

test('several simulations at once are each kept once, with their setup', async () => {
  const { stored, sent } = answerWith(result);
  const ids = ['a', 'b', 'nested'];
  const driveFileIDs = ['f'];
  await Promise.all(ids.map((_id) => dispatchCustomSimulation({ carSetup: { _id }, connection, model, driveFileIDs })));
  // The simulations overlap, so their order is left open. Each payload must still stand with its
  // own setup's id.
  const payloads = stored.filter(([name]) => name === 'AddFlattenedSimulationPayload');
  expect(payloads.map(([, variables]) => variables)).toEqual(
    expect.arrayContaining(ids.map((id) => ({ carSetupID: id, record: { of: id, simResult: { name: 'Lap' } } }))),
  );
  // These records are equal for all setups, so the order doesn't matter here, but the number does:
  // three dispatches, three results.
  expect(stored.filter(([name]) => name === 'AddSimulation')).toEqual(
    ids.map(() => ['AddSimulation', { record: { runSheetID: 'run', name: 'Lap' } }]),
  );
  expect(sent[0].address).toBe('http://box:9000/run');
  expect(Object.keys(sent[0].headers)).toEqual(['content-type', 'charset']);
  const bodies = Object.fromEntries(sent.map(({ body }) => [body.flattened.carSetupID ?? 'nested', body]));
  const common = { apiVersionData: { version: '7' }, modelData: { grip: 1 }, simulationDriveFiles: { items: [] } };
  // Suffix and overrides were not given, and JSON leaves undefined values out, so neither key may
  // appear.
  expect(bodies.a).toEqual({
    flattened: { ...common, carSetupID: 'a', date: '2027-01-01', outputFolder: 'out' },
  });
  expect(bodies.nested).toEqual({
    flattened: { ...common, _id: 'nested', front: { hRide: 0.05 }, user: { _id: 'ann' } },
  });
});

// Each row has a name, the program's behaviour and the text expected in the toast. An object sent
// directly fails as unreadable: the first parse already yields the object, and the second can't
// parse that.
test.each<[string, () => Response, RegExp]>([
  ['that refuses', () => new Response('', { status: 500 }), /Status code: 500/],
  [
    'that is off',
    () => {
      // This is how fetch itself rejects when nothing answers.
      throw new TypeError('Failed to fetch');
    },
    /http:\/\/box:9000\/run doesn't answer\..* OPTIONS.* content-type and charset/,
  ],
  ['that answers no text', () => Response.json({ of: 'a' }), /can't be read/],
  [
    'that sends on',
    () => Object.defineProperty(new Response(), 'type', { value: 'opaqueredirect' }),
    /another address/,
  ],
])('a program %s is told of, and nothing is kept', async (_, simulate, text) => {
  const { stored } = answerWith(simulate);
  await dispatchCustomSimulation({ carSetup: { _id: 'a' }, connection, model });
  // Takes the last toast, in case one from an earlier row still shows.
  expect((await screen.findAllByText(/Simulation not successful/)).at(-1)?.textContent).toMatch(text);
  expect(stored).toEqual([]);
});

test('the server that somebody else has chosen on this machine is not chosen', async () => {
  // Differs from the person's own server in the host alone, which is enough, as the whole
  // connection is compared.
  localStorage.setItem('customSim.preferredServer', JSON.stringify({ ...connection, host: 'theirs' }));
  answerWith(result);
  await screen.findByText('box to out');
  const select = screen.getByLabelText<HTMLSelectElement>('Simulation server');
  expect(select.selectedOptions[0].textContent).toBe('Select Server');
  // The value is the server's position in the list, not its name.
  fireEvent.change(select, { target: { value: '0' } });
  await waitFor(() => expect(select.selectedOptions[0].textContent).toBe('box to out'));
});
