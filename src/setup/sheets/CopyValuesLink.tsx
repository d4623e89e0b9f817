import { saveValues } from '../../api/edits/edits.ts';
import { valueAt } from '../../api/edits/record-path.ts';
import { setupPathOf } from '../../api/edits/setup-path.ts';
import { ArrowRight } from '../../ui/icons.ts';
import { useLatestSetup } from '../runtime/SetupContext.tsx';
import { useSetupContext } from '../runtime/SetupContextProvider.tsx';

interface CopyValuesLinkProps {
  /** Both name a corner, and the values stand below them. */
  from: string;
  to: string;
  values: readonly string[];
}

/** Gives the other corner the values of this one. What follows from them follows there, too. */
export function CopyValuesLink({ from, to, values }: CopyValuesLinkProps) {
  const mayEdit = useSetupContext((view) => view.userCanEdit);
  const latest = useLatestSetup();
  if (!mayEdit) return null;
  const copy = () => {
    const { carSetup, query } = latest();
    if (!carSetup) return;
    const copied = values.map((value) => {
      const stored = valueAt(carSetup, setupPathOf(`${from}.${value}`)) ?? null;
      return [setupPathOf(`${to}.${value}`), stored] as const;
    });
    // What the server refuses waits in the list of changes that aren't saved.
    saveValues('UpdateCarSetupMutation', carSetup._id, copied, { view: query }).catch(() => {});
  };
  return (
    <button
      type="button"
      tabIndex={-1}
      onClick={copy}
      className="inline-flex items-center gap-0.5 text-xs font-normal text-accent hover:underline print:hidden"
    >
      Copy
      <ArrowRight size={12} aria-hidden />
    </button>
  );
}
