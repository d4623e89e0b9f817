/*
 * Opens a zipped spreadsheet, lets its sheets be read, changed, added and copied, and packs it
 * again. The constructor follows the relations from the package to the main part and on to texts,
 * styles and sheets. Parts are parsed on first use and kept, and later changes go into those
 * parsed documents, which replace the original bytes when the file is written. A new sheet has to
 * be known in several places: as a part, among the content types, in the relations of the main
 * part and in its list of sheets. Copying also follows a sheet's own relations, so that its
 * drawings and tables are copied along.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { CellFormats } from './CellFormats.ts';
import { Sheet, textOf } from './Sheet.ts';
import { elements, parseXml, xmlText } from './xml.ts';

const MAIN = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main';
const RELATIONS = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const PACKAGE = 'http://schemas.openxmlformats.org/package/2006/relationships';
const CONTENT_TYPES = '[Content_Types].xml';

/** In which elements and attributes of sheets, drawings and charts other cells are named. */
const formulas = ['f', 'formula', 'formula1', 'formula2', 'definedName'];
const references = ['textlink', 'location'];

/** Where a relation leads, seen from the part that has it. */
const resolve = (part: string, target: string) => decodeURI(new URL(target, `file:///${part}`).pathname).slice(1);
/**
 * "xl/workbook.xml" has its relations in "xl/_rels/workbook.xml.rels".
 */
const relationsOf = (part: string) => part.replace(/([^/]+)$/, '_rels/$1.rels');
const attribute = (element: Element, name: string) => element.getAttribute(name) ?? '';

/**
 * Names with blanks or other special characters need quotes in a formula, and an apostrophe within
 * them is doubled.
 */
const quoted = (sheet: string) => (/^[A-Za-z_]\w*$/.test(sheet) ? sheet : `'${sheet.replaceAll("'", "''")}'`);

/** Lets formulas of a copied sheet mean the copy: "export!A1" becomes "'Run 1'!A1". */
function renamer(from: string, to: string) {
  // Formulas write an apostrophe in a name twice, so it is doubled before the search. The escaping
  // makes "Run (2)" match literally and not as a group.
  const escaped = from.replaceAll("'", "''").replaceAll(/[.*+?^${}()|[\]\\]/g, '\\$&');
  // What may not stand in front keeps "export!" from matching the end of "myexport!" or
  // "my.export!".
  const name = new RegExp(`(?<![\\w.'])(?:${escaped}|'${escaped}')!`, 'g');
  // A function as replacement keeps a "$" in the new name from being read as a replacement
  // pattern.
  return (text: string) => text.replaceAll(name, () => `${quoted(to)}!`);
}

/**
 * A workbook of a person's own making. What isn't understood here is copied as it is, so that styles, pictures, charts
 * and print areas stay.
 */
export class Workbook {
  readonly sheets: Sheet[] = [];
  /**
   * Every part by its path, as unpacked. Once a part has a document in `#documents`, that one
   * counts and the bytes here merely keep the path taken.
   */
  readonly #files: Record<string, Uint8Array>;
  readonly #documents = new Map<string, Document>();
  readonly #parts = new Map<Sheet, string>();
  readonly #book: string;
  readonly #texts: string[] = [];
  readonly #formats: CellFormats;

