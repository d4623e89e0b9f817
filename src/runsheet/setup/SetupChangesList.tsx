import { setupsheetsPaths } from '../../frame/base/paths.ts';
import { PageLink } from '../../frame/PageLink.tsx';
import { ChangeList } from '../../setup/changes/ChangeList.tsx';
import { FirstChanges } from '../../setup/changes/FirstChanges.tsx';
import { isHidden, wantedChanges } from '../../setup/changes/listSetupChanges.ts';
import { useSetupFlexContext } from '../../setup/runtime/SetupContext.tsx';

interface SetupChangesListProps {
  /** All changes, and not only the first. */
  isOpen?: boolean;
  /** Leads to the others, in the setup's own page. */
  showMoreLink?: boolean;
}

/** What is different on the car from the run before. */
export const SetupChangesList = ({ isOpen = false, showMoreLink = true }: SetupChangesListProps) =>
  isOpen ? (
    <div className="px-2 pb-2">
      <ChangeList />
    </div>
  ) : (
    <FoldedChanges showMoreLink={showMoreLink} />
  );

function FoldedChanges({ showMoreLink }: { showMoreLink: boolean }) {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  const chassisSpec = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec);
  const changes = useSetupFlexContext((view) => view.changes);
  // What the specification leaves out must not flash up before it is there.
  const wanted = chassisSpec === undefined ? [] : wantedChanges(changes, chassisSpec);
  if (!id || !wanted.length) return null;
  return (
    <div className="flex min-h-6 flex-wrap items-center gap-x-3 px-2 text-xs">
      <b className="font-semibold text-strong">Changes:</b>
      <FirstChanges changes={wanted.filter((change) => !isHidden(change))}>
        {(more) =>
          showMoreLink && (
            <PageLink to={setupsheetsPaths.getIdPath({ id })} isMarked>
              +{more} more
            </PageLink>
          )
        }
      </FirstChanges>
    </div>
  );
}
