/*
 * Turns the text of a formula into a function of its inputs. The parser walks the tokens once, by
 * recursive descent, and each method returns a closure together with its depth; running the
 * outermost closure evaluates the formula. Names are resolved to slot numbers while reading, so an
 * evaluation just indexes the variables of its frame. A syntax error is thrown while reading, an
 * unknown name or function when the evaluation gets there. Limits on length, nesting and depth
 * bound the work and the stack.
 */
import { FormulaSyntaxError, readTokens, type Token } from './tokens.ts';
import { add, FormulaError, type Frame, isEqual, isOrdered, isSame, readMember, toNumber } from './values.ts';
import { constantNamed, functionNamed } from './vocabulary.ts';

type Run = (frame: Frame) => unknown;
/** `depth` is how many calls within calls the evaluation makes. */
type Expression = { run: Run; depth: number; name?: string };
/** Gives true when the formula has returned. */
type Statement = { run: (frame: Frame) => boolean; depth: number };

/**
 * Holds for two counts: how deeply the reading methods are nested at the moment, and how deeply
 * the finished closures call each other.
 */
const depthLimit = 400;
const lengthLimit = 50_000;

type Operation = (frame: Frame, a: unknown, b: unknown) => unknown;
/**
 * Both sides become numbers first, so null * 2 is 0 and a missing value gives NaN.
 */
const arithmetic =
  (calculate: (a: number, b: number) => number): Operation =>
  (frame, a, b) =>
    calculate(toNumber(frame, a), toNumber(frame, b));
/**
 * The test gets two numbers, or for two texts -1, 0 or 1 against 0: "b" < "a" asks whether 1 < 0.
 */
const order =
  (test: (a: number, b: number) => boolean): Operation =>
  (frame, a, b) =>
    isOrdered(frame, a, b, test);

/** Operators by how tightly they bind; && and || evaluate their right side only when needed, so they stand apart. */
const operations: Record<string, { binding: number; apply: Operation }> = {
  '==': { binding: 3, apply: isEqual },
  '!=': { binding: 3, apply: (frame, a, b) => !isEqual(frame, a, b) },
  '===': { binding: 3, apply: isSame },
  '!==': { binding: 3, apply: (frame, a, b) => !isSame(frame, a, b) },
  '<': { binding: 4, apply: order((a, b) => a < b) },
  '<=': { binding: 4, apply: order((a, b) => a <= b) },
  '>': { binding: 4, apply: order((a, b) => a > b) },
  '>=': { binding: 4, apply: order((a, b) => a >= b) },
  '+': { binding: 5, apply: add },
  '-': { binding: 5, apply: arithmetic((a, b) => a - b) },
  '*': { binding: 6, apply: arithmetic((a, b) => a * b) },
  '/': { binding: 6, apply: arithmetic((a, b) => a / b) },
  '%': { binding: 6, apply: arithmetic((a, b) => a % b) },
};
/**
 * Bindings start at 1, because operation() takes 0 for a sign that joins nothing.
 */
const bindings: Record<string, number> = { '||': 1, '&&': 2 };
for (const [sign, { binding }] of Object.entries(operations)) bindings[sign] = binding;

/**
 * Without its "=", each compound sign must be a key of operations, since assignment() looks it up
 * by its first character.
 */
const assignments = new Set(['=', '+=', '-=', '*=', '/=']);
const declarations = new Set(['var', 'let', 'const']);
const literals: Record<string, unknown> = { true: true, false: false, null: null, undefined };
/**
 * Refused as names and as the start of a value, so that while (true) fails when read instead of
 * passing for a call. After a dot they are ordinary keys.
 */
const refusedWords = new Set(
  'else if return for while do switch case break continue function class new delete typeof try throw with'.split(' '),
);

/** Reads a formula into functions that call each other: reading takes longer than evaluating, and happens once. */
class Parser {
  /**
   * Index of the next token. The last token is of kind "end", which accept() doesn't match, so
   * next exists until program() steps past it.
   */
  private at = 0;
  private nesting = 0;
  /**
   * The next free slot. Inputs take the first ones: with setup and lap as inputs, the first new
   * variable gets slot 2.
   */
  private variables: number;
  private readonly tokens: Token[];
  /**
   * Slots by name, the innermost block last. The first map holds the inputs and the variables of
   * the whole formula.
   */
  private readonly scopes: Map<string, number>[];

