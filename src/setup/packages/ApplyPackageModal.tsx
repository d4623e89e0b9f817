/*
 * Shows the packages that suit the chassis of a setup in a dialog and applies the one that is
 * picked. The table fetches its own rows with the filter given here, and the action of a row
 * starts the write with the package and the setup. Success and failure are reported by the write,
 * not in the table.
 */
import { useApplyPackageMutation } from '../../api/generated/operations/ApplyPackage.ts';
import { GetPackagesForPackagesPageDocument } from '../../api/generated/operations/GetPackagesForPackagesPage.ts';
import type { PackagesForPackageManagerPageVars as Package } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { useVersionsOfChassis } from '../../specifications/version/useVersionsOfChassis.ts';
import { Button } from '../../ui/Button.tsx';
import { DialogShell } from '../../ui/dialog/DialogShell.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { TableWrapper2 } from '../../ui/grid/TableWrapper2.tsx';
import { Copy } from '../../ui/icons.ts';

/**
 * They depend on nothing in the component, so they are created once and stay the same elements on
 * every render.
 */
const columns = [
  <CellWrapper<Package> key="name" field="name">
    {({ name }) => name}
  </CellWrapper>,
  <CellWrapper<Package> key="teams" field="teams" title="Team(s)">
    {({ teams }) => teams?.map((team) => team?.name).join(',')}
  </CellWrapper>,
];

interface ApplyPackageModalProps {
  carSetupID: string;
  chassisSpecID?: string | null;
  open: boolean;
  setOpen: (open: boolean) => void;
}

/** Sets all the values of a package at once. Those for other chassis specifications would be refused. */
export function ApplyPackageModal({ carSetupID, chassisSpecID, open, setOpen }: ApplyPackageModalProps) {
  // The table asks for active packages whose chassis specification is among these.
  const versions = useVersionsOfChassis(chassisSpecID ?? '');
  const apply = useWrite({
    useMutation: useApplyPackageMutation,
    done: 'Package applied',
    // The reason that comes with the failure says more than the general text, which only stands in
    // when there is none.
    failed: (reason) => reason || 'Unable to apply package',
  });
  // Shared by the close button, the footer and the dialog's own request to close.
  const close = () => setOpen(false);
  return (
    <DialogShell
      open={open}
      isQuestion
      title="Apply Packages"
      onCloseRequest={close}
      closeButton={{ onClick: close, testId: 'close-modal-button' }}
      className="w-160"
      footer={
        <Button testId="cancel-btn" onClick={close}>
          Close
        </Button>
      }
    >
      <TableWrapper2<Package>
        queryDoc={GetPackagesForPackagesPageDocument}
        queryKey="GetPackagesForPackagesPageInfiniteQuery"
        filter={{ isActive: true, _operators: { chassisSpecID: { in: versions } } }}
        overlayNoRowsTemplate="There is no package for this chassis specification"
        localStorageKey="applyPackageToCarSetup"
        actions={[
          {
            toolTip: 'Apply Package',
            icon: Copy,
            testID: 'icon-copy',
            // The mutation takes a list of setups; here it is just the one. Nothing closes the
            // dialog afterwards, so another package can be applied right after.
            handlerFunction: ({ _id }) => apply.start({ packageID: _id, carSetupIDs: [carSetupID] }),
          },
        ]}
        tableHeight="50vh"
        hideMenuButton
      >
        {columns}
      </TableWrapper2>
    </DialogShell>
  );
}
