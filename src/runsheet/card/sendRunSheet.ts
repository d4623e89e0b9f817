import { fetcher } from '../../api/fetcher.ts';
import { GetRunSheetByIdDocument } from '../../api/generated/operations/GetRunSheetById.ts';
import type { AllLocalConnectionVars } from '../../api/generated/types.ts';
import { postToReceiver } from '../../api/postToReceiver.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { logger } from '../../frame/base/log.ts';
import { showFailure, showPrimaryNotification } from '../../frame/base/notifications.tsx';

/** A name or an address and nothing else: no path, no other port, no user name in front. */
const isHost = (host: string) => /^([\w.-]+|\[[\da-f:.]+\])$/i.test(host);

function addressOf({ host, port, useSSL }: AllLocalConnectionVars): string {
  if (!host || !isHost(host)) throw new Error(`"${host}" is no host`);
  return `${useSSL ? 'https' : 'http'}://${host}${port ? `:${port}` : ''}/runSheet`;
}

/** Gives the run sheet, as the server has it now, to a program on a machine nearby. */
export async function sendRunSheetToLocalConnection(connection: AllLocalConnectionVars, runSheetID: string) {
  showPrimaryNotification(`Sending runSheet to server ${connection.host}...`);
  try {
    const address = addressOf(connection);
    const { runSheet } = await fetcher(GetRunSheetByIdDocument, { id: runSheetID })();
    if (!runSheet) throw new Error('The run sheet is gone.');
    // It goes where the person has said, and nowhere else.
    const answer = await postToReceiver(address, runSheet, 'error');
    if (!answer.ok) throw new Error(`The answer was ${answer.status}.`);
  } catch (error) {
    logger.error('Sending a run sheet failed', error);
    const failed = `Sending runSheet ${runSheetID} to server ${JSON.stringify(connection)} unsuccessful`;
    showFailure(failed, reasonOf(error));
  }
}
