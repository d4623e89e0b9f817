/**
 * A file on its way into a note. Its mark in the editor has the address that the browser gives it, so a picture shows at
 * once. Nobody else could open that.
 */
interface Coming {
  address: string;
  mark: string;
  place?: Place;
  /** Somebody has deleted the mark. */
  isUnwanted?: boolean;
}

/** The note around a mark, by which its place is found again. */
interface Place {
  before: string;
  after: string;
}

type Change = (text: string) => string;

/** An editor that shows the note. */
interface Shown {
  /** Puts the file in the place of its mark, or takes the mark out. False while the text isn't built. */
  replace: (mark: string, address: string | undefined) => boolean;
  /** Shows a text that was changed elsewhere than in the editor. */
  change: (change: Change) => void;
}

const markOf = (address: string) => new RegExp(`!?\\[(?:\\\\[^]|[^\\]\\\\])*\\]\\(${address}\\)`);
const anyMark = markOf('blob:[^)\\s]+');

const paragraphs = (...texts: string[]) => texts.filter(Boolean).join('\n\n');

/** A text with a further paragraph where the mark was. In one that has changed on both sides it comes last. */
function withEntry(text: string, { place }: Coming, entry: string): string {
  const { before, after } = place ?? { before: text, after: '' };
  const at = text.startsWith(before) ? before.length : text.endsWith(after) ? text.length - after.length : text.length;
  return paragraphs(text.slice(0, at).trimEnd(), entry, text.slice(at).trimStart());
}

/** What stands before a mark and behind it. */
function around(text: string, mark: RegExp): [before: string, after: string] | undefined {
  const found = mark.exec(text);
  return found ? [text.slice(0, found.index), text.slice(found.index + found[0].length)] : undefined;
}

/** The text as it is saved. */
export function withoutMarks(text: string): string {
  const [before, after] = around(text, anyMark) ?? [];
  if (before === undefined || after === undefined) return text;
  const isParagraph = /(^|\n)$/.test(before) && /^(\n|$)/.test(after);
  return withoutMarks(isParagraph ? paragraphs(before.trimEnd(), after.trimStart()) : before + after);
}

/**
 * The files on their way into one note. They find it, though its editor is built anew meanwhile, shows another text or is
 * gone.
 */
export class ComingFiles {
  #coming: Coming[] = [];
  #shown: Shown | undefined;
  /** Changes the note while no editor shows it. */
  changeUnseen?: (change: Change) => void;

  showIn(editor: Shown) {
    this.#shown = editor;
    return () => {
      if (this.#shown === editor) this.#shown = undefined;
    };
  }

  /** `entryOf` writes an address into the text. What it gives is told of the stored file, or that there is none. */
  add(file: File, entryOf: (address: string) => string) {
    const address = URL.createObjectURL(file);
    const one: Coming = { address, mark: entryOf(address) };
    this.#coming.push(one);
    const finish = (stored?: string) => {
      this.#coming = this.#coming.filter((other) => other !== one);
      URL.revokeObjectURL(address);
      if (one.place && this.#shown?.replace(address, stored)) return;
      const change = this.#shown?.change ?? this.changeUnseen;
      if (stored && !one.isUnwanted) change?.((text) => withEntry(text, one, entryOf(stored)));
    };
    return { mark: one.mark, finish };
  }

  /** The text as an editor begins with it. What is just being put in comes by itself. */
  withMarks(text: string): string {
    const marked = this.#coming.filter(({ place, isUnwanted }) => place && !isUnwanted);
    return marked.reduce((all, one) => withEntry(all, one, one.mark), text);
  }

  /** Notes where the marks stand in what an editor tells. */
  follow(text: string) {
    for (const one of this.#coming) {
      const sides = around(text, markOf(one.address));
      one.isUnwanted = !sides && !!one.place;
      if (!sides) continue;
      const [before, after] = sides.map(withoutMarks);
      one.place = { before: before.trimEnd(), after: after.trimStart() };
    }
  }
}
