interface Named {
  _id: string;
  name: string | null;
}

const REQUIRED = 'Template name is required';
const TAKEN = 'A template with this name already exists';

/** Why a template can't be called so; nothing where it can. `ownID` is the one that gets the name. */
export function validateTemplateName(name: string, templates: readonly Named[], ownID?: string): string | undefined {
  const wanted = name.trim().toLowerCase();
  if (!wanted) return REQUIRED;
  return templates.some((one) => one._id !== ownID && one.name?.toLowerCase() === wanted) ? TAKEN : undefined;
}

const lowered = (names: readonly (string | null)[]) => names.map((name) => name?.toLowerCase());

export function validateNewTemplateName(name: string, names: readonly (string | null)[]): string | undefined {
  if (!name.trim()) return REQUIRED;
  return lowered(names).includes(name.trim().toLowerCase()) ? TAKEN : undefined;
}

/** "Race weekend", or "Race weekend (1)" where that is taken. */
export function uniqueTemplateName(name: string, names: readonly (string | null)[]): string {
  const taken = lowered(names);
  let free = name;
  for (let count = 1; taken.includes(free.toLowerCase()); count++) free = `${name} (${count})`;
  return free;
}

const templateFileSlug = (name: string) => (name ? name.replace(/[^a-z0-9]/gi, '-').toLowerCase() : 'untitled');

export const templateFileName = (name: string, now = new Date()) =>
  `report-template-${templateFileSlug(name.trim())}-${now.toISOString().slice(0, 10)}.json`;