  constructor(formula: string, inputs: readonly string[]) {
    this.tokens = readTokens(formula);
    this.variables = inputs.length;
    this.scopes = [new Map(inputs.map((name, index) => [name, index]))];
  }

  /**
   * To be called once per parser, as it leaves the position behind the last token.
   */
  program(): Statement {
    const body = this.statements(() => this.next.kind === 'end');
    this.at++;
    return body;
  }

  private get next(): Token {
    return this.tokens[this.at];
  }

  private is(text: string, kind: Token['kind'] = 'sign') {
    return this.next.kind === kind && this.next.text === text;
  }

  private accept(text: string, kind?: Token['kind']) {
    const found = this.is(text, kind);
    if (found) this.at++;
    return found;
  }

  private expect(text: string) {
    if (!this.accept(text)) this.refuse(`expected ${text}`);
  }

  private refuse(reason = 'unexpected'): never {
    throw new FormulaSyntaxError(`${reason} at ${this.next.text || 'the end'}`);
  }

  /** Nothing may be nested so deeply that reading or evaluating it runs out of stack. */
  private deeper(...parts: { depth: number }[]): number {
    // A plain value has depth 1 and whatever contains it one more than its deepest part, so 1+1+1
    // has depth 3. A long sum is read in a loop and nests nothing while reading, yet its closures
    // call each other, which this count catches.
    const depth = Math.max(0, ...parts.map((part) => part.depth)) + 1;
    if (depth > depthLimit) this.refuse('nested too deeply');
    return depth;
  }

  /**
   * Bounds the recursion of the reader itself, before there is any closure to measure. The count
   * isn't lowered when read() throws, since an error ends the whole reading.
   */
  private nested<T>(read: () => T): T {
    if (++this.nesting > depthLimit) this.refuse('nested too deeply');
    const result = read();
    this.nesting--;
    return result;
  }

  /**
   * isOver is asked before each statement and may consume the token that ends the list.
   */
  private statements(isOver: () => boolean): Statement {
    const parts: Statement[] = [];
    while (!isOver()) {
      if (this.accept(';')) continue;
      parts.push(this.nested(() => this.statement()));
    }
    const runs = parts.map((part) => part.run);
    return {
      depth: this.deeper(...parts),
      run: (frame) => {
        // A statement that returned stops the list, and true passes the news to the lists around
        // it.
        for (const run of runs) if (run(frame)) return true;
        return false;
      },
    };
  }

  /**
   * A simple statement takes its own semicolon, which lets "else" follow "return 1;". A block or a
   * condition needs no separator after it.
   */
  private statement(): Statement {
    if (this.accept('{')) return this.block();
    if (this.accept('if', 'name')) return this.condition();
    const statement = this.accept('return', 'name') ? this.result() : this.action();
    // Without a semicolon, the next token must start a line, close a block or end the formula:
    // "return 1 2" is refused.
    if (!this.accept(';') && !this.isStatementOver()) this.refuse();
    return statement;
  }

  private isStatementOver() {
    return this.next.startsLine || this.next.kind === 'end' || this.is('}');
  }

  private block(): Statement {
    this.scopes.push(new Map());
    // Consumes the closing brace itself, so reading goes on behind it.
    const body = this.statements(() => {
      if (this.next.kind === 'end') this.refuse('expected }');
      return this.accept('}');
    });
    // Names of the block can't be found from here on; their slots aren't given out again.
    this.scopes.pop();
    return body;
  }

  private condition(): Statement {
    this.expect('(');
    const test = this.expression();
    this.expect(')');
    const yes = this.nested(() => this.statement());
    // An "else" belongs to the nearest "if", because the inner condition is read first and takes
    // it.
    const no = this.accept('else', 'name') ? this.nested(() => this.statement()) : undefined;
    return {
      depth: this.deeper(test, yes, ...(no ? [no] : [])),
      run: (frame) => (test.run(frame) ? yes.run(frame) : no ? no.run(frame) : false),
    };
  }

  private result(): Statement {
    // A line break doesn't end a return: with 5 on the next line, the result is 5.
    const value = this.is(';') || this.is('}') || this.next.kind === 'end' ? undefined : this.expression();
    return {
      depth: this.deeper(...(value ? [value] : [])),
      run: (frame) => {
        frame.result = value?.run(frame);
        return true;
      },
    };
  }

