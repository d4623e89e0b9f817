import { partition } from 'es-toolkit';
import { saveValues } from '../../api/edits/edits.ts';
import { besideField } from '../../ui/besideField.ts';
import { ArrowRight } from '../../ui/icons.ts';
import { useLatestSetup } from '../runtime/SetupContext.tsx';
import { useSetupContext } from '../runtime/SetupContextProvider.tsx';
import type { Car } from './car.ts';
import { type Copying, copiedBetween, copiedValuesOf } from './copiedBetween.ts';

/** Gives the other corner the values of this one. What follows from them follows there, too. */
export function CopyValuesLink({ car, ...copying }: Copying & { car: Car }) {
  const mayEdit = useSetupContext((view) => view.userCanEdit);
  const latest = useLatestSetup();
  if (!mayEdit || !copiedValuesOf(car, copying).length) return null;
  const copy = () => {
    const { carSetup, query } = latest();
    if (!carSetup) return;
    const copied = copiedBetween(car, copying, carSetup);
    const [ofDamper, others] = partition(copied, ([path]) => path.includes('damper'));
    // What the server refuses waits in the list of changes that aren't saved.
    const save = (values: typeof copied, together: boolean) =>
      saveValues('UpdateCarSetupMutation', carSetup._id, values, { view: query, together }).catch(() => {});
    // A model and its clicks say nothing with another maker. Of the rest a colleague's value may stay.
    void save(ofDamper, true);
    void save(others, false);
  };
  return (
    <button
      type="button"
      {...besideField}
      onClick={copy}
      className="inline-flex items-center gap-0.5 text-xs font-normal text-accent hover:underline print:hidden"
    >
      Copy
      <ArrowRight size={12} aria-hidden />
    </button>
  );
}
