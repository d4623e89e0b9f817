import { isDeepStrictEqual } from 'node:util';
import { formerPlaces, lostAdjusters, nameNow, namesOf } from '../../src/domain/adjusters.ts';
import type { Context } from '../context.ts';
import type { Change, Fields, Follower, Store, Stored, Value } from '../store.ts';
import { changedAt, update } from '../write.ts';
import { draftsWith, elementsOf, rootIDOf } from './specification-versions.ts';

/** How an element was when it was chosen, and how it is now. */
type Successor = (id: string) => { before: Stored; after: Stored } | undefined;

/** Gives a setup another iteration of its chassis specification, and with it those of all that was chosen from it. */
export function moveSetup(context: Context, setup: Stored, chassisSpecID: string) {
  const moved = { ...withElements(setup, successorsIn(context.store, chassisSpecID)), chassisSpecID };
  const changes = Object.entries(moved).filter(([name, value]) => !isDeepStrictEqual(value, setup[name]));
  if (changes.length) update(context, 'CarSetup', setup._id, Object.fromEntries(changes));
}

/**
 * Whoever corrects an element of a draft means it for the setups that stand on it, too. Only a damper by which one would
 * lose clicks waits until somebody moves the setups.
 */
export const keepElementsOfSetups =
  (store: Store): Follower =>
  (changes) => {
    const elements = changes.filter(isNewForSetups);
    const inPlace = new Map(elements.filter(({ before }) => before).map((change) => [change.id, change]));
    // Setups on other versions may have been given it as well.
    if (inPlace.size) for (const setup of store.all('CarSetup')) follow(store, setup, (id) => inPlace.get(id));
    const drafts = new Set(elements.flatMap(({ after }) => draftsWith(store, after)).map(({ _id }) => _id));
    for (const id of drafts) {
      const successorOf = successorsIn(store, id);
      for (const setup of store.where('CarSetup', 'chassisSpecID', id)) follow(store, setup, successorOf, true);
    }
  };

/** The lists from which setups choose. */
const CHOICES = ['antiRollBarConfigs', 'damperAdjusters', 'differentialConfigs', 'positionNames', 'positions'];

/** A new version of an element, or one that offers something else. */
function isNewForSetups(change: Change): change is Change & { before: Stored; after: Stored } {
  const { collection, before, after } = change;
  if (collection !== 'AnySpecification' || !after || after.type === 'CHASSIS') return false;
  return !before || CHOICES.some((name) => !isDeepStrictEqual(before[name], after[name]));
}

function follow(store: Store, setup: Stored, successorOf: Successor, keepsClicks = false) {
  const moved = withElements(setup, successorOf, keepsClicks);
  if (isDeepStrictEqual(moved, setup)) return;
  store.put('CarSetup', { ...moved, updatedAt: changedAt(setup) });
}

function successorsIn(store: Store, chassisSpecID: string): Successor {
  const versions = new Map(elementsOf(store, chassisSpecID).map((one) => [rootIDOf(one), one]));
  return (id) => {
    const before = store.get('AnySpecification', id);
    const after = before && versions.get(rootIDOf(before));
    return after && { before, after };
  };
}

function withElements(setup: Stored, successorOf: Successor, keepsClicks = false): Stored {
  function moved(value: Value): Value {
    if (Array.isArray(value)) return value.map(moved);
    if (!value || typeof value !== 'object') return value;
    const chosen = successorOf(value.specificationID ?? value.differentialSpecID);
    if (chosen && keepsClicks && losesClicksOf(value, chosen.before, chosen.after)) return value;
    const fields = Object.entries(value as Fields).map(([name, inner]) => {
      const isChosen = /^specificationID$|SpecID$/.test(name) && typeof inner === 'string';
      return [name, isChosen ? (successorOf(inner)?.after._id ?? inner) : moved(inner)];
    });
    const all = Object.fromEntries(fields);
    return chosen ? inWordsOf(all, chosen.before, chosen.after) : all;
  }
  // What was simulated stays as it was.
  const { flattened, ...values } = setup;
  return { ...moved(values), ...('flattened' in setup && { flattened }) };
}

/** What a setup says of an element, with the places and names that this has now. */
function inWordsOf(said: Fields, before: Stored, after: Stored): Fields {
  const now = (name: string, list: string, key = name) => {
    const choices = (one: Stored) => [...new Set<string>((one[list] ?? []).map((entry: Fields) => entry?.[key]))];
    return said[name] == null ? {} : { [name]: nameNow(said[name], choices(before), choices(after)) };
  };
  switch (after.type) {
    case 'DAMPER':
      return { ...said, ...(said.adjusters && { adjusters: clicksNow(said.adjusters, before, after) }) };
    case 'ANTI_ROLL_BAR':
      return { ...said, ...now('position1', 'antiRollBarConfigs'), ...now('position2', 'antiRollBarConfigs') };
    case 'DIFFERENTIAL':
      return { ...said, ...now('differentialConfigName', 'differentialConfigs', 'name') };
    case 'AERO_ELEMENT':
      return positionNow(said, before, after);
    default:
      return said;
  }
}

function clicksNow(clicks: Fields[], before: Stored, after: Stored): Fields[] {
  const [former, present] = [namesOf(before.damperAdjusters), namesOf(after.damperAdjusters)];
  if (isDeepStrictEqual(former, present)) return clicks;
  return formerPlaces(former, present).map((place) => clicks[place ?? -1] ?? {});
}

/** The position of an aero element has a number, a name, or both. */
function positionNow(said: Fields, before: Stored, after: Stored): Fields {
  const placeOf = (value: unknown, list: 'positionNames' | 'positions') => {
    const [former, present] = [before, after].map((one) => (one[list] ?? []).map(String));
    const place = value == null ? -1 : former.indexOf(String(value));
    return place < 0 ? -1 : formerPlaces(former, present).indexOf(place);
  };
  const { position, positionName, ...element } = said;
  const place = [placeOf(positionName, 'positionNames'), placeOf(position, 'positions')].find((one) => one >= 0);
  if (place === undefined) return said;
  const now = { position: after.positions?.[place], positionName: after.positionNames?.[place] };
  return { ...element, ...Object.fromEntries(Object.entries(now).filter(([, value]) => value != null)) };
}

/** Whether a setup would lose clicks if this damper were changed in place. */
export const losesClicks = (store: Store, before: Stored, after: Fields): boolean =>
  store
    .all('CarSetup')
    .flatMap((setup) => Object.values(setup).map((end) => end?.damper))
    .some((damper) => damper?.specificationID === before._id && losesClicksOf(damper, before, after));

const losesClicksOf = ({ adjusters }: Fields, before: Fields, after: Fields): boolean =>
  lostAdjusters(adjusters, before.damperAdjusters, after.damperAdjusters).length > 0;
