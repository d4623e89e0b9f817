import { IconButton } from '../../ui/Button.tsx';
import { LabelledToggle } from '../../ui/form/LabelledToggle.tsx';
import { Settings } from '../../ui/icons.ts';
import { useTyreSheetContext } from './TyreSheetContext.tsx';
import { useUpdateViewConfig } from './useUpdateViewConfig.ts';

interface ColourControlProps {
  /** "Mileage" */
  text: string;
  /** "Colour mileage" */
  label: string;
  name: 'highlightTyreMileages' | 'highlightTyreCompounds';
  /** Only where the server keeps the colours. */
  onOpenColors?: () => void;
}

/** A switch for the colours of one thing, and the way to choose them. */
export function ColourControl({ text, label, name, onOpenColors }: ColourControlProps) {
  const { viewConfig } = useTyreSheetContext();
  const update = useUpdateViewConfig();
  return (
    <div className="flex items-center gap-1.5">
      <LabelledToggle
        label={label}
        text={text}
        enabled={viewConfig[name]}
        setEnabled={() => void update({ [name]: !viewConfig[name] })}
      />
      {onOpenColors && <IconButton icon={Settings} label={`${text} Colours`} onClick={onOpenColors} />}
    </div>
  );
}
