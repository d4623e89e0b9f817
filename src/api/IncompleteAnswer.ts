/** A part of what was asked for has failed, and the rest came. */
export class IncompleteAnswer extends Error {
  override name = 'IncompleteAnswer';
  readonly came: object;

  constructor(message: string, came: object) {
    super(message);
    this.came = came;
  }
}
