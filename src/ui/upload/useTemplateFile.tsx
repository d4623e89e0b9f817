import { type ChangeEvent, useRef, useState } from 'react';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';

/**
 * For exports into a workbook of the person's own: `choose` asks for it, and `fill` is given its bytes. `input` is drawn
 * beside the button.
 */
export function useTemplateFile(what: string, fill: (template: Uint8Array) => Promise<unknown>) {
  const element = useRef<HTMLInputElement>(null);
  const [isExporting, setExporting] = useState(false);

  async function take({ currentTarget }: ChangeEvent<HTMLInputElement>) {
    const [file] = currentTarget.files ?? [];
    // So that the same file can be chosen again.
    currentTarget.value = '';
    if (!file) return;
    setExporting(true);
    try {
      await fill(new Uint8Array(await file.arrayBuffer()));
    } catch (error) {
      logger.error(`The ${what} export failed`, error);
      showErrorNotification(`Unable to export the ${what} into ${file.name}`);
    }
    setExporting(false);
  }
  const input = <input ref={element} type="file" hidden aria-label="Template of the export" onChange={take} />;
  return { choose: () => element.current?.click(), isExporting, input };
}
