import { Button } from '../../ui/Button.tsx';
import type { LucideIcon } from '../../ui/icons.ts';

interface NavButton {
  label: string;
  icon?: LucideIcon;
  onClick: () => void;
  disabled?: boolean;
  /** Why it is disabled. */
  tooltip?: string;
  testId?: string;
}

/** The ways on from the page of a part or an assembly, and its title. */
export const EntityNavBar = ({ buttons, title }: { buttons: NavButton[]; title?: string }) => (
  <nav className="flex flex-wrap items-center gap-2" aria-label="Record">
    {buttons.map(({ label, icon, onClick, disabled, tooltip, testId }) => (
      <Button
        key={label}
        icon={icon}
        onClick={onClick}
        disabled={disabled}
        toolTip={disabled ? tooltip : undefined}
        testId={testId}
      >
        {label}
      </Button>
    ))}
    {title && <h1 className="min-w-0 flex-[1_1_auto] truncate pl-2 text-xl font-semibold text-strong">{title}</h1>}
  </nav>
);
