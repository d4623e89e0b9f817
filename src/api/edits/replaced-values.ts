import {
  isKnown,
  isSameField,
  isSameOwner,
  isSameRecord,
  type Owner,
  type Placed,
  type QueuedEdit,
  type RecordName,
} from './edit.ts';
import {
  type Fields,
  isItem,
  isOfMissing,
  isSame,
  isSamePath,
  NEW,
  ORDER,
  type Path,
  type Value,
  valueAt,
  wholeOf,
} from './record-path.ts';
import type { TypedElsewhere } from './typed-elsewhere.ts';
import { GIVEN_UP, REPLACED } from './waiting-times.ts';

interface State {
  value: Value;
  updatedAt: string;
}

interface Course {
  edit: QueuedEdit;
  /** As the server had them one after the other, whenever they came here. The first is what the person has read. */
  states: readonly State[];
  /** Each time it is sent it may replace something. */
  sent: number;
  /** What the last request with it puts there: the value, or the whole list or map with it. */
  asked?: { whole: Value };
  /** The same of requests whose answer nobody waits for any more. They may still reach the server long after. */
  givenUp: readonly Value[];
  /** What was sent with it, as it follows from it. */
  placed: Placed;
  /** Until then it may replace something. */
  until: number;
  told: readonly Value[];
}

/** What has given way to a value of this person that came late. */
export interface Replaced {
  /** Where it stood, as its person has read it. */
  by: QueuedEdit;
  value: Value;
  /** The same person had typed it later. */
  isOwn: boolean;
}

/**
 * What has stood at the places of typed values since, as far as this window has heard. A value may reach the server late, and
 * take the place of one that its person has never seen.
 */
export class ReplacedValues {
  readonly #elsewhere: TypedElsewhere;
  #courses: readonly Course[] = [];

  constructor(elsewhere: TypedElsewhere) {
    this.#elsewhere = elsewhere;
  }

  begin(edit: QueuedEdit, record: Fields | undefined) {
    const { path } = edit;
    if (isItem(path) || path.includes(ORDER) || path.includes(NEW)) return;
    const states = record ? [stateAt(record, path)] : [];
    const others = this.#courses.filter((one) => one.sent || !isSameField(one.edit, edit));
    this.#courses = [...others, { edit, states, placed: [], sent: 0, givenUp: [], until: 0, told: [] }];
  }

  send(edit: QueuedEdit, placed: Placed, record: Fields) {
    if (!this.#courseOf(edit)) this.begin(edit, record);
    const course = this.#courseOf(edit);
    if (!course) return;
    if (!course.states.length) course.states = [stateAt(record, edit.path)];
    course.placed = [...course.placed, ...placed];
    course.sent++;
    course.asked = { whole: edit.heldIn ?? edit.value };
    // What was typed before may come over this one.
    const others = this.#courses.filter((one) => isInSameWhole(one.edit, edit)).map(({ until }) => until);
    course.until = Math.max(performance.now() + REPLACED, ...others);
  }

  /** The answer to its request never came. False if it has none under way. */
  giveUp(edit: QueuedEdit): boolean {
    const course = this.#courseOf(edit);
    if (!course?.asked) return false;
    course.givenUp = [...course.givenUp, course.asked.whole];
    course.asked = undefined;
    course.until = performance.now() + GIVEN_UP + REPLACED;
    return true;
  }

  /** Takes in a state of the record, and gives what the person's values have replaced in it unseen. */
  take(of: RecordName & Pick<Owner, 'server'>, record: Fields, isRead: (path: Path) => boolean): Replaced[] {
    this.#courses = this.#courses.filter(isUnderWay);
    return this.#courses.flatMap((course) => {
      const { edit, states } = course;
      const { path } = edit;
      if (
        !states.length ||
        edit.server !== of.server ||
        !isSameRecord(edit, of) ||
        !(path[0] in record) ||
        !isRead(path)
      )
        return [];
      if (isOfMissing(record, path)) return [];
      const state = stateAt(record, path);
      const place = states.findLastIndex(({ updatedAt }) => updatedAt <= state.updatedAt) + 1;
      // Older than what the person has read
      if (!place) return [];
      // Of many that are equal the first and the last will do.
      const isMore = [1, 2].every((i) => place >= i && isSame(states[place - i].value, state.value));
      course.states = states.toSpliced(place - Number(isMore), Number(isMore), state);
      const found = this.#replacedIn(course);
      course.told = [...course.told, ...found];
      const isBack = state === course.states.at(-1) && this.#isBack(course, record);
      return [
        ...found.map((value) => ({ by: edit, value, isOwn: false })),
        ...(isBack ? [{ by: edit, value: edit.value, isOwn: true }] : []),
      ];
    });
  }

  /** Their places mean something else by now. */
  forget(isOther: (edit: QueuedEdit) => boolean) {
    this.#courses = this.#courses.filter(({ edit }) => !isOther(edit));
  }

  #courseOf = (edit: QueuedEdit) => this.#courses.find((one) => one.edit === edit);

  #replacedIn({ edit, states, sent, told }: Course): Value[] {
    const elsewhere = this.#elsewhere;
    const isIt = ({ value }: State) => isSame(value, edit.value);
    // Another window may have sent it, too, or in place of this one.
    const times = sent + Number(elsewhere.has(edit, edit.value));
    const before = states.filter((state, i) => !isIt(state) && states[i + 1] && isIt(states[i + 1])).slice(0, times);
    const own = this.#courses
      .filter((one) => isSameRecord(one.edit, edit) && isSameOwner(one.edit, edit))
      .flatMap(({ placed }) => placed.flatMap(([path, value]) => (isSamePath(path, edit.path) ? [value] : [])));
    const isOwn = (value: Value) =>
      own.some((one) => isSame(one, value)) || elsewhere.has(edit, value) || elsewhere.hasPassedOn(edit, value);
    // The person has typed it once more, and meant it.
    const latest = this.#latestAt(edit);
    if (latest !== edit && isSame(latest?.value, edit.value)) return [];
    return before
      .map(({ value }) => value)
      .filter((value) => !isKnown(edit, value) && !isOwn(value) && !told.some((one) => isSame(one, value)));
  }

  #latestAt = (edit: QueuedEdit) => this.#courses.findLast((one) => isSameField(one.edit, edit))?.edit;

  /** The value was there, and now that is back which the same person had sent before it, and given up. */
  #isBack(course: Course, record: Fields): boolean {
    const { edit, states } = course;
    const [before, now] = states.slice(-2);
    if (!edit.isSaved || !now || !isSame(before.value, edit.value) || isSame(now.value, edit.value)) return false;
    if (this.#latestAt(edit) !== edit) return false;
    const whole = valueAt(record, wholeOf(edit.path));
    return this.#courses
      .slice(0, this.#courses.indexOf(course))
      .some((one) => isInSameWhole(one.edit, edit) && one.givenUp.some((sent) => isSame(sent, whole)));
  }
}

/** Does a request with the one take along the other? */
const isInSameWhole = (a: QueuedEdit, b: QueuedEdit) =>
  isSameRecord(a, b) && isSameOwner(a, b) && isSamePath(wholeOf(a.path), wholeOf(b.path));

const isUnderWay = ({ edit, sent, until }: Course) =>
  sent ? performance.now() < until : !(edit.refusal || edit.isSaved);

const stateAt = (record: Fields, path: Path): State => ({
  value: valueAt(record, path) ?? null,
  updatedAt: record.updatedAt ?? '',
});
