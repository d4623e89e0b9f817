/*
 * Shows the logo of the report, replaces it with a chosen image file and clears it. A file is
 * checked for size and type, read into a data URL and passed to store, which writes it to the
 * template if there is one and otherwise hands it to the caller. Clearing takes the same path with
 * null.
 */
import { useRef } from 'react';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { Trash2 } from '../../ui/icons.ts';
import { useUpdateTemplate } from './useTemplateWrites.ts';

interface ReportTemplateLogoControlProps {
  logo: string | null;
  /**
   * Decides where a logo goes: into this template, or to onLogoChange when there is no id.
   */
  templateID?: string;
  /** Of the configuration without a template. */
  onLogoChange: (logo: string | null) => void;
}

/** Bytes */
const MAX_SIZE = 100 * 1024;

/**
 * Wraps the event-based reader in a promise, so that a failed read lands in the same catch as a
 * failed write.
 */
const readAsDataURL = (file: File) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    // The type of result also allows a buffer or null, though readAsDataURL yields a string.
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });

/** The picture at the head of the report. */
export function ReportTemplateLogoControl({ logo, templateID, onLogoChange }: ReportTemplateLogoControlProps) {
  const input = useRef<HTMLInputElement>(null);
  const update = useUpdateTemplate((reason) => reason);
  const what = templateID ? 'Template logo' : 'Logo';

  // Reports success after the update has resolved. A failure is left to the callers, which both
  // catch it.
  async function store(next: string | null, done: string) {
    if (templateID) await update({ id: templateID, record: { logo: next } });
    else onLogoChange(next);
    showSuccessNotification(`${what} ${done}.`);
  }

  async function take(file: File) {
    // Exactly 102400 bytes still passes, 102401 doesn't. Checking before reading spares loading a
    // large file into memory.
    if (file.size > MAX_SIZE)
      return showErrorNotification('Logo file is too large. Please use an image smaller than 100kb.');
    // The accept list of the input is a hint that the file picker lets the user override, so the
    // type is checked again.
    if (!file.type.startsWith('image/')) return showErrorNotification('Invalid file type. Please select an image file');
    try {
      const next = await readAsDataURL(file);
      if (next.startsWith('data:image/')) await store(next, 'updated');
      else showErrorNotification('Unsupported image format. Please select a standard image file.');
    } catch (error) {
      logger.error('The logo could not be stored', error);
      showErrorNotification('Failed to update logo.');
    }
  }
  // Catches here, because the click handler doesn't wait for the promise and a rejection would go
  // unhandled.
  const clear = () => store(null, 'cleared').catch(() => showErrorNotification('Failed to clear logo.'));

  return (
    <div className="flex items-center gap-2">
      {logo && (
        <CustomTooltipWrapper content="Clear custom logo">
          <button
            type="button"
            aria-label="Clear custom logo"
            onClick={clear}
            className="group relative flex h-7 items-center rounded-sm border border-line bg-white px-1"
          >
            <img src={logo} alt="Logo preview" className="max-h-5 max-w-24" />
            <span className="absolute inset-0 hidden place-items-center bg-backdrop text-white group-hover:grid group-focus-visible:grid">
              <Trash2 size={14} aria-hidden />
            </span>
          </button>
        </CustomTooltipWrapper>
      )}
      <Button
        toolTip={templateID ? 'Set a custom logo for this template' : 'Set a custom logo'}
        onClick={() => input.current?.click()}
      >
        Logo
      </Button>
      <input
        ref={input}
        type="file"
        hidden
        aria-label="Logo"
        accept="image/png,image/webp,image/svg+xml,image/x-icon"
        onChange={({ currentTarget }) => {
          // The file must be taken out before the value is reset, since the reset empties the list
          // of files. Cancelling the picker gives no file and does nothing.
          const [file] = currentTarget.files ?? [];
          // So that the same file can be chosen again.
          currentTarget.value = '';
          if (file) void take(file);
        }}
      />
    </div>
  );
}
