import type { Exporter } from '../../editor/config-record.ts';

export const exporterKinds: Exporter['kind'][] = [
  'ATLAS10_EXPORTER',
  'JSONFILE_EXPORTER',
  'VELMORA_EXPORTER',
  'PARQUETFILE_EXPORTER',
  'WINTAX_EXPORTER',
];

/** What a dialog works on until it is saved. */
export interface Draft {
  kind: Exporter['kind'] | '';
  settings: Record<string, unknown>;
}

export const isWintax = ({ kind }: Draft) => kind === 'WINTAX_EXPORTER';

const settingsOf = (exporters: readonly Exporter[], wanted: Draft['kind']) =>
  exporters.find(({ kind }) => kind === wanted)?.settings ?? {};

export const draftOf = (exporters: readonly Exporter[], kind: Draft['kind']): Draft => ({
  kind,
  settings: settingsOf(exporters, kind),
});

/** Pairs that were typed already go along to another kind that has pairs. */
export function ofOtherKind(draft: Draft, kind: Draft['kind'], exporters: readonly Exporter[]): Draft {
  const next = { kind, settings: draft.settings };
  if (isWintax(next)) return draftOf(exporters, kind);
  return isWintax(draft) ? { kind, settings: {} } : next;
}

export const isComplete = (draft: Draft) =>
  !isWintax(draft) || ['OUTPUT_PATH', 'TELDATAZTX_PATH'].every((name) => !!draft.settings[name]);

/** In place of the one of its kind, or as a new one. Without a kind, nothing was meant. */
export function withExporter(exporters: readonly Exporter[], { kind, settings }: Draft): Exporter[] {
  if (!kind) return [...exporters];
  const place = exporters.findIndex((exporter) => exporter.kind === kind);
  return place < 0 ? [...exporters, { kind, settings }] : exporters.with(place, { kind, settings });
}
