import type { CreateOneSpecificationInput } from '../../api/generated/types.ts';

/** An entry of a list, with what its file says about it. */
export type ListedSpec = Pick<
  CreateOneSpecificationInput,
  | 'type'
  | 'description'
  | 'readingsRequired'
  | 'readingsAllowable'
  | 'antiRollBarDisplayLocation'
  | 'concurrentUseAllowed'
  | 'reference'
  | 'manufacturerReference'
  | 'drawingNumber'
> & { name: string };

type Reader = (text: string) => ListedSpec[];

/** The fields of each line below the head, whether the last one ends with a line break or not. */
const linesOf = (text: string) =>
  text
    .split(/\r?\n/)
    .slice(1)
    .filter((line) => line.trim())
    .map((line) => line.split(';'));

/** Positions and the like, which the server checks. */
const upper = (text: string | undefined) => text?.trim().toUpperCase() as never;

/** What a kind of element says in its last field. */
const kinds: Record<string, (parameter: string | undefined) => Partial<ListedSpec>> = {
  custom: (parameter) => ({ type: 'CUSTOM', readingsRequired: upper(parameter) }),
  elastic: (parameter) => ({ type: 'ELASTIC', readingsAllowable: parameter?.split(',').map(upper) }),
  anti_rollbar: (parameter) => ({ type: 'ANTI_ROLL_BAR', antiRollBarDisplayLocation: upper(parameter) }),
};

const readElements: Reader = (text) =>
  linesOf(text).map(([, , description, , name = '', , kind = '', parameter, isConcurrent]) => ({
    name,
    description,
    concurrentUseAllowed: isConcurrent === 'x',
    ...(Object.hasOwn(kinds, kind) ? kinds[kind](parameter || undefined) : {}),
  }));

const readCustomSpecs: Reader = (text) =>
  linesOf(text).map(([name, readings, , manufacturerReference, drawingNumber, reference]) => ({
    type: 'CUSTOM',
    name,
    readingsRequired: upper(readings || undefined),
    manufacturerReference,
    drawingNumber,
    reference,
  }));

const readPartCategories: Reader = (text) =>
  (JSON.parse(text).PartCategories as { Name: string }[]).map(({ Name }) => ({ name: Name }));

/** By the names under which they are offered. */
export const readers = {
  'Import .csv': readElements,
  'Import .vlmpar': readPartCategories,
  'Import new .csv': readCustomSpecs,
} satisfies Record<string, Reader>;
