import { pick } from 'es-toolkit';
import { type Edit, isSameField, isTogether, type QueuedEdit } from './edit.ts';
import type { Value } from './record-path.ts';
import type { Replaced } from './replaced-values.ts';

const REPLACED = 'Somebody else had saved this. Your value came later, and has replaced it.';
const BACK = 'You had saved this. An earlier value of yours came late, and has replaced it.';

const unsent = { kept: [], around: [], known: [], former: [], waiting: [] };

/**
 * What its window doesn't send: texts that somebody is still writing, and values that have given way to an older one. They
 * wait for their person.
 */
export class KeptValues {
  #drafts: readonly QueuedEdit[] = [];
  #replaced: readonly QueuedEdit[] = [];

  get all(): readonly QueuedEdit[] {
    return [...this.#replaced, ...this.#drafts];
  }

  /** What has given way to an older value, until its person has decided. */
  get replaced(): readonly QueuedEdit[] {
    return this.#replaced;
  }

  /** A text as it is written by now. `over` is what it shall replace. */
  keepDraft(text: Edit, over: readonly Value[], placeNow: () => string | undefined) {
    const before = this.#drafts.find((one) => isSameField(one, text));
    const place = before ? before.place : placeNow();
    const known = before?.known ?? over;
    const draft = { ...text, ...unsent, isDraft: true, typedAt: Date.now(), known, place };
    this.#drafts = [...this.#drafts.filter((one) => one !== before), draft];
  }

  /** False if there is none. */
  forgetDrafts(isMeant: (draft: Edit) => boolean): boolean {
    const left = this.#drafts.filter((one) => !isMeant(one));
    const isLess = left.length < this.#drafts.length;
    this.#drafts = left;
    return isLess;
  }

  /** Another window has left it. */
  takeOver(replaced: QueuedEdit) {
    const known = this.#replaced.find((one) => isSameField(one, replaced));
    if (known && known.typedAt >= replaced.typedAt) return;
    this.#replaced = [...this.#replaced.filter((one) => one !== known), replaced];
  }

  /** Lists what was replaced, without what `isBack` in its place. False if that changes nothing. */
  list(replaced: readonly Replaced[], isBack: (one: Edit) => boolean): boolean {
    const listed = replaced.map(
      ({ by, value, isOwn }): QueuedEdit => ({
        ...pick(by, ['server', 'person', 'kind', 'id', 'path', 'view', 'label', 'format', 'place']),
        ...{ value, refusal: isOwn ? BACK : REPLACED, isReplaced: true, typedAt: Date.now() },
        // What gave way to a choice was chosen as one, too.
        ...(by.choice && { choice: `${by.choice} replaced` }),
        ...unsent,
      }),
    );
    const before = this.#replaced.filter((one) => !isBack(one) && !listed.some((other) => isSameField(one, other)));
    if (!listed.length && before.length === this.#replaced.length) return false;
    this.#replaced = [...before, ...listed];
    return true;
  }

  /** Its person has decided. */
  forget(replaced: Edit) {
    this.#replaced = this.#replaced.filter((one) => !isTogether(one, replaced));
  }
}