  constructor(bytes: Uint8Array) {
    this.#files = unzipSync(bytes);
    const start = elements(this.#xml('_rels/.rels'), 'Relationship').find((one) =>
      attribute(one, 'Type').endsWith('/officeDocument'),
    );
    this.#book = resolve('', attribute(start as Element, 'Target'));
    const relations = elements(this.#xml(relationsOf(this.#book)), 'Relationship');
    // Targets are relative to the main part: from "xl/workbook.xml", "worksheets/sheet1.xml" leads
    // to "xl/worksheets/sheet1.xml".
    const partOf = (relation?: Element) => relation && resolve(this.#book, attribute(relation, 'Target'));

    const texts = partOf(relations.find((one) => attribute(one, 'Type').endsWith('/sharedStrings')));
    // The order must stay, as cells name their text by its index in this table.
    if (texts) this.#texts = elements(this.#xml(texts), 'si').map(textOf);
    const styles = partOf(relations.find((one) => attribute(one, 'Type').endsWith('/styles')));
    this.#formats = new CellFormats(this.#xml(this.#book), styles ? this.#xml(styles) : undefined);
    for (const sheet of elements(this.#xml(this.#book), 'sheet')) {
      const id = sheet.getAttributeNS(RELATIONS, 'id');
      const part = partOf(relations.find((one) => attribute(one, 'Id') === id));
      // Listed sheets without a part are left out, so an index in `sheets` need not be the place
      // in the workbook's own list.
      if (part && this.#files[part]) this.#add(attribute(sheet, 'name'), part);
    }
  }

  /** Adds an empty sheet at the end. */
  add(name: string): Sheet {
    let number = 1;
    const named = () => `xl/worksheets/sheet${number}.xml`;
    while (this.#files[named()]) number++;
    const part = named();
    // Takes the path, so that the next search for a free number passes over it. The content is the
    // document set below, which must be there before `#add` asks for it.
    this.#files[part] = strToU8('');
    this.#documents.set(part, parseXml(`<worksheet xmlns="${MAIN}"><sheetData/></worksheet>`));
    const types = this.#xml(CONTENT_TYPES);
    // In another namespace the element would not count as a content type entry.
    const type = types.createElementNS(types.documentElement.namespaceURI, 'Override');
    type.setAttribute('PartName', `/${part}`);
    type.setAttribute('ContentType', 'application/vnd.openxmlformats-officedocument.spreadsheetml.worksheet+xml');
    types.documentElement.append(type);
    this.#list(name, part);
    return this.#add(name, part);
  }

  #add(name: string, part: string): Sheet {
    const sheet = new Sheet(name, this.#xml(part), this.#texts, this.#formats);
    this.sheets.push(sheet);
    this.#parts.set(sheet, part);
    return sheet;
  }

  #xml(part: string): Document {
    const known = this.#documents.get(part);
    if (known) return known;
    const file = this.#files[part];
    if (!file) throw new Error(`The workbook has no ${part}`);
    const document = parseXml(strFromU8(file));
    this.#documents.set(part, document);
    return document;
  }

  /** Adds a full copy of a sheet at the end. Its name gets a number where there is a sheet of that name. */
  copy(source: Sheet, wantedName: string): Sheet {
    // Spreadsheet programs ignore case in sheet names, so "run 1" and "Run 1" would clash.
    const isTaken = (one: string) => this.sheets.some((sheet) => sheet.name.toLowerCase() === one.toLowerCase());
    let name = wantedName;
    for (let number = 2; isTaken(name); number++) name = `${wantedName} (${number})`;
    const rename = renamer(source.name, name);
    // The map starts empty for each copy, so two copies of one sheet don't share a drawing.
    const part = this.#copyPart(this.#parts.get(source) as string, rename, new Map());
    const copy = this.#add(name, part);
    // With two tabs selected, programs open the sheets as a group and an edit would go to both.
    for (const view of elements(copy.document, 'sheetView')) view.removeAttribute('tabSelected');
    // What was worked out for the source. Programs work it out anew where it is missing.
    for (const formula of elements(copy.document, 'f')) {
      for (const value of elements(formula.parentElement as Element, 'v')) value.remove();
      // The type described the value just removed, such as a text or a boolean.
      formula.parentElement?.removeAttribute('t');
    }
    // Must come before `#list`, because it takes the present length of the list as the copy's
    // place.
    this.#copyAreas(source, rename);
    this.#list(name, part);
    return copy;
  }

  /** Copies a sheet, drawing, chart or table and all that hangs on it. Pictures stay shared. */
  #copyPart(part: string, rename: (text: string) => string, copies: Map<string, string>): string {
    const known = copies.get(part);
    if (known) return known;
    // Pictures and absent parts keep their path, so the copied relation leads to the same target
    // as the source's.
    if (!/\.(xml|vml)$/.test(part) || !this.#files[part]) return part;
    let number = 1;
    const named = () => part.replace(/\d*(\.\w+)$/, `${number}$1`);
    while (this.#files[named()]) number++;
    const copy = named();
    // Noted before the relations are followed: a part that leads back here then finds the copy,
    // where it would otherwise recurse without end.
    copies.set(part, copy);

    if (part.endsWith('.vml')) this.#files[copy] = this.#files[part];
    else {
      // Writing and parsing again gives a separate document that includes changes made to the
      // source since it was opened.
      const document = parseXml(xmlText(this.#xml(part)));
      this.#files[copy] = strToU8('');
      this.#documents.set(copy, document);
      renameIn(document, rename);
      if (document.documentElement.localName === 'table') this.#nameTable(document.documentElement, number);
    }
    const types = this.#xml(CONTENT_TYPES);
    // A part without an entry of its own is typed by its extension, which the copy shares.
    const type = elements(types, 'Override').find((one) => attribute(one, 'PartName') === `/${part}`);
    if (type) {
      const added = type.cloneNode() as Element;
      added.setAttribute('PartName', `/${copy}`);
      type.parentElement?.append(added);
    }
    if (this.#files[relationsOf(part)]) this.#copyRelations(part, copy, rename, copies);
    return copy;
  }

  #copyRelations(part: string, copy: string, rename: (text: string) => string, copies: Map<string, string>) {
    const relations = parseXml(xmlText(this.#xml(relationsOf(part))));
    for (const relation of elements(relations, 'Relationship')) {
      // Targets outside the package are no parts and stay as they are.
      if (attribute(relation, 'TargetMode') === 'External') continue;
      // A pivot table hangs on a cache that knows the sheet it was made from.
      if (attribute(relation, 'Type').endsWith('/pivotTable')) relation.remove();
      else {
        const target = resolve(part, attribute(relation, 'Target'));
        // The leading slash makes the target absolute, so it holds whatever folder the copy lies
        // in.
        relation.setAttribute('Target', `/${this.#copyPart(target, rename, copies)}`);
      }
    }
    this.#files[relationsOf(copy)] = strToU8('');
    this.#documents.set(relationsOf(copy), relations);
  }

  /** Every table of a workbook has an id and a name of its own. */
  #nameTable(table: Element, number: number) {
    // The number comes from the copy's path: "table3.xml" gets the id 1003, and a table "Laps"
    // becomes "Laps_3".
    table.setAttribute('id', String(1000 + number));
    for (const name of ['name', 'displayName'])
      if (table.hasAttribute(name)) table.setAttribute(name, `${attribute(table, name)}_${number}`);
  }

  /** Enters a new sheet into the list of sheets. */
  #list(name: string, part: string) {
    const book = this.#xml(this.#book);
    const relations = this.#xml(relationsOf(this.#book));
    const listed = elements(book, 'sheet');
    const id = `rIdRun${listed.length + 1}`;

    const relation = relations.createElementNS(PACKAGE, 'Relationship');
    relation.setAttribute('Id', id);
    relation.setAttribute('Type', `${RELATIONS}/worksheet`);
    relation.setAttribute('Target', `/${part}`);
    relations.documentElement.append(relation);

    const sheet = book.createElementNS(MAIN, 'sheet');
    sheet.setAttribute('name', name);
    // One above the highest id, not the count, since ids may have gaps: after 1, 2 and 5 comes 6.
    sheet.setAttribute('sheetId', String(1 + Math.max(...listed.map((one) => Number(attribute(one, 'sheetId'))))));
    sheet.setAttributeNS(RELATIONS, 'r:id', id);
    listed[0].parentElement?.append(sheet);
  }

  /** Gives the print areas and titles of a sheet to the one that comes next in the list. */
  #copyAreas(source: Sheet, rename: (text: string) => string) {
    const book = this.#xml(this.#book);
    const listed = elements(book, 'sheet');
    // `localSheetId` is a place in this list, counted from 0, so the source is looked up here by
    // name.
    const place = listed.findIndex((one) => attribute(one, 'name') === source.name);
    for (const area of elements(book, 'definedName')) {
      if (attribute(area, 'localSheetId') !== String(place)) continue;
      const copy = area.cloneNode(true) as Element;
      // With three sheets listed the places are 0 to 2, and the copy will get 3.
      copy.setAttribute('localSheetId', String(listed.length));
      copy.textContent = rename(copy.textContent ?? '');
      area.parentElement?.append(copy);
    }
  }

  toBytes(): Uint8Array {
    // Has to run before the documents are turned into text, as it changes one of them.
    this.#askForCalculation();
    const changed = [...this.#documents].map(([part, document]) => [part, strToU8(xmlText(document))]);
    // Parsed parts override the bytes of the same path; parts that were never parsed go back
    // unchanged.
    return zipSync({ ...this.#files, ...Object.fromEntries(changed) });
  }

  #askForCalculation() {
    const book = this.#xml(this.#book);
    let [settings] = elements(book, 'calcPr');
    if (!settings) {
      settings = book.createElementNS(MAIN, 'calcPr');
      // The format fixes the order of these elements. They are named from the nearest predecessor
      // to the farthest, so the first one found is the right one to follow.
      const before = ['definedNames', 'externalReferences', 'functionGroups', 'sheets'];
      before.flatMap((name) => elements(book, name))[0]?.after(settings);
    }
    settings.setAttribute('fullCalcOnLoad', '1');
  }
}

function renameIn(document: Document, rename: (text: string) => string) {
  // Elements with children are passed over, because setting their text would delete the children.
  for (const formula of formulas.flatMap((name) => elements(document, name)))
    if (!formula.children.length) formula.textContent = rename(formula.textContent ?? '');
  for (const name of references)
    for (const element of document.querySelectorAll(`[${name}]`))
      element.setAttribute(name, rename(attribute(element, name)));
}
