/*
 * Moves a BoP between the server and a JSON file. Export reads a record by its id and downloads
 * it; import parses the text, checks it against the schema and upserts the result under the target
 * session. Of a file's top-level, car and session keys, only those named in the schema are sent
 * on.
 */
import { z } from 'zod';
import { fetcher } from '../../api/fetcher.ts';
import { GetBopDocument } from '../../api/generated/operations/GetBop.ts';
import { UpsertBopDocument } from '../../api/generated/operations/UpsertBop.ts';
import { downloadFile } from '../../frame/base/downloadFile.ts';

/**
 * Null is accepted but a missing key is not, so a file has to list even the limits that are unset,
 * apart from the keys marked optional.
 */
const text = z.string().nullable();
const number = z.number().nullable();
/**
 * The cast restores the literal names, which `Object.fromEntries` widens to `string`; the schema's
 * inferred type depends on them.
 */
const fieldsOf = <Kind extends z.ZodType, Name extends string>(kind: Kind, ...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, kind])) as Record<Name, Kind>;

const carSchema = z.object({
  ...fieldsOf(text, 'carSpec', 'make', 'modelYear', 'homologation', 'highlightColour'),
  ...fieldsOf(number, 'aCamberFmax', 'aCamberFmin', 'aCamberRmax', 'aCamberRmin', 'aRakeMax', 'aRakeMin'),
  ...fieldsOf(number, 'aWingRmax', 'aWingRmin', 'zWingMin', 'hRideFmin', 'hRideRmin', 'mCarBallastMin'),
  ...fieldsOf(number, 'mCarWeightEmptyMin', 'mCarWeightTotalMin', 'mFuelMassCapacityMax', 'mRefuelMassMax'),
  ...fieldsOf(number, 'nEngineMax', 'PEngineMax', 'rLambdaMin', 'vCarMax', 'VFuelVolumeCapacityMax'),
  ...fieldsOf(number, 'vPowerCurveBelowRefVelocity', 'rPowerCurveReference', 'rPowerGainAboveRefVelocity'),
  ...fieldsOf(number, 'vPowerGainReference', 'VRefuelVolumeMax', 'xAirRestrictorMax', 'xFuelRestrictorMax'),
  ...fieldsOf(number, 'xRefuelRestrictorMax', 'EStintMax'),
  pEngineBoost: z.any().optional(),
});

/** What an imported file must hold. What it has beside that is left out. */
export const bopImportSchema = z.object({
  name: text,
  bopFile: text.optional(),
  carBop: z.array(carSchema.nullable()).nullish(),
  sessionBop: z
    .object({
      ...fieldsOf(number, 'EStintEnergyMax', 'EStintEnergyRefillRateMax', 'VRefuelRateMax', 'mRefuelRateMax'),
      ...fieldsOf(number, 'pAmbientSessionOfficial', 'xStintlengthMax'),
      fuelType: text,
      tyreModel: text.optional(),
    })
    .nullish(),
});

/** Downloads a BoP, without the document that belongs to it. */
export async function exportBopFile(id: string) {
  const { bop } = await fetcher(GetBopDocument, { id })();
  if (!bop) throw new Error('Failed to fetch bop');
  const { bopFile, ...record } = bop;
  // Trimming comes first, so outer spaces don't turn into hyphens: " Round 2 " gives
  // `Round-2-export.json`. A null or blank name gives `bop-export.json`.
  const name = record.name?.trim().replaceAll(' ', '-') || 'bop';
  downloadFile(`${name}-export.json`, JSON.stringify(record, null, 2), 'application/json');
}

type Target = { sessionID: string; bopID?: string };

/**
 * Returning `unknown` obliges the caller to validate before it reads a field.
 */
function readJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new Error('Failed to parse bop file');
  }
}

/** Stores what a file holds as the BoP of a session, whichever session it came from. */
export async function importBopFile(content: string, { bopID, sessionID }: Target) {
  const { data: record } = bopImportSchema.safeParse(readJson(content));
  if (!record) throw new Error('Schema does not match the bop layout');
  // The schema has already dropped a `sessionID` that the file may carry, so the record gets the
  // one of the target.
  await fetcher(UpsertBopDocument, { record: { ...record, sessionID }, bopID, sessionID })();
}
