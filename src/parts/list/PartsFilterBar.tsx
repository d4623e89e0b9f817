/*
 * Draws the filter form of the parts list and reports changes to the owner of `filter`. There are
 * two ways for them: the checkboxes write to `filter` at once, while text, mileage and dropdown
 * fields display `shown` and report to the pending filter, which submitting the form applies.
 * Clearing forgets the pending entries and then replaces the filter. The person's roles decide
 * whether the team select is there and whether dummy parts can be switched on and off.
 */
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { EnumSpecificationType } from '../../api/generated/enumerations/EnumSpecificationType.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { Button } from '../../ui/Button.tsx';
import { CustomForm } from '../../ui/form/CustomForm.tsx';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { PlainValueInput } from '../../ui/form/PlainValueInput.tsx';
import { Search, X } from '../../ui/icons.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { eligibleEventOptions } from '../fields/part-selects.tsx';
import { clearPartsFilter, type PartsListFilter } from './parts-filter.ts';
import { usePartsFilterOptions } from './usePartsFilterOptions.ts';
import { usePendingFilter } from './usePendingFilter.ts';

interface PartsFilterBarProps {
  filter: PartsListFilter;
  /**
   * Takes a finished filter or a function that makes one from the filter before, as a React state
   * setter does.
   */
  setFilter: (next: PartsListFilter | ((before?: PartsListFilter) => PartsListFilter)) => void;
  mileageDisplayUnit: EnumLengthUnit;
  /**
   * Without it the team select is left out, and a note below the fields names the person's team
   * instead.
   */
  canViewAllTeams: boolean;
  /** The person's own. */
  team?: { name: string | null } | null;
}

/**
 * One checkbox each, in the order of the enumeration. Ticking appends to the chosen types and
 * unticking filters the type out: from [A], ticking B gives [A, B], and then unticking A gives
 * [B].
 */
const specTypes = Object.values(EnumSpecificationType);
/**
 * Shared looks of the checkboxes in the top row.
 */
const box = { labelPosition: 'after', className: 'w-fit', spacing: 'tight' } as const;

