export interface MarkdownNode {
  type: string;
  name?: string;
  value?: string;
  children?: MarkdownNode[];
  url?: string;
  alt?: string;
  title?: string | null;
  attributes?: { type: string; name: string; value?: string }[];
  data?: { hName?: string; hProperties?: Partial<Record<string, string>> };
}

type Attributes = Partial<Record<string, string>>;

/** What becomes of the HTML in a note */
export interface HtmlNodes {
  /** Pairs of them are read, where they have no attributes. */
  tags: readonly string[];
  mark: (tag: string, children: MarkdownNode[], style?: string) => MarkdownNode;
  lineBreak: () => MarkdownNode;
  image: (attributes: Attributes, html: string) => MarkdownNode;
  /** Any other markup is text. */
  text: (html: string) => MarkdownNode;
  /** A type of node that keeps what is in it. */
  untouched?: string;
}

export const textTags = ['u', 'b', 'i', 's', 'strong', 'em', 'del', 'sub', 'sup', 'mark'];

/** Tags are read one by one: as a block, HTML would take the text around it along. */
export const htmlSyntax = { disable: { null: ['htmlFlow'] } };

/**
 * The note editor writes underlined text, line breaks and pictures with a size as HTML. Only plain marks like these are
 * read; any other markup in a note stays text.
 */
export function noteHtml(this: { data(): object }) {
  const data: { micromarkExtensions?: object[] } = this.data();
  data.micromarkExtensions = [...(data.micromarkExtensions ?? []), htmlSyntax];
  return (tree: MarkdownNode) => readHtml(tree, finished);
}

const finished: HtmlNodes = {
  tags: textTags,
  mark: (hName, children, style) => ({ type: 'mark', data: { hName, hProperties: { style } }, children }),
  lineBreak: () => ({ type: 'break' }),
  image: ({ alt = '', height, src = '', title, width }) => ({
    type: 'image',
    url: src,
    alt,
    title,
    data: { hProperties: { width, height } },
  }),
  text: (value) => ({ type: 'text', value }),
};

/** Notes of earlier versions have coloured text. A style that does anything else would be somebody's trick. */
function colouring(html: string): string | undefined {
  const { style } = /^<span\s+style="[^"]*"\s*>$/i.test(html) ? attributesOf(html) : {};
  const isColour = (rule: string) =>
    /^\s*(background-)?color:\s*(#[\da-f]{3,8}|[a-z]+|rgba?\([\d\s.,%]+\))\s*$/i.test(rule);
  return style?.replace(/;\s*$/, '').split(';').every(isColour) ? style : undefined;
}

export function readHtml(node: MarkdownNode, nodes: HtmlNodes) {
  if (!node.children || node.type === nodes.untouched) return;
  const children: MarkdownNode[] = [];
  /** the open marks, innermost last */
  const open = [{ tag: '', children }];
  for (const child of node.children) {
    readHtml(child, nodes);
    const html = child.type === 'html' ? (child.value ?? '') : undefined;
    const [, closing, name = ''] = /^<(\/?)(\w+)>$/.exec(html ?? '') ?? [];
    const style = colouring(html ?? '');
    const inner = open[open.length - 1];
    const tag = style ? 'span' : nodes.tags.find((known) => !closing && known === name.toLowerCase());
    if (tag) {
      const marked: MarkdownNode[] = [];
      inner.children.push(nodes.mark(tag, marked, style));
      open.push({ tag, children: marked });
    } else if (closing && inner.tag === name.toLowerCase()) open.pop();
    else inner.children.push(html === undefined ? child : single(html, nodes));
  }
  node.children = children;
}

function single(html: string, nodes: HtmlNodes) {
  if (/^<br\s*\/?>$/i.test(html)) return nodes.lineBreak();
  return /^<img\s/i.test(html) ? nodes.image(attributesOf(html), html) : nodes.text(html);
}

// Without the first condition a long word would be read from each of its letters on.
const attributePattern = /(?<![\w-])([\w-]+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+))/g;
const characters: Readonly<Record<string, string>> = { amp: '&', quot: '"', apos: "'", lt: '<', gt: '>' };

/** Read without a document: the server draws notes, too. */
const attributesOf = (tag: string): Attributes =>
  Object.fromEntries(
    Array.from(tag.matchAll(attributePattern), ([, name, ...values]) => [
      name.toLowerCase(),
      (values.find((value) => value !== undefined) ?? '').replace(
        /&(?:#x([\da-f]+)|#(\d+)|(\w+));/gi,
        (all, hex, code, name) => {
          if (name) return characters[name.toLowerCase()] ?? all;
          const point = hex ? Number.parseInt(hex, 16) : Number(code);
          return point <= 0x10ffff ? String.fromCodePoint(point) : all;
        },
      ),
    ]),
  );
