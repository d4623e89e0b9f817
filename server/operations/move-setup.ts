import { isDeepStrictEqual } from 'node:util';
import type { Context } from '../context.ts';
import type { Fields, Stored, Value } from '../store.ts';
import { update } from '../write.ts';
import { elementsOf, rootIDOf } from './specification-versions.ts';

/** Gives a setup another iteration of its chassis specification, and with it those of all that was chosen from it. */
export function moveSetup(context: Context, setup: Stored, chassisSpecID: string) {
  const { store } = context;
  const versions = new Map(elementsOf(store, chassisSpecID).map((one) => [rootIDOf(one), one]));
  const versionOf = (id: string) => versions.get(rootIDOf(store.get('AnySpecification', id) ?? { _id: id }));

  function moved(value: Value): Value {
    if (Array.isArray(value)) return value.map(moved);
    if (!value || typeof value !== 'object') return value;
    const fields = Object.entries(value as Fields).map(([name, inner]) => {
      if (name === 'damper' && inner?.specificationID) return [name, movedDamper(inner)];
      const isChosen = /^specificationID$|SpecID$/.test(name) && typeof inner === 'string';
      return [name, isChosen ? (versionOf(inner)?._id ?? inner) : moved(inner)];
    });
    return Object.fromEntries(fields);
  }

  /** The clicks belong to an adjuster, wherever it stands now. One that is only called otherwise has kept its place. */
  function movedDamper({ specificationID, adjusters, ...damper }: Fields): Fields {
    const next = versionOf(specificationID);
    const namesOf = (one: Stored | undefined): string[] => (one?.damperAdjusters ?? []).map(({ name }: Fields) => name);
    const [before, after] = [namesOf(store.get('AnySpecification', specificationID)), namesOf(next)];
    const from = (name: string, place: number) => {
      const former = before.indexOf(name);
      const isRenamed = former < 0 && before.length === after.length && !after.includes(before[place]);
      return isRenamed ? place : former;
    };
    const clicks = after.length && adjusters && after.map((name, place) => adjusters[from(name, place)] ?? {});
    return { ...damper, specificationID: next?._id ?? specificationID, adjusters: clicks || adjusters };
  }

  // What was simulated stays as it was.
  const { _id, flattened, ...values } = setup;
  const changes = Object.entries(moved(values)).filter(([name, value]) => !isDeepStrictEqual(value, setup[name]));
  update(context, 'CarSetup', _id, { ...Object.fromEntries(changes), chassisSpecID });
}