export function PartsFilterBar({ filter, setFilter, mileageDisplayUnit, canViewAllTeams, team }: PartsFilterBarProps) {
  // Others still see whether dummy parts are hidden, but their checkbox is disabled.
  const isAdmin = hasRequiredRoles(['ADMIN']);
  const options = usePartsFilterOptions();
  // Typed fields report through `type` and dropdowns through `choose`; both take only the keys
  // that change.
  const { shown, type, choose, apply, forget } = usePendingFilter(filter, setFilter);
  // Builds on `filter` and not on `shown`, so ticking a checkbox does not itself carry over what
  // is still pending in the fields.
  const change = (next: PartsListFilter) => setFilter({ ...filter, ...next });
  // A filter without this list counts as no type chosen, so the checkboxes can rely on an array.
  const chosenTypes = filter.specTypes ?? [];

  // The union of names admits only text fields of the filter, and the computed key lets one helper
  // serve all five. A missing value becomes an empty text, which keeps the input controlled.
  const text = (
    label: string,
    name: 'partReference' | 'partNumber' | 'manufacturerSerialNumber' | 'specName' | 'description',
  ) => <PlainInput label={label} value={shown[name] ?? ''} onChange={(value) => type({ [name]: value })} />;
  // Label and input take the same unit, so they cannot disagree. `??` matters here: a bound of 0
  // stays 0, where `||` would turn it into no bound.
  const mileage = (label: string, name: 'mileageMin' | 'mileageMax') => (
    <PlainValueInput<number | null>
      label={`${label} [${suffixForLength(mileageDisplayUnit)}]`}
      typedUnit={{ type: 'LENGTH', unit: mileageDisplayUnit }}
      suffix=""
      value={shown[name] ?? null}
      onChange={(value) => type({ [name]: value })}
    />
  );
  // Here `||` is meant to treat an empty text as nothing chosen, too. Only the part type gets an
  // extra blank entry; the trees of specifications and chassis in filter-trees.ts begin with an
  // "All" entry whose value is null.
  const single = (label: string, name: 'specificationID' | 'chassisSpecID' | 'partType') => (
    <PlainCustomSelect<string | null>
      select="single"
      enableSearch
      label={label}
      options={options[name]}
      nullable={name === 'partType' && { label: '' }}
      value={shown[name] || null}
      onChoose={(value) => choose({ [name]: value })}
    />
  );
  // The counterpart for filters that hold a list of ids. Nothing chosen is an empty list, not
  // null.
  const multiple = (label: string, name: 'manufacturerIDs' | 'locationIDs' | 'teamIDs') => (
    <PlainCustomSelect
      select="multiple"
      label={label}
      options={options[name]}
      value={shown[name] ?? []}
      onChoose={(value) => choose({ [name]: value })}
    />
  );

  return (
    <CustomForm
      size="sm"
      spacing="tight"
      className="flex flex-col gap-2"
      onSubmit={(event) => {
        // Keeps the browser from sending the form itself and loading the page anew. Both the
        // Search button and Enter in a text field come through here.
        event.preventDefault();
        apply();
      }}
    >
      <div className="flex flex-wrap gap-x-4 gap-y-1">
        <PlainCheckbox
          {...box}
          label="Hide Dummy Parts"
          disabled={!isAdmin}
          value={!!filter.hideDummyParts}
          onChange={(hideDummyParts) => change({ hideDummyParts })}
        />
        <PlainCheckbox
          {...box}
          label="Show active parts only"
          value={!!filter.userEnumPartStatusActive}
          onChange={(userEnumPartStatusActive) => change({ userEnumPartStatusActive })}
        />
        {specTypes.map((kind) => (
          <PlainCheckbox
            {...box}
            key={kind}
            label={kind}
            value={chosenTypes.includes(kind)}
            onChange={(isChosen) =>
              change({ specTypes: isChosen ? [...chosenTypes, kind] : chosenTypes.filter((one) => one !== kind) })
            }
          />
        ))}
      </div>
      <div className="grid grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] items-end gap-2">
        {text('Part ref', 'partReference')}
        {text('Part number', 'partNumber')}
        {mileage('Mileage min', 'mileageMin')}
        {mileage('Mileage max', 'mileageMax')}
        {text('Manufacturer serial', 'manufacturerSerialNumber')}
        {multiple('Manufacturer', 'manufacturerIDs')}
        {text('Part spec name', 'specName')}
        {single('Specification', 'specificationID')}
        {single('Chassis Specification', 'chassisSpecID')}
        {text('Description', 'description')}
        <PlainCustomSelect
          select="multiple"
          label="Eligible event type"
          options={eligibleEventOptions}
          value={shown.eligibleEventTypes ?? []}
          onChoose={(eligibleEventTypes) => choose({ eligibleEventTypes })}
        />
        {single('Part type', 'partType')}
        {multiple('Locations', 'locationIDs')}
        {canViewAllTeams && multiple('Teams', 'teamIDs')}
        <div className="col-span-2 flex gap-2">
          <Button type="submit" condensed icon={Search}>
            Search
          </Button>
          <Button
            condensed
            icon={X}
            onClick={() => {
              // Pending entries have to go as well: they are held apart from `filter`, so
              // replacing that alone would not remove them.
              forget();
              setFilter(clearPartsFilter(filter, { isAdmin, canViewAllTeams }));
            }}
          >
            Clear all inputs
          </Button>
        </div>
      </div>
      {!canViewAllTeams && team && (
        <WarningMessage level="neutral" condensed="px-2 py-1" textSize="text-xs" classNames="mx-0" isFixed>
          All parts displayed below belong to: {team.name}
        </WarningMessage>
      )}
    </CustomForm>
  );
}
