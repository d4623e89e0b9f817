/*
 * Offers two ways to add an issue about the current run: a quick dialog, or the full page with the
 * run's place handed over as navigation state. Both ask for the latest run sheet through a
 * function when they need it, so the menu itself holds no copy.
 */
import { issueManagerPaths } from '../../frame/base/paths.ts';
import { mayOpen } from '../../frame/mayOpen.ts';
import { usePageOpener } from '../../frame/usePageOpener.ts';
import { useLatestRunSheet } from '../../runs/data/RunSheetContext.tsx';
import { Button } from '../../ui/Button.tsx';
import { useOuterDialog } from '../../ui/dialog/OuterDialogs.tsx';
import { Plus } from '../../ui/icons.ts';
import { lazily } from '../../ui/lazily.tsx';
import { Menu } from '../../ui/Menu.tsx';
import { placeOfRun } from './placeOfRun.ts';

// It brings the grid that parts are chosen in.
const AddIssueModal = lazily(() => import('./AddIssueModal.tsx'), 'AddIssueModal', null);

/**
 * Also passed to mayOpen, which decides whether the menu has the full page entry at all.
 */
const newIssuePath = issueManagerPaths.getIdPath({ id: 'create' });

export function AddIssueMenu() {
  const openPage = usePageOpener();
  const latest = useLatestRunSheet();
  const adding = useOuterDialog((dialog) => <AddIssueModal {...dialog} runSheet={latest().runSheet} />);

  function openFullPage() {
    const state = { fromRunSheetIssueList: true, ...placeOfRun(latest().runSheet) };
    // The opener may return nothing, in which case the click has no further effect.
    openPage(newIssuePath, state)?.();
  }
  return (
    <>
      <Menu
        trigger={<Button icon={Plus}>Add Issue</Button>}
        entries={[
          { title: 'Add Issue (Quick Add)', onClick: adding.open },
          ...(mayOpen(newIssuePath) ? [{ title: 'Add Issue (Full Page)', onClick: openFullPage }] : []),
        ]}
      />
      {adding.dialog}
    </>
  );
}
