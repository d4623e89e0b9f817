import { LoaderCircle } from '../icons.ts';

/** Stands in a note while the server still works on a picture. */
export const imagePlaceholder = () => (
  <span className="inline-flex flex-col items-center gap-1 text-xs text-muted">
    <span className="grid size-24 place-items-center rounded-sm border border-dashed border-line">
      <LoaderCircle size={20} className="animate-spin" aria-hidden />
    </span>
    Processing ...
  </span>
);
