/*
 * Edits one form field, pointsSystemOverrideIDs, through two tree views, one per list of the
 * season. The field holds a flat list of IDs that doesn't tell which tree an ID belongs to, so
 * each tree picks its selection out of it, and a change in one writes back the selections of both.
 * It needs a FormProvider around it, as no control is passed.
 */
import { useController } from 'react-hook-form';
import { notNullish } from '../../domain/guards.ts';
import { Section } from '../../records/Section.tsx';
import { Button } from '../../ui/Button.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import type { LoadedSession, SessionEditValues } from './session-form.ts';

type Season = NonNullable<LoadedSession['event']>['season'];

const lists = [
  ['Race Points Overrides', 'pointsSystemRaceAlternates'],
  ['Quali Points Overrides', 'pointsSystemQualiAlternates'],
] as const;

/** Points systems of the season that count for this session in place of the default ones. */
export function PointsSystemOverrides({ season }: { season?: Season }) {
  const { field } = useController<SessionEditValues, 'pointsSystemOverrideIDs'>({ name: 'pointsSystemOverrideIDs' });
  const chosen = lists.map(([, name]) => {
    const options = (season?.[name] ?? [])
      .filter(notNullish)
      .map(({ _id, name }) => ({ label: name ?? '', value: _id }));
    // With a null field the test gives undefined, so nothing is selected.
    return { options, selection: options.filter(({ value }) => field.value?.includes(value)) };
  });
  // The button stores null, whereas two empty selections store an empty list.
  return (
    <Section title="Points System Overrides" className="mt-4">
      <Button className="self-start" onClick={() => field.onChange(null)}>
        Remove all points overrides
      </Button>
      <div className="mt-2 grid grid-cols-2 gap-2">
        {lists.map(([label], index) => (
          <div key={label}>
            <span aria-hidden className="mb-1 block text-xs text-muted">
              {label}
            </span>
            <TreeView
              label={label}
              data={chosen[index].options}
              value={chosen[index].selection}
              onChange={(selection) => {
                // What is chosen in the other tree stays.
                const all = chosen.flatMap((list, place) => (place === index ? selection : list.selection));
                // With race [a] and quali [b], a new race selection of [a, c] stores [a, c, b].
                field.onChange(all.map(({ value }) => value));
              }}
            />
          </div>
        ))}
      </div>
    </Section>
  );
}
