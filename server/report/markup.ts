import { escapeHtml } from '../html.ts';

/** Markup that is safe to put into a page as it is. */
export class Markup {
  readonly text: string;
  constructor(text: string) {
    this.text = text;
  }
}

/** What may stand in a template: texts are shown as they are written, and nothing shows as nothing. */
export type Content = Markup | string | number | false | null | undefined | readonly Content[];

const textOf = (content: Content): string => {
  if (content instanceof Markup) return content.text;
  if (Array.isArray(content)) return content.map(textOf).join('');
  return content === false ? '' : escapeHtml(content);
};

/** html`<td>${name}</td>` */
export const html = (parts: TemplateStringsArray, ...contents: Content[]): Markup =>
  new Markup(String.raw({ raw: parts }, ...contents.map(textOf)));

/** For what another part of the program has made. */
export const trusted = (text: string) => new Markup(text);

/** For the cells of a table: a word as long as a link may break anywhere, since it would make its column as wide. */
export const breakable = (content: Content): Markup =>
  trusted(
    textOf(content).replace(/<[^>]*>|(?:&#?\w+;|[^\s<&]){26,}/g, (part) =>
      part.startsWith('<') ? part : `<span class="long">${part}</span>`,
    ),
  );
