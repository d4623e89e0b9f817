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
  mark: (tag: string, children: MarkdownNode[]) => MarkdownNode;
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
  mark: (hName, children) => ({ type: 'mark', data: { hName }, children }),
  lineBreak: () => ({ type: 'break' }),
  image: ({ alt = '', height, src = '', title, width }) => ({
    ...{ type: 'image', url: src, alt, title },
    data: { hProperties: { width, height } },
  }),
  text: (value) => ({ type: 'text', value }),
};

export function readHtml(node: MarkdownNode, nodes: HtmlNodes) {
  if (!node.children || node.type === nodes.untouched) return;
  const children: MarkdownNode[] = [];
  /** the open marks, innermost last */
  const open = [{ tag: '', children }];
  for (const child of node.children) {
    readHtml(child, nodes);
    const html = child.type === 'html' ? (child.value ?? '') : undefined;
    const [, closing, name = ''] = /^<(\/?)(\w+)>$/.exec(html ?? '') ?? [];
    const tag = nodes.tags.find((known) => known === name.toLowerCase());
    const inner = open[open.length - 1];
    if (tag && !closing) {
      const marked: MarkdownNode[] = [];
      inner.children.push(nodes.mark(tag, marked));
      open.push({ tag, children: marked });
    } else if (tag && inner.tag === tag) open.pop();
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
