interface MarkdownNode {
  type: string;
  value?: string;
  children?: MarkdownNode[];
  url?: string;
  alt?: string;
  title?: string | null;
  data?: { hName?: string; hProperties?: Record<string, string | null> };
}

const textTag = /^<(\/?)(u|b|i|s|strong|em|del|sub|sup|mark)>$/i;

/**
 * The note editor writes underlined text, line breaks and pictures with a size as HTML. Only plain marks like these are
 * read; any other markup in a note stays text.
 */
export const noteHtml = () => read;

function read(node: MarkdownNode) {
  if (!node.children) return;
  const children: MarkdownNode[] = [];
  /** the open marks, innermost last */
  const open = [{ tag: '', children }];
  for (const child of node.children) {
    read(child);
    const html = child.type === 'html' ? (child.value ?? '') : '';
    const [, closing, name = ''] = textTag.exec(html) ?? [];
    const tag = name.toLowerCase();
    const inner = open[open.length - 1];
    if (tag && !closing) {
      const mark = { type: 'mark', data: { hName: tag }, children: [] };
      inner.children.push(mark);
      open.push({ tag, children: mark.children });
    } else if (tag && inner.tag === tag) open.pop();
    else inner.children.push(toNode(html) ?? child);
  }
  node.children = children;
}

function toNode(html: string): MarkdownNode | undefined {
  if (/^<br\s*\/?>$/i.test(html)) return { type: 'break' };
  if (!/^<img\s/i.test(html)) return undefined;
  const attributes = attributesOf(html);
  const attribute = (name: string) => attributes[name] ?? null;
  return {
    type: 'image',
    url: attribute('src') ?? '',
    alt: attribute('alt') ?? '',
    title: attribute('title'),
    data: { hProperties: { width: attribute('width'), height: attribute('height') } },
  };
}

const attributePattern = /([\w-]+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+))/g;
const characters: Readonly<Record<string, string>> = { amp: '&', quot: '"', apos: "'", lt: '<', gt: '>' };

/** Read without a document: the server draws notes, too. */
const attributesOf = (tag: string): Partial<Record<string, string>> =>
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
