/*
 * Shows a record's older socket names as a read-only tree with a warning beside the title, or
 * nothing when too few names remain after null entries are dropped.
 */
import { useMemo } from 'react';
import { notNullish } from '../../domain/guards.ts';
import { FieldLabel } from '../../ui/fieldLook.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { TriangleAlert } from '../../ui/icons.ts';

const warning = "Depreacted field. Field is read-only. Use 'Allowable Positions' instead";

/** The older form of the positions, where a record has several of them. */
export function DeprecatedSockets({ sockets }: { sockets: readonly (string | null)[] | null | undefined }) {
  const items = useMemo(
    () => (sockets ?? []).filter(notNullish).map((name) => ({ label: name, value: name })),
    [sockets],
  );
  // Counted after the nulls are gone: ['A', null] leaves one item and shows nothing, while ['A',
  // 'B'] shows both. The return stands after the hook, which has to run on each render.
  if (items.length < 2) return null;
  return (
    <div className="min-w-0">
      <FieldLabel className="flex items-center gap-1">
        Allowable Sockets:
        <Icon icon={TriangleAlert} content={warning} size={12} className="text-error" />
      </FieldLabel>
      <TreeView data={items} value={items} isReadOnly label="Allowable Sockets" />
    </div>
  );
}
