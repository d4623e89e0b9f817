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
} from './record-path.ts';
import type { TypedElsewhere } from './typed-elsewhere.ts';

/** Milliseconds after it was sent in which a value may still reach the server, and what it has replaced this window. */
const LATE = 50_000;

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
  /** What was sent with it, as it follows from it. */
  placed: Placed;
  sentAt: number;
  told: readonly Value[];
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
    this.#courses = [...others, { edit, states, placed: [], sent: 0, sentAt: 0, told: [] }];
  }

  send(edit: QueuedEdit, placed: Placed, record: Fields) {
    if (!this.#courseOf(edit)) this.begin(edit, record);
    const course = this.#courseOf(edit);
    if (!course) return;
    if (!course.states.length) course.states = [stateAt(record, edit.path)];
    course.placed = [...course.placed, ...placed];
    course.sent++;
    course.sentAt = performance.now();
  }

  /** Takes in a state of the record, and gives what the person's values have replaced in it unseen. */
  take(
    of: RecordName & Pick<Owner, 'server'>,
    record: Fields,
    isRead: (path: Path) => boolean,
  ): [by: QueuedEdit, value: Value][] {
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
      return found.map((value): [QueuedEdit, Value] => [edit, value]);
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
    // Another window may have sent it, too.
    const times = sent && sent + Number(elsewhere.has(edit, edit.value));
    const before = states.filter((state, i) => !isIt(state) && states[i + 1] && isIt(states[i + 1])).slice(0, times);
    const own = this.#courses
      .filter((one) => isSameRecord(one.edit, edit) && isSameOwner(one.edit, edit))
      .flatMap(({ placed }) => placed.flatMap(([path, value]) => (isSamePath(path, edit.path) ? [value] : [])));
    const isOwn = (value: Value) =>
      own.some((one) => isSame(one, value)) || elsewhere.has(edit, value) || elsewhere.hasPassedOn(edit, value);
    return before
      .map(({ value }) => value)
      .filter((value) => !isKnown(edit, value) && !isOwn(value) && !told.some((one) => isSame(one, value)));
  }
}

const isUnderWay = ({ edit, sent, sentAt }: Course) =>
  sent ? performance.now() - sentAt < LATE : !(edit.refusal || edit.isSaved);

const stateAt = (record: Fields, path: Path): State => ({
  value: valueAt(record, path) ?? null,
  updatedAt: record.updatedAt ?? '',
});
