import { Button, IconButton } from '../Button.tsx';
import { type LucideIcon, X } from '../icons.ts';

export interface SelectionAction<Row> {
  label: string;
  icon: LucideIcon;
  /** Gets the chosen rows that pass the filter. */
  onClick: (rows: readonly Row[]) => void;
}

interface SelectionBarProps<Row> {
  rows: readonly Row[];
  actions: readonly SelectionAction<Row>[];
  onClear: () => void;
}

/** What can be done with the chosen rows; nothing while there are none. */
export const SelectionBar = <Row,>({ rows, actions, onClear }: SelectionBarProps<Row>) =>
  rows.length > 0 && (
    <div className="absolute bottom-6 left-1/2 z-10 flex w-max max-w-full -translate-x-1/2 flex-wrap items-center gap-2 rounded-sm border border-line bg-raised px-3 py-2 shadow-float">
      <span className="mr-2 whitespace-nowrap text-strong" role="status">
        {rows.length} selected
      </span>
      {actions.map(({ label, icon, onClick }) => (
        <Button key={label} icon={icon} onClick={() => onClick(rows)}>
          {label}
        </Button>
      ))}
      <IconButton icon={X} label="Clear the selection" onClick={onClear} />
    </div>
  );
