/*
 * Chooses the drive files on offer and arranges them as a tree for a select. The tree keeps the
 * order in which files arrive, so the newest stand first only if the list went through
 * offeredDriveFiles before.
 */
import type { GetCustomControlFieldsQuery } from '../../api/generated/types.ts';
import type { SelectOption } from '../../ui/form/selectOptions.ts';

/**
 * The item type of a list, with null removed from both the list and its items.
 */
type Inner<List> = NonNullable<NonNullable<List> extends readonly (infer One)[] ? One : never>;
export type DriveFile = Inner<NonNullable<GetCustomControlFieldsQuery['allDriveFiles']>['items']>;

interface Offer {
  /** Ids; without any, all types. */
  types: readonly string[];
  /** Stay among the offered ones, whatever became of them. */
  selectedIDs: readonly string[];
}

/** The newest season and event first, and what belongs to none at the end. */
export function offeredDriveFiles(files: readonly DriveFile[], { types, selectedIDs }: Offer): DriveFile[] {
  // A selected file passes whatever its status and type. For the others, a file without a type is
  // left out as soon as types are asked for.
  const isOffered = ({ _id, status, userEnumTypeID }: DriveFile) =>
    selectedIDs.includes(_id) || (status === 'RELEASED' && (!types.length || types.includes(userEnumTypeID ?? '')));
  const season = ({ event }: DriveFile) => event?.season?.name ?? '';
  // A missing date parses to NaN, which would break the comparison; minus infinity puts such files
  // last.
  const start = ({ event }: DriveFile) => Date.parse(event?.tEventStart ?? '') || Number.NEGATIVE_INFINITY;
  // Two files without a date need the equality check, since minus infinity less itself is NaN.
  const latest = (a: DriveFile, b: DriveFile) => (start(a) === start(b) ? 0 : start(b) - start(a));
  // Both comparisons run backwards: "2027" precedes "2026", and the empty season ends up last. The
  // filter has made a new array, so sorting leaves the caller's list alone.
  return files.filter(isOffered).sort((a, b) => season(b).localeCompare(season(a)) || latest(a, b));
}

/** Seasons, their events, the types of drive files, and the files themselves. */
export function driveFileTree(files: readonly DriveFile[]): SelectOption[] {
  const tree: SelectOption[] = [];
  // Returns the children of the node with this value, adding the node at the end if there is none
  // yet.
  const nodeIn = (options: SelectOption[], value: string, label: string) => {
    const found = options.find((option) => option.value === value);
    if (found) return found.children as SelectOption[];
    const children: SelectOption[] = [];
    options.push({ value, label, children });
    return children;
  };
  for (const { _id, name, version, event, userEnumType, userEnumTypeID } of files) {
    const { season } = event ?? {};
    const type = userEnumType && 'name' in userEnumType ? userEnumType.name : null;
    // Files without a season all get the value "season undefined" and so share one branch.
    const events = nodeIn(tree, `season ${season?._id}`, season ? season.name || season._id : 'No Season');
    const types = nodeIn(events, `event ${event?._id}`, event?.name || 'No-Name');
    // The event is part of the value because the same type occurs under several events, and each
    // needs a node of its own.
    const siblings = nodeIn(types, `type ${userEnumTypeID} ${event?._id}`, type || 'No Type');
    siblings.push({ value: _id, label: version ? `${name} v: ${version}` : (name ?? '') });
  }
  return tree;
}
