import { whenSaved } from '../../api/edits/edits.ts';
import { fetcher } from '../../api/fetcher.ts';
import { AddFlattenedSimulationPayloadDocument } from '../../api/generated/operations/AddFlattenedSimulationPayload.ts';
import { AddSimulationDocument } from '../../api/generated/operations/AddSimulation.ts';
import { GetCarSetupForCustomSimulationDocument } from '../../api/generated/operations/GetCarSetupForCustomSimulation.ts';
import { GetCarSetupForSetupSheetFlexDocument } from '../../api/generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { GetFlattenedSetupForKelvoCustomSimulationDocument } from '../../api/generated/operations/GetFlattenedSetupForKelvoCustomSimulation.ts';
import { GetSimulationDriveFilesForCustomSimulationDocument } from '../../api/generated/operations/GetSimulationDriveFilesForCustomSimulation.ts';
import { GetVersionDocument } from '../../api/generated/operations/GetVersion.ts';
import type { CreateOneSimResultInput, GetCarSetupForCustomSimulationQuery } from '../../api/generated/types.ts';
import { postToReceiver } from '../../api/postToReceiver.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { logger } from '../../frame/base/log.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { AmbientConditions } from './options.ts';
import type { LocalConnection } from './useSimulationServer.ts';

type SimulatedSetup = NonNullable<GetCarSetupForCustomSimulationQuery['carSetup']>;
type Model = NonNullable<NonNullable<NonNullable<SimulatedSetup['chassisSpec']>['customSimulationModels']>[number]>;

interface CustomSimulation {
  carSetup: { _id: string; title?: string | null };
  /** One of the signed-in person's own. */
  connection: LocalConnection;
  /** What it is called; the rest is read anew. */
  model: Pick<Model, 'name' | 'version'>;
  driveFileIDs?: string[];
  suffix?: string;
  overrides?: { custom?: unknown; weather?: AmbientConditions };
}

/** Has a program of the person's own simulate a setup, and keeps what it answers. Says by itself what goes wrong. */
export async function dispatchCustomSimulation(simulation: CustomSimulation): Promise<void> {
  const failed = 'Simulation not successful.';
  try {
    await simulate(simulation);
  } catch (error) {
    const text = error instanceof StatusError ? error.message : `Error: ${reasonOf(error) ?? 'unknown'}`;
    showErrorNotification(`${failed} ${text}`);
    logger.error(failed, error);
  }
}

class StatusError extends Error {}

/** Kept whole with the setup. What it tells of a simulation's result shows beside the server's own. */
interface Payload {
  simResult?: CreateOneSimResultInput;
}

async function simulate({ carSetup: { _id: id }, connection, ...request }: CustomSimulation) {
  // What was typed a moment ago belongs to the simulated car.
  await whenSaved(id);
  const { carSetup } = await fetcher(GetCarSetupForCustomSimulationDocument, { id })();
  if (!carSetup) throw new Error('The setup is gone.');
  const { name, version } = request.model;
  const model = carSetup.chassisSpec?.customSimulationModels?.find(
    (one) => one?.name === name && one?.version === version,
  );
  if (!model) throw new Error(`The chassis specification has no model "${name} - ${version}" any more.`);

  const { driveFileIDs, suffix, overrides } = request;
  const [setupData, driveFiles, apiVersionData] = await Promise.all([
    getCustomSimulationSetupData(carSetup, connection, model),
    driveFileIDs && fetcher(GetSimulationDriveFilesForCustomSimulationDocument, { driveFileIDs })(),
    fetcher(GetVersionDocument)(),
  ]);
  const files = driveFiles && { simulationDriveFiles: driveFiles.simulationDriveFiles };
  const flattened = { apiVersionData, suffix, modelData: model.data, ...setupData, ...files };
  const payload = await ask(connection, model, { flattened, overrides });

  await keep(id, payload, carSetup.runSheetID);
}

async function keep(carSetupID: string, payload: Payload, runSheetID: string | null) {
  const { simResult } = payload;
  const store = async () => {
    await fetcher(AddFlattenedSimulationPayloadDocument, { carSetupID, record: payload })();
    // After the setup was written: else the result would look older than its car.
    return simResult && fetcher(AddSimulationDocument, { record: { runSheetID, ...simResult } })();
  };
  const stored = await store().catch((error) => {
    throw new Error(`The result can't be stored. ${reasonOf(error) ?? ''}`);
  });
  logger.log('Success. Id:', stored);
}

/** The setup as the model wants it: as one level, or as it is stored. */
async function getCustomSimulationSetupData(
  { _id: id, runSheet }: SimulatedSetup,
  { outputFolder }: LocalConnection,
  { dataMapping }: Model,
): Promise<object> {
  if (dataMapping === 'Flat') {
    const date = runSheet?.startTime ?? runSheet?.session?.event?.tEventStart;
    const variables = { carSetupID: id, date, outputFolder };
    return (await fetcher(GetFlattenedSetupForKelvoCustomSimulationDocument, variables)()).flattenedSetupForSimulation;
  }
  const { carSetup } = await fetcher(GetCarSetupForSetupSheetFlexDocument, { id })();
  return { ...carSetup, user: { _id: getUserID() } };
}

/** The program answers a text that holds JSON itself. */
async function ask({ host, useSSL }: LocalConnection, { serverPort, endPoint }: Model, body: object): Promise<Payload> {
  const address = `${useSSL ? 'https' : 'http'}://${host}:${serverPort}/${endPoint}`;
  // Setups go to the chosen machine only.
  const response = await postToReceiver(address, body, 'manual');
  if (response.type === 'opaqueredirect') throw new Error(`${address} has sent the setup on to another address.`);
  if (response.status >= 400) throw new StatusError(`Status code: ${response.status}`);
  const text = await response.text();
  try {
    return JSON.parse(JSON.parse(text));
  } catch {
    throw new Error(`What ${address} has answered can't be read.`);
  }
}
