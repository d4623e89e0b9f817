import { randomUUID } from 'node:crypto';
import type { ComputedFields, Context, Operations } from '../context.ts';
import { inOrder } from '../list.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, update } from '../write.ts';

/** What is planned and noted for tyres: pressures of an event, and handling entries of a tyre. */
export const operations: Operations = {
  tyrePressureSheet: ({ eventID, contestantID }, context) => shown(context, sheetOf(context, eventID, contestantID)),

  updateTyrePressureSheet({ eventID, contestantID, record }, context) {
    const sheet = sheetOf(context, eventID, contestantID);
    const { tyrePressureSettings } = record;
    if (!tyrePressureSettings) return save(context, sheet, record);
    // The coefficients belong together: one that isn't sent is no longer set.
    const cleared = Object.fromEntries(Object.keys(sheet.tyrePressureSettings ?? {}).map((name) => [name, null]));
    return save(context, sheet, { ...record, tyrePressureSettings: { ...cleared, ...tyrePressureSettings } });
  },

  updateTyrePressureSheetData({ eventID, contestantID, sessionID, tyreSetID, record }, context) {
    const sheet = sheetOf(context, eventID, contestantID);
    const sessions = sheet.sessions.map((session: Fields) => {
      if (session.sessionID !== sessionID) return session;
      const others = session.tyreSetupData.filter((one: Fields) => one.tyreSetID !== tyreSetID);
      const own = session.tyreSetupData.find((one: Fields) => one.tyreSetID === tyreSetID);
      return { ...session, tyreSetupData: [...others, { ...own, ...record, tyreSetID }] };
    });
    return save(context, sheet, { sessions });
  },

  tyreHandlingsForTyreId: ({ mongoTyreId }, { store }) =>
    inOrder(store.where('TyreHandling', 'mongoTyreId', mongoTyreId), 'handledAt'),

  addTyreHandling({ mongoTyreId }, context) {
    find(context, 'Tyre', mongoTyreId);
    const id = randomUUID();
    return create(context, 'TyreHandling', { _id: id, id, mongoTyreId, handledAt: new Date().toISOString() });
  },

  updateTyreHandlingFromForm({ id, files, ...record }, context) {
    const before: Fields[] = find(context, 'TyreHandling', id).files ?? [];
    return update(context, 'TyreHandling', id, { ...record, ...(files && { files: [...before, ...files] }) });
  },

  removeTyreHandling({ id }, { store }) {
    const handling = store.get('TyreHandling', id);
    if (!handling) throw new Error('This entry does not exist any more');
    store.remove('TyreHandling', id);
    // An entry may name any file by its address. Only pictures of tyres go along that no other entry shows.
    const shown = new Set(store.all('TyreHandling').flatMap(filesOf));
    for (const fileID of filesOf(handling)) {
      const isOwn = store.get('File', fileID)?.targetType === 'tyreHandlingAttachment' && !shown.has(fileID);
      if (isOwn) store.remove('File', fileID);
    }
    return true;
  },
};

/** The sheet as it is stored, with an entry for each session and tyre set that the event has by now. */
function sheetOf(context: Context, eventID: string, contestantID: string): Stored {
  const { store } = context;
  const event = find(context, 'Event', eventID);
  const known = store
    .where('TyrePressureSheet', 'eventID', eventID)
    .find((sheet) => sheet.contestantID === contestantID);
  const entry = event.contestants?.find(({ _id }: Stored) => _id === contestantID);
  const sessions = inOrder(store.where('Session', 'eventID', eventID), 'tSessionStart').map(({ _id: sessionID }) => {
    const data: Fields[] = known?.sessions?.find((one: Fields) => one.sessionID === sessionID)?.tyreSetupData ?? [];
    const missing = (entry?.tyreSetIDs ?? []).filter((id: string) => !data.some(({ tyreSetID }) => tyreSetID === id));
    return { sessionID, tyreSetupData: [...data, ...missing.map((tyreSetID: string) => ({ ...PLAN, tyreSetID }))] };
  });
  // Until something is written, the id tells only which sheet it would be.
  const units = { pressureUnit: 'BAR', temperatureUnit: 'CELSIUS' };
  return { _id: `${eventID}${contestantID}`, ...units, ...known, eventID, contestantID, sessions };
}

/** Without the sets that were taken off the event. What was planned for them stays stored, should they come back. */
function shown({ store }: Context, sheet: Stored): Stored {
  const entry = store.get('Event', sheet.eventID)?.contestants?.find(({ _id }: Stored) => _id === sheet.contestantID);
  const isThere = ({ tyreSetID }: Fields) => entry?.tyreSetIDs?.includes(tyreSetID);
  const sessions = sheet.sessions.map((session: Fields) => ({
    ...session,
    tyreSetupData: session.tyreSetupData.filter(isThere),
  }));
  return { ...sheet, sessions };
}

const corners = (front: number, rear = front) => ({ FL: front, FR: front, RL: rear, RR: rear });

/** Where a plan starts: pascal, kelvin and pascal per kelvin. */
const PLAN = {
  selected: true,
  TTrackExpected: 308.15,
  rTrackTemperature: 206,
  TRimSetup: corners(296.15),
  pTyreSetup: corners(115_142, 99_284),
  pTyreTarget: corners(151_684, 137_895),
  pTyreReference: corners(104_800, 96_526),
};

function save(context: Context, { _id, ...sheet }: Stored, changes: Fields): Stored {
  if (context.store.get('TyrePressureSheet', _id)) update(context, 'TyrePressureSheet', _id, changes);
  else create(context, 'TyrePressureSheet', { ...sheet, ...changes, _id });
  return shown(context, sheetOf(context, sheet.eventID, sheet.contestantID));
}

/** A picture is named by the address that the client got for it. */
const storedID = ({ downloadUrl, thumbnailUrl }: Fields): string =>
  /\/upload\/file\/download\/([\w-]+)/.exec(downloadUrl ?? thumbnailUrl ?? '')?.[1] ?? '';

const filesOf = ({ files }: Stored): string[] => (files ?? []).map(storedID);

const addressOf = (file: Stored, _: Fields, { address }: Context) =>
  `${address}/upload/file/download/${storedID(file)}`;

export const fields: ComputedFields = {
  'TyreHandlingFile.downloadUrl': addressOf,
  'TyreHandlingFile.thumbnailUrl': (file, args, context) => file.thumbnailUrl && addressOf(file, args, context),
};
