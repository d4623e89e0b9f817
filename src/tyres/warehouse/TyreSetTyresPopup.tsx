/*
 * Shows the name of a set as a button that opens a table of its tyres. Their names are already in
 * the row of the warehouse, but the mileages come from a query of their own. So the names are
 * there as soon as the popup opens, and the mileages fill in when the answer arrives.
 */
import { useRef, useState } from 'react';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { useGetTyreSetInfosByIdsQuery } from '../../api/generated/operations/GetTyreSetInfosByIds.ts';
import { corners } from '../../domain/corners.ts';
import { notTwice } from '../../ui/doubleClick.ts';
import { StyledPopup } from '../../ui/form/StyledPopup.tsx';
import { ChevronDown, ChevronRight } from '../../ui/icons.ts';
import { formatMeterToKilometerInTable } from '../fields/tyre-mileage.ts';
import type { WarehouseRow } from './warehouse-rows.ts';

interface TyreSetTyresPopupProps {
  row: WarehouseRow;
  mileageUnit: EnumLengthUnit;
}

/** The name of a set, with its tyres and their mileages behind it. */
export function TyreSetTyresPopup({ row, mileageUnit }: TyreSetTyresPopupProps) {
  const [open, setOpen] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  // Asks only once the popup is open; otherwise each row of the table would send a query of its
  // own.
  const { data } = useGetTyreSetInfosByIdsQuery({ ids: [row._id] }, { enabled: open });
  // Corners without a tyre fall out: a set with tyres at two corners gives two entries, in the
  // order of `corners`.
  const tyres = corners.flatMap((corner) => row[`tyre${corner}`] ?? []);
  const name = row.name ?? '-';
  // There is nothing to open for a set without tyres, so its name stays plain text.
  if (!tyres.length) return name;

  const [set] = data?.tyreSets?.items ?? [];
  // Looks the tyre up by its id in the answer. The cell is empty until there is one, and also if
  // the tyre is no longer in the set by then.
  const mileageOf = (id: string) => {
    const tyre = set && corners.map((corner) => set[`tyre${corner}`]).find((one) => one?._id === id);
    return tyre ? formatMeterToKilometerInTable(mileageUnit)({ value: tyre.mileage }) : '';
  };
  const Chevron = open ? ChevronDown : ChevronRight;
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-expanded={open}
        onClick={notTwice(() => setOpen(!open))}
        className="inline-flex max-w-full items-center gap-1 hover:text-strong"
      >
        <span className="truncate">{name}</span>
        <Chevron size={14} className="shrink-0 text-muted" aria-hidden />
      </button>
      <StyledPopup
        open={open}
        floatingPositionRef={button}
        title={row.name || 'Tyre set'}
        onClose={() => setOpen(false)}
      >
        <table>
          <tbody>
            {tyres.map((tyre) => (
              <tr key={tyre._id}>
                <td className="py-0.5 pr-6">{tyre.name}</td>
                <td className="min-w-16 text-right tabular-nums">{mileageOf(tyre._id)}</td>
              </tr>
            ))}
          </tbody>
        </table>
      </StyledPopup>
    </>
  );
}
