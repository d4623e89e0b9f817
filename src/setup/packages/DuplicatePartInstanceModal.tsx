/*
 * Lists parts that occupy the same place in an assembly and lets the user remove the surplus ones.
 * The duplicates come in ready grouped, and each group becomes a section that unfolds to its
 * instances, with what is set on them in the info icon. Removing a part refreshes the setup's
 * queries; the duplicates are then worked out again outside and handed in anew, so no list of what
 * is left is kept here.
 */
import { useState } from 'react';
import { useRemovePartInstanceMutation } from '../../api/generated/operations/RemovePartInstance.ts';
import { useWrite } from '../../api/useWrite.ts';
import { returnUnitForAdjustableProperty } from '../../domain/adjustable-properties.ts';
import { getSpecFromChassisSpec } from '../../domain/chassis-spec-search.ts';
import { fieldSuffix, fieldText } from '../../domain/field-text.ts';
import { specificationOfPart } from '../../domain/setup-parts.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { IconButton } from '../../ui/Button.tsx';
import { InfoModal } from '../../ui/dialog/InfoModal.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { ChevronDown, ChevronRight, Info, Trash2 } from '../../ui/icons.ts';
import { type PartInstance, VIRTUAL_PART } from '../runtime/part-instances.ts';
import { type ChassisSpec, useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { setupQueries } from '../runtime/setupQueries.ts';
import type { DuplicatePartInstances } from './findDuplicatePartInstances.ts';
import { partInstanceAdjustableValue } from './partInstanceAdjustableValue.ts';

interface DuplicatePartInstanceModalProps {
  /** Without it nothing can be said of what is set on the parts. */
  chassisSpec?: ChassisSpec | null;
  /**
   * Groups are shown in the order of this map. Each has at least two instances, which is why the
   * first one can be read without a check.
   */
  duplicates: DuplicatePartInstances;
  open: boolean;
  setOpen: (open: boolean) => void;
}

/**
 * A section is headed by the name of the specification group if there is one, else by that of the
 * first instance. The map's key serves as React key, so a section stays unfolded when a removal
 * leaves it with fewer instances.
 */
export const DuplicatePartInstanceModal = ({
  chassisSpec,
  duplicates,
  open,
  setOpen,
}: DuplicatePartInstanceModalProps) => (
  <InfoModal open={open} setOpen={setOpen} modalClassName="w-160">
    <div className="flex flex-col gap-2 text-left">
      <p>
        {duplicates.size
          ? 'There are duplicate part instances in this chassis assembly:'
          : 'There are no duplicate part instances left.'}
      </p>
      {[...duplicates].map(([key, instances]) => (
        <DuplicatePartInstanceGroup
          key={key}
          spec={{ name: groupOf(instances[0], chassisSpec)?.name ?? nameOf(instances[0]) }}
          value={instances}
          chassisSpec={chassisSpec}
        />
      ))}
    </div>
  </InfoModal>
);

/** Only specifications of the team's own making have a name here. */
const nameOf = ({ specification, specificationID }: PartInstance) =>
  (specification && 'name' in specification && specification.name) || (specification ? specificationID : 'empty');

/**
 * Finds nothing for a part without a group or while the chassis specification is missing; the
 * heading then falls back to `nameOf`.
 */
const groupOf = ({ specificationGroupID }: PartInstance, chassisSpec: ChassisSpec | null | undefined) =>
  chassisSpec?.specificationGroups?.find((one) => !!one && one._id === specificationGroupID);

interface DuplicatePartInstanceGroupProps {
  spec: { name?: string | null };
  value: PartInstance[];
  chassisSpec?: ChassisSpec | null;
}

export function DuplicatePartInstanceGroup({ spec, value, chassisSpec }: DuplicatePartInstanceGroupProps) {
  // The list is rendered only when unfolded, so the texts of the measurements aren't worked out
  // for folded groups.
  const [isOpen, setOpen] = useState(false);
  const setupID = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  // One write for the whole group: while a removal is pending, the remove buttons of all its
  // instances are disabled, so a second click can't take away another part before the list is up
  // to date.
  const remove = useWrite({
    useMutation: useRemovePartInstanceMutation,
    failed: 'Unable to remove the part',
    refresh: setupQueries(setupID),
  });
  // All instances of a group share their place, so the first one's will do: "Spring at FL - 3
  // instances".
  const title = `${spec.name} at ${value[0]?.readingLocation} - ${value.length} instances`;
  return (
    <section className="rounded-sm border border-line-soft">
      <h3 className="flex min-h-7 items-center gap-1 bg-surface px-1">
        <IconButton
          icon={isOpen ? ChevronDown : ChevronRight}
          label={title}
          toolTip={isOpen ? 'Fold' : 'Unfold'}
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
        <span className="min-w-0 wrap-anywhere">{title}</span>
      </h3>
      {isOpen && (
        <ul className="divide-y divide-line-soft border-t border-line-soft">
          {value.map((instance) => (
            <li key={instance._id} className="flex min-h-7 items-center gap-1 pl-8">
              <span className="min-w-0 flex-1 truncate">
                {/* Of a group they may be different things. */}
                {instance.specificationGroupID && `${nameOf(instance)}: `}
                {referenceOf(instance)} - {instance.measurements?.length ?? 0} measurements
              </span>
              <Icon icon={Info} content={measurementsOf(instance, chassisSpec)} className="text-muted" />
              <IconButton
                icon={Trash2}
                label={`Remove ${referenceOf(instance)}`}
                toolTip="Remove"
                disabled={!userCanEdit || remove.isPending}
                className="enabled:hover:text-error"
                onClick={() => remove.start({ id: instance._id })}
              />
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}

/**
 * A part with no reference reads "No part", the same as an instance that has no part at all.
 */
const referenceOf = ({ part }: PartInstance) =>
  part?.reference === VIRTUAL_PART ? 'Virtual Part' : (part?.reference ?? 'No part');

/** "Thickness: 32.0 mm", a line for each value that is set on the part. */
function measurementsOf(instance: PartInstance, chassisSpec: ChassisSpec | null | undefined): string {
  // `specificationOfPart` also decides the grouping in `findDuplicatePartInstances`, so the
  // properties are read from the same specification by which the parts were found to be
  // duplicates.
  const specification = getSpecFromChassisSpec(specificationOfPart(instance, chassisSpec), chassisSpec);
  // The names and types of the properties stand in the specification; without it the icon has no
  // text.
  if (!specification) return '';
  const lines = (instance.measurements ?? []).map((measurement) => {
    if (!measurement) return '';
    // Value and property are matched by this number, not by their position in the lists.
    const index = measurement.idx ?? 0;
    const { name, type, value } = partInstanceAdjustableValue(index, instance, specification);
    const typedUnit = returnUnitForAdjustableProperty(type, chassisSpec?.measurements);
    // A property without a name is called by its index, such as "Property 2".
    return `${name ?? `Property ${index}`}: ${textOf(value, typedUnit)}`;
  });
  return lines.join('\r\n');
}

/**
 * Calls itself for values made of several axes: `{ x: 'a', y: null }` becomes "x a, y -".
 */
function textOf(value: unknown, typedUnit: TypedUnit): string {
  // A unit without a suffix would leave a blank at the end, hence the trim.
  if (typeof value === 'number') return `${fieldText(value, { typedUnit })} ${fieldSuffix({ typedUnit })}`.trim();
  // The check for a falsy value is needed since `typeof null` is 'object' too. Null and undefined
  // become "-", while `false` is written out.
  if (typeof value !== 'object' || !value) return String(value ?? '-');
  // GraphQL's type marker is no axis and would otherwise show up as one.
  const axes = Object.entries(value).filter(([axis]) => axis !== '__typename');
  return axes.map(([axis, one]) => `${axis} ${textOf(one, typedUnit)}`).join(', ');
}