  private action(): Statement {
    // Undefined when the next token is the end. It is used after the check for a name, and a name
    // has at least the end token behind it.
    const following = this.tokens[this.at + 1];
    if (this.next.kind === 'name' && declarations.has(this.next.text)) return this.declaration();
    if (this.next.kind === 'name' && following.kind === 'sign' && assignments.has(following.text)) {
      return this.assignment();
    }
    const { run, depth } = this.expression();
    return {
      depth,
      run: (frame) => {
        run(frame);
        return false;
      },
    };
  }

  private declaration(): Statement {
    // "var" belongs to the whole formula even inside a block, the others to the block they stand
    // in.
    const scope = this.next.text === 'var' ? this.scopes[0] : this.scopes[this.scopes.length - 1];
    this.at++;
    const { kind, text: name } = this.next;
    if (kind !== 'name' || this.isReserved(name)) this.refuse('expected a name');
    this.at++;
    this.expect('=');
    // Read before the name is added, so in a block "let a = a + 1" starts from the outer a.
    const value = this.expression();
    // Declaring a name again in the same scope reuses its slot, also that of an input.
    let index = scope.get(name);
    if (index === undefined) {
      index = this.variables++;
      scope.set(name, index);
    }
    return this.store(index, value);
  }

  private store(index: number, { run, depth }: Expression): Statement {
    return {
      depth,
      run: (frame) => {
        frame.variables[index] = run(frame);
        return false;
      },
    };
  }

  private assignment(): Statement {
    const name = this.next.text;
    if (this.isReserved(name)) this.refuse();
    const sign = this.tokens[this.at + 1].text;
    this.at += 2;
    const value = this.expression();
    const index = this.find(name);
    // The error is thrown before anything is stored, so slot 0, which may be an input, keeps its
    // value.
    if (index === undefined) return this.store(0, unknownName(name));
    if (sign === '=') return this.store(index, value);
    // "+=" applies "+", with the same rules for texts and numbers.
    const { apply } = operations[sign[0]];
    const run: Run = (frame) => apply(frame, frame.variables[index], value.run(frame));
    return this.store(index, { run, depth: this.deeper(value) });
  }

  /**
   * hasOwn keeps inherited names such as constructor from counting as literals.
   */
  private isReserved(name: string) {
    return Object.hasOwn(literals, name) || refusedWords.has(name) || declarations.has(name);
  }

  /**
   * Searches from the innermost block outwards, so an inner variable hides an outer one of the
   * same name.
   */
  private find(name: string): number | undefined {
    for (let level = this.scopes.length - 1; level >= 0; level--) {
      const index = this.scopes[level].get(name);
      if (index !== undefined) return index;
    }
    return undefined;
  }

  /**
   * Both branches are whole expressions, so a ? b : c ? d : e groups to the right.
   */
  private expression(): Expression {
    return this.nested(() => {
      const test = this.operation(0);
      if (!this.accept('?')) return test;
      const yes = this.expression();
      this.expect(':');
      const no = this.expression();
      return {
        depth: this.deeper(test, yes, no),
        run: (frame) => (test.run(frame) ? yes.run(frame) : no.run(frame)),
      };
    });
  }

  /**
   * Reads as long as the operators bind more tightly than least. In 7 - 2 - 1 the right side of
   * the first minus stops at the second, which binds equally, so the result is (7 - 2) - 1 = 4. In
   * 2 + 3 * 4 the right side of the plus goes on through the product, giving 14.
   */
  private operation(least: number): Expression {
    let left = this.unary();
    for (;;) {
      const sign = this.next.kind === 'sign' ? this.next.text : '';
      const binding = Object.hasOwn(bindings, sign) ? bindings[sign] : 0;
      if (binding === 0 || binding <= least) return left;
      this.at++;
      left = this.joined(sign, left, this.operation(binding));
    }
  }

  private joined(sign: string, left: Expression, right: Expression): Expression {
    const depth = this.deeper(left, right);
    const [first, second] = [left.run, right.run];
    // Gives the value of a side, not a flag: 0 && 5 is 0, and null || 5 is 5.
    if (sign === '&&') return { depth, run: (frame) => first(frame) && second(frame) };
    if (sign === '||') return { depth, run: (frame) => first(frame) || second(frame) };
    const { apply } = operations[sign];
    return { depth, run: (frame) => apply(frame, first(frame), second(frame)) };
  }

