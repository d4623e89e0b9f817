/*
 * Lets a person set the border thickness of a table in a popup beside its button. What is typed
 * stays a draft here until the field is left, Enter is pressed or the popup closes; then it is
 * brought into range and, if it differs, passed on as a new table text.
 */
import { useRef, useState } from 'react';
import { IconButton } from '../../../ui/Button.tsx';
import { StyledPopup } from '../../../ui/form/StyledPopup.tsx';
import { Settings } from '../../../ui/icons.ts';
import { StyledInputSmall } from '../../../ui/StyledInputSmall.tsx';
import { DEFAULT_BORDER, defaultTableNote, parseTableNote, serializeTableNote } from './table-note.ts';

interface TableNoteSettingsProps {
  text: string;
  /** Shows and stores another text. */
  onChange: (text: string) => void;
}

/**
 * With a current width of 1, "12" gives 10, "-3" gives 0, "2.7" gives 2 and an empty field gives
 * 1.
 */
const within = (typed: string, current: number) => {
  const width = Number.parseInt(typed, 10);
  return Number.isNaN(width) ? current : Math.min(10, Math.max(0, width));
};

/** How thick the lines of a table note are. */
export function TableNoteSettings({ text, onChange }: TableNoteSettingsProps) {
  const [typed, setTyped] = useState<string>();
  const button = useRef<HTMLDivElement>(null);
  const table = parseTableNote(text) ?? defaultTableNote;
  const { borderWidth = DEFAULT_BORDER } = table;
  // The draft also says whether the popup is open. An emptied field is '' and not undefined, so it
  // stays open.
  const isOpen = typed !== undefined;

  const take = () => {
    const width = within(typed ?? '', borderWidth);
    // Opening and closing without a change must not write the note.
    if (width !== borderWidth) onChange(serializeTableNote({ ...table, borderWidth: width }));
    return width;
  };
  const close = () => {
    take();
    setTyped(undefined);
  };
  return (
    <>
      <div ref={button}>
        <IconButton
          icon={Settings}
          label="Settings"
          aria-expanded={isOpen}
          onClick={() => (isOpen ? close() : setTyped(`${borderWidth}`))}
        />
      </div>
      <StyledPopup open={isOpen} floatingPositionRef={button} title="Table settings" onClose={close}>
        <StyledInputSmall
          label="Border thickness (0-10)"
          type="number"
          min={0}
          step={1}
          value={typed ?? ''}
          onChange={({ currentTarget }) => setTyped(currentTarget.value)}
          onBlur={() => isOpen && setTyped(`${take()}`)}
          onKeyDown={({ key }) => key === 'Enter' && close()}
        />
      </StyledPopup>
    </>
  );
}
