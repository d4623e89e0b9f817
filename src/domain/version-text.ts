interface ChassisVersion {
  version: string | null;
  released: boolean | null;
}
type Optional<T> = T | null | undefined;

/** A release leaves a draft of the next version behind, which bears the same number. */
const markOf = ({ released }: ChassisVersion) => (released ? '' : ' (draft)');

/** "1.2.0", or "1.2.0 (draft)" */
export const versionText = (spec: Optional<ChassisVersion>) =>
  spec ? `${spec.version ?? ''}${markOf(spec)}`.trim() : '';

/** "GT (1.2.0)", or "GT (1.2.0) (draft)" */
export const nameWithVersion = (spec: Optional<ChassisVersion & { name: string | null }>) =>
  spec ? `${spec.name ?? ''}${spec.version ? ` (${spec.version})` : ''}${markOf(spec)}`.trim() : '';
