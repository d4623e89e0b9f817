/*
 * Builds the menu above the run sheets from the caller's entries, followed by its own. View and
 * layout are saved with the person on the server and come back by refreshing GetPersonInfo,
 * whereas the remaining time is a setting in config_default and the hidden contestants belong to
 * useShowAllContestants. An export first has a template file chosen and then hands it over
 * together with the current selection.
 */
import { useGetPersonInfoQuery } from '../../api/generated/operations/GetPersonInfo.ts';
import { useGetRunSheetStyleListQuery } from '../../api/generated/operations/GetRunSheetStyleList.ts';
import { useUpdateMeMutation } from '../../api/generated/operations/UpdateMe.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { getRole, getUserID } from '../../frame/base/loginChecks.ts';
import { config_default } from '../../frame/base/settings.ts';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { RunSheetBurgerMenuSessionItems } from '../../runs/selection/RunSheetBurgerMenuSessionItems.tsx';
import { useShowAllContestants } from '../../runs/selection/useSelectionLists.ts';
import { IconButton } from '../../ui/Button.tsx';
import { Menu as Bars } from '../../ui/icons.ts';
import { Menu, type MenuEntry } from '../../ui/Menu.tsx';
import { useTemplateFile } from '../../ui/upload/useTemplateFile.tsx';

const timeRemaining = 'session.showSessionTimeRemaining';

/** What one needs now and then above the run sheets: the caller's `actions`, how runs are shown, other sessions. */
export function RunSheetsBurgerMenu({ actions }: { actions: MenuEntry[] }) {
  const id = getUserID() ?? '';
  const { selection, updateSelection } = useSelection();
  // Without a user ID the query stays off.
  const { data } = useGetPersonInfoQuery({ id }, { enabled: !!id });
  // Until the list has arrived this is empty, and null items are dropped, so the layout entry can
  // map over it without checks.
  const styles = (useGetRunSheetStyleListQuery({}).data?.runSheetStyles?.items ?? []).filter(notNullish);
  const [showsHidden, setShowsHidden] = useShowAllContestants();
  // The refresh key has to carry the same variables as the query above, or the titles and the
  // active layout would go on showing the old person.
  const { start: updateMe } = useWrite({
    useMutation: useUpdateMeMutation,
    failed: 'Unable to save!',
    refresh: [['GetPersonInfo', { id }]],
  });

  const template = useTemplateFile('session', async (template) => {
    // Loaded on demand, so the export code is fetched only once somebody exports.
    const { exportSessionToTemplate } = await import('../export/exportSessionToTemplate.ts');
    await exportSessionToTemplate(selection, template);
  });

  const person = data?.person;
  // A person without a stored view counts as using the list, so the first click stores true.
  const showsTabs = person?.viewConfig?.showRunSheetsAsTabs === true;
  // Entries that don't apply are false here and are filtered out before the menu gets them: the
  // view switch needs a loaded person, and MECHANIC and DRIVER get no choice of layout.
  const entries: (MenuEntry | false | undefined)[] = [
    ...actions,
    !!person && {
      title: showsTabs ? 'Show Run Sheets as List' : 'Show Run Sheets as Tabs',
      onClick: () => updateMe({ record: { viewConfig: { showRunSheetsAsTabs: !showsTabs } } }),
      first: true,
    },
    {
      title: 'Show Session Time Remaining',
      // A value that was never set counts as off: undefined !== true gives true, so the first
      // click turns it on.
      onClick: () => config_default.set(timeRemaining, config_default.get(timeRemaining) !== true),
      active: config_default.get(timeRemaining) === true,
    },
    {
      title: showsHidden ? 'Hide hidden contestants' : 'Show all contestants',
      onClick: () => setShowsHidden(!showsHidden),
    },
    { title: 'Export Session', onClick: template.choose },
    !['MECHANIC', 'DRIVER'].includes(getRole() ?? '') && {
      title: 'Select run sheet layout',
      entries: styles.map(({ _id, name }) => ({
        title: name ?? '',
        active: _id === person?.defaultRunSheetStyleID,
        onClick: () => updateMe({ record: { defaultRunSheetStyleID: _id } }),
      })),
    },
  ];
  return (
    <>
      <Menu
        trigger={<IconButton icon={Bars} label="Run sheet menu" className="-ml-2" />}
        entries={entries.filter((entry) => !!entry)}
      >
        <RunSheetBurgerMenuSessionItems updateSelection={updateSelection} />
      </Menu>
      {template.input}
    </>
  );
}