  private unary(): Expression {
    const sign = this.next.kind === 'sign' ? this.next.text : '';
    if (sign !== '-' && sign !== '+' && sign !== '!') return this.members();
    this.at++;
    // Takes one operand with its members, so -a.b * 2 is (-(a.b)) * 2.
    const value = this.nested(() => this.unary());
    const depth = this.deeper(value);
    if (sign === '!') return { depth, run: (frame) => !value.run(frame) };
    if (sign === '+') return { depth, run: (frame) => toNumber(frame, value.run(frame)) };
    return { depth, run: (frame) => -toNumber(frame, value.run(frame)) };
  }

  /**
   * Applies what follows a value from left to right, each step wrapping the one before.
   */
  private members(): Expression {
    let value = this.primary();
    for (;;) {
      if (this.accept('.')) value = this.member(value);
      else if (this.accept('[')) value = this.indexed(value);
      else if (this.accept('(')) value = this.call(value);
      else return value;
    }
  }

  private member(record: Expression): Expression {
    const { kind, text: key } = this.next;
    if (kind !== 'name') this.refuse('expected a name');
    this.at++;
    const depth = this.deeper(record);
    // A path of names grows from a name that is no variable, such as Math. Variables carry no
    // name, so a variable called Math would be read as a record.
    const name = record.name && `${record.name}.${key}`;
    const constant = name && constantNamed(name);
    // Asks for the type because a constant may be NaN, which counts as false.
    if (typeof constant === 'number') return { depth: 1, run: () => constant };
    return { depth, name, run: (frame) => readMember(record.run(frame), key) };
  }

  private indexed(record: Expression): Expression {
    const key = this.expression();
    this.expect(']');
    // The result has no name, so Math["Abs"] can't be called.
    return { depth: this.deeper(record, key), run: (frame) => readMember(record.run(frame), key.run(frame)) };
  }

  private call(called: Expression): Expression {
    const values: Expression[] = [];
    while (!this.accept(')')) {
      // A comma must be followed by a value: f(1,) is refused.
      if (values.length > 0) this.expect(',');
      values.push(this.expression());
    }
    const depth = this.deeper(called, ...values);
    // Functions are looked up by their written path while reading; a value from a record is not
    // called. An unknown function becomes an error when evaluated, and its arguments aren't run.
    const apply = called.name && functionNamed(called.name);
    const runs = values.map((value) => value.run);
    if (apply)
      return {
        depth,
        run: (frame) =>
          apply(
            frame,
            runs.map((run) => run(frame)),
          ),
      };
    return {
      depth,
      run: () => {
        throw new FormulaError(`${called.name ?? 'This'} is not a function`);
      },
    };
  }

  private primary(): Expression {
    const { kind, text } = this.next;
    if (this.accept('(')) {
      const { run, depth } = this.expression();
      this.expect(')');
      // Drops the name, so (Math.Abs)(-1) is an error of the evaluation.
      return { run, depth };
    }
    if (kind === 'end' || kind === 'sign' || (kind === 'name' && refusedWords.has(text))) this.refuse();
    this.at++;
    if (kind !== 'name') {
      const value = kind === 'number' ? Number(text) : text;
      return { depth: 1, run: () => value };
    }
    if (Object.hasOwn(literals, text)) return { depth: 1, run: () => literals[text] };
    const index = this.find(text);
    // The slot is fixed here, while the scopes are still known; they play no part in the
    // evaluation.
    return index === undefined ? unknownName(text) : { depth: 1, run: (frame) => frame.variables[index] };
  }
}

/** An error only when the formula gets there; with what follows it may still name a function (Math.Abs). */
const unknownName = (name: string): Expression => ({
  depth: 1,
  name,
  run: () => {
    throw new FormulaError(`${name} is not defined`);
  },
});

/** The formula as a function of its inputs, in the order of their names. */
export function readFormula(formula: string, inputs: readonly string[]): (values: unknown[]) => unknown {
  // Checked before anything walks through the text, so a huge formula costs next to nothing.
  if (formula.length > lengthLimit) throw new FormulaSyntaxError('The formula is too long');
  // "$" marks a data parameter; $setup and setup are the same.
  const { run } = new Parser(formula.replaceAll('$', ''), inputs).program();
  return (values) => {
    // Assignments write into the given array, and new variables lengthen it, so each evaluation
    // needs an array of its own. Characters are counted from 0 each time.
    const frame: Frame = { variables: values, characters: 0, result: undefined };
    run(frame);
    return frame.result;
  };
}
