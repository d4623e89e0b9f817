import { getSpecFromChassisSpec } from '../../domain/chassis-spec-search.ts';
import { notNullish } from '../../domain/guards.ts';
import { pathReader } from '../../domain/paths.ts';
import { partInstanceAdjustableValue } from '../../setup/packages/partInstanceAdjustableValue.ts';
import { findPartInstance } from '../../setup/runtime/part-instances.ts';
import type { LoadedRunSheet, OverviewSetup } from '../data/overview-data.ts';

export const isSetupPath = (path: string) => path.includes('.setup.');

type Setup = OverviewSetup | null;

/** runSheet.setup.spec.<specification>.adjustables.<index>.<place> */
function measuredAt(setup: Setup, path: string) {
  const [specificationID, , index, readingLocation] = path.split('.').slice(-4);
  const instance = findPartInstance(setup, { specificationID, readingLocation });
  const spec = getSpecFromChassisSpec(specificationID, setup?.chassisSpec);
  const { type, value } = partInstanceAdjustableValue(Number(index), instance ?? {}, spec);
  return type ? value : undefined;
}

/** runSheet.setup.part.custom.<specification>.<place>.<field of the part> */
function partAt(setup: Setup, path: string) {
  const [, , , , specificationID, readingLocation] = path.split('.');
  return findPartInstance(setup, { specificationID, readingLocation });
}

/** frontLeft.spring.specification.name: a value that all cars with the same spring share */
const ofSpecification = /(\.specification)\..+$/;

/**
 * How a setup takes over what is at a path. Fields of a part or of a specification don't belong to the setup, but the choice
 * of the part or the specification does.
 */
export const copiedPath = (path: string) =>
  path
    .replace('runSheet.setup.', '')
    .replace(/^(part\..*\.)\w+$/, '$1select')
    .replace(ofSpecification, '$1');

const axes = ['x', 'y', 'z', 'I', 'J', 'K'];

/** What a run holds at a path of the tree, as another setup can take it over; nothing where there is none. */
export function readSetupValueForCopy({ runSheet }: LoadedRunSheet, path: string): unknown {
  if (path.includes('.spec.')) {
    const value = measuredAt(runSheet.setup, path) ?? undefined;
    if (typeof value !== 'object') return value;
    return Object.fromEntries(Object.entries(value).filter(([axis]) => axes.includes(axis)));
  }
  if (path.includes('.part.')) return partAt(runSheet.setup, path)?.partID ?? undefined;
  return pathReader(path.replace(ofSpecification, '$1ID'))({ runSheet }) ?? undefined;
}

/** The same for the eye, in words where there is none. */
export function readCompareTreeValue(run: LoadedRunSheet, path: string): unknown {
  const { setup } = run.runSheet;
  if (!setup && isSetupPath(path)) return '-';
  if (path.includes('.spec.')) {
    const value = readSetupValueForCopy(run, path);
    return typeof value === 'object' && value ? Object.values(value).join() : (value ?? '-');
  }
  if (path.includes('.part.')) {
    const instance = partAt(setup, path);
    if (!instance) return 'No Instance';
    const field = path.split('.').at(-1) ?? '';
    return pathReader(field === 'select' ? 'reference' : field)(instance.part) ?? '??';
  }
  if (!path.includes('runSheet.setup')) return '';
  const value = pathReader(path)(run);
  return notNullish(value) ? value : '-';
}
