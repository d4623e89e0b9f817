import { Button } from '../../ui/Button.tsx';
import { DropDownIcon } from '../../ui/DropDownIcon.tsx';

interface ButtonDiscloseProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  sectionTitle: string;
  showIcon?: boolean;
  showConditionalText?: boolean;
  toolTip?: string;
}

/** Shows and hides a section. It stays as wide as "Show" and the title, so that nothing beside it moves. */
export const ButtonDisclose = ({
  open,
  setOpen,
  sectionTitle,
  showIcon = true,
  showConditionalText = true,
  toolTip,
}: ButtonDiscloseProps) => (
  <Button condensed aria-expanded={open} toolTip={toolTip} onClick={() => setOpen(!open)}>
    {showIcon && <DropDownIcon opened={open} />}
    {showConditionalText && (
      <span className="grid text-right">
        {/* Both in one place: the wider one gives the width. */}
        <span className={open ? 'invisible col-start-1 row-start-1' : 'col-start-1 row-start-1'}>Show</span>
        <span className={open ? 'col-start-1 row-start-1' : 'invisible col-start-1 row-start-1'}>Hide</span>
      </span>
    )}
    {sectionTitle}
  </Button>
);
