/*
 * Lets the user choose how many tyres each set number gives and, for anything less than a full
 * set, where they sit. It holds no state: both the radio buttons and the select report a whole new
 * `CreationType`, and the parent passes it back in as `type`.
 */
import { Section } from '../../records/Section.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { type CreationMode, type CreationType, type TyrePosition, tyrePositions } from './generateTyres.ts';

/**
 * `position` is what a mode starts with when it is picked, so the select beside it is never empty
 * then. Picking "One" reports `{ name: 'one', position: 'FL' }`; a full set has no position.
 */
const modes: { name: CreationMode; label: string; position?: TyrePosition }[] = [
  { name: 'set', label: 'Full Set' },
  { name: 'axle', label: 'One Front & One Rear', position: 'SINGLE' },
  { name: 'sides', label: 'One Left & One Right', position: 'FRONT' },
  { name: 'one', label: 'One', position: 'FL' },
];

interface CreationPreferenceProps {
  /**
   * The select changes only the position and keeps the mode, whereas picking another mode replaces
   * the position too, since each mode has its own list in `tyrePositions`.
   */
  type: CreationType;
  onChange: (type: CreationType) => void;
}

/** Which tyres are made for each set number. */
export const CreationPreference = ({ type, onChange }: CreationPreferenceProps) => (
  <Section title="Creation Preference">
    <div className="flex min-h-8 flex-wrap items-center gap-x-4 gap-y-1">
      <div role="radiogroup" aria-label="Creation Preference" className="flex flex-wrap gap-x-4">
        {modes.map(({ name, label, position }) => (
          <label key={name} className="flex h-7 items-center gap-1.5">
            <input
              type="radio"
              name="creationMode"
              checked={type.name === name}
              onChange={() => onChange({ name, position })}
              className="accent-accent-fill"
            />
            {label}
          </label>
        ))}
      </div>
      {type.name !== 'set' && (
        <PlainCustomSelect
          select="single"
          label="Where:"
          labelPosition="before"
          className="w-40"
          options={tyrePositions[type.name].map((value) => ({ value, label: value }))}
          value={type.position}
          onChange={(position) => position && onChange({ ...type, position })}
        />
      )}
    </div>
  </Section>
);
