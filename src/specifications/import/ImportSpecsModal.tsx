/*
 * Lists the entries that were read from a file and stores the ticked ones in the version that the
 * context names. Ticks are kept by place in the list, and the kinds that a person picks are
 * written into a local copy of the entries. Confirming is blocked while a ticked elastic entry
 * lacks a kind it needs. The ids by name are then read afresh, the entries are sent in list order,
 * and the dialog closes only if none was refused.
 */
import { useRef, useState } from 'react';
import { EnumElasticType } from '../../api/generated/enumerations/EnumElasticType.ts';
import { useGetAllSpecificationsForChassisQuery } from '../../api/generated/operations/GetAllSpecificationsForChassis.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { useManyWrites } from '../../records/useManyWrites.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Check } from '../../ui/icons.ts';
import { CheckBoxWithLabel } from '../../ui/StyledCheckBox.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { customSpecQueries } from '../custom/custom-spec.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import type { ListedSpec } from './read-spec-list.ts';
import { type ImportedSpec, idsByName, readIdsByName, storeSpec } from './spec-list-write.ts';

const elasticTypes = Object.values(EnumElasticType);

/** Where a part to an element sits, in the words of the file. */
const placeOf = ({ readingsRequired, readingsAllowable, antiRollBarDisplayLocation }: ListedSpec) =>
  readingsRequired ?? readingsAllowable?.join(', ') ?? antiRollBarDisplayLocation;

/** The entries of a list, of which a person chooses those that the version gets. */
export function ImportSpecsModal({ open, setOpen, row: listed }: RowDialogProps<ListedSpec[]>) {
  const { id } = useChassisSpecContext();
  const { data: ids } = useGetAllSpecificationsForChassisQuery({ chassisSpecID: id }, { select: idsByName });
  // The list is taken over once, when the dialog mounts, because `setKind` replaces entries in it.
  // A later `row` does not reach an instance that is already mounted.
  const [specs, setSpecs] = useState<readonly ImportedSpec[]>(listed);
  // Places and not names, since a file may hold a name twice. They stay valid because entries are
  // replaced in `specs` but never moved or removed.
  const [chosen, setChosen] = useState<ReadonlySet<number>>(new Set());
  // A ref, so that `send` finds the map that `store` read a moment before. A value from the render
  // would still be the older one.
  const known = useRef(ids);
  const { run, isPending, outcomeOf } = useManyWrites({
    send: (spec: ImportedSpec) => storeSpec(id, known.current ?? new Map(), spec),
    done: (count) => (count === 1 ? 'One specification imported' : `${count} specifications imported`),
    failed: (count, all) => `${count} of ${all} specifications could not be imported`,
    refresh: customSpecQueries,
  });

  // The kind matters only for an element that gets added: `storeSpec` leaves it out when it
  // updates one of that name. Until the ids have loaded, every elastic entry asks.
  const asksForKind = ({ type, name }: ImportedSpec) => type === 'ELASTIC' && !ids?.has(name);
  // Entries that are not ticked may stay without a kind.
  const isOpenQuestion = [...chosen].some((place) => asksForKind(specs[place]) && !specs[place].elasticType);

  // `delete` tells whether the place was in the set. With 0 and 2 ticked, choosing 2 leaves 0, and
  // choosing it again finds nothing to delete and adds it. The copy is needed for React to see a
  // change.
  const choose = (place: number) => {
    const next = new Set(chosen);
    if (!next.delete(place)) next.add(place);
    setChosen(next);
  };
  /** A list mostly holds one kind: those below that have none yet get the same. */
  const setKind = (place: number, elasticType: EnumElasticType) =>
    setSpecs(
      specs.map((spec, at) =>
        at === place || (at > place && asksForKind(spec) && !spec.elasticType) ? { ...spec, elasticType } : spec,
      ),
    );
  // The ids have to be read before `run`, as they decide between adding and updating. If that
  // reading fails, those of the last render serve.
  async function store() {
    // An element that was stored although its answer got lost has its name by now.
    known.current = await readIdsByName(id).catch(() => ids);
    // The set keeps the order of ticking. The comparison is numeric because a plain `sort`
    // compares as text and would put 10 before 4.
    const refused = await run([...chosen].sort((a, b) => a - b).map((place) => specs[place]));
    // With something refused the dialog stays open, so that the reasons below the entries can be
    // read.
    if (!refused.length) setOpen(false);
  }
  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      modalClassName="w-176"
      primaryButton
      isSaving={isPending}
      disableSaveButton={isOpenQuestion}
      onConfirm={store}
    >
      <h2 className="text-md font-semibold text-strong">Import Specs - Please refresh after importing.</h2>
      <ul className="mt-3 max-h-[55vh] divide-y divide-line-soft overflow-y-auto border-y border-line-soft text-left">
        {specs.map((spec, place) => {
          // An outcome without a reason means stored and shows the check mark; one with a reason
          // shows that text below the entry.
          const outcome = outcomeOf(spec);
          return (
            <li key={place} className="px-2 py-0.5">
              <div className="flex items-center gap-3">
                <CheckBoxWithLabel
                  containerClassName="min-w-0 flex-1"
                  label={spec.name}
                  checked={chosen.has(place)}
                  disabled={isPending}
                  onChange={() => choose(place)}
                />
                {outcome && !outcome.reason && <Icon icon={Check} content="Imported" className="text-success" />}
                <span className="w-48 text-xs wrap-anywhere text-muted">{placeOf(spec)}</span>
                {specs.some(asksForKind) && !asksForKind(spec) && <span className="w-40" />}
                {asksForKind(spec) && (
                  <StyledSelectSmall
                    aria-label={`Kind of ${spec.name}`}
                    className="w-40"
                    disabled={isPending || !chosen.has(place)}
                    state={chosen.has(place) && !spec.elasticType ? 'error' : 'idle'}
                    value={spec.elasticType ?? ''}
                    onChange={({ currentTarget }) => setKind(place, currentTarget.value as EnumElasticType)}
                  >
                    <option value="" disabled>
                      Which kind?
                    </option>
                    {elasticTypes.map((type) => (
                      <option key={type}>{type}</option>
                    ))}
                  </StyledSelectSmall>
                )}
              </div>
              {outcome?.reason && <p className="pb-1 text-xs text-error">{outcome.reason}</p>}
            </li>
          );
        })}
        {!specs.length && <li className="p-4 text-center text-muted">There are no entries in this file.</li>}
      </ul>
    </ModalConfirm>
  );
}
