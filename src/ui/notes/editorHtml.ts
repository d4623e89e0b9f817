import {
  $createGenericHTMLNode,
  $isGenericHTMLNode,
  addExportVisitor$,
  addImportVisitor$,
  addLexicalNode$,
  addSyntaxExtension$,
  GenericHTMLNode,
  type LexicalVisitor,
  type MdastImportVisitor,
  realmPlugin,
} from '@mdxeditor/editor';
import { type HtmlNodes, htmlSyntax, type MarkdownNode, readHtml, textTags } from './noteHtml.ts';

type Tag = ReturnType<GenericHTMLNode['getTag']>;
type Attributes = ReturnType<GenericHTMLNode['getAttributes']>;

const element = (name: string, children: MarkdownNode[], attributes: Record<string, string | undefined> = {}) => ({
  type: 'mdxJsxTextElement',
  name,
  children,
  attributes: Object.entries(attributes).flatMap(([name, value]) =>
    value === undefined ? [] : { type: 'mdxJsxAttribute', name, value },
  ),
});

/** The attribute under which a tag that only shows as text keeps how it was written */
const source = 'data-source';
const asText = (html: string) => element('span', [{ type: 'text', value: html }], { [source]: html });

const editable: HtmlNodes = {
  // Notes that come from elsewhere have the last three.
  tags: [...textTags, 'span', 'p', 'div'],
  mark: (tag, children, style) => element(tag, children, { style }),
  lineBreak: () => element('br', []),
  image: ({ alt, height, src, title, width, ...others }, html) =>
    src && !Object.keys(others).length
      ? // The editor writes the address between quotation marks as it is.
        element('img', [], { src: src.replaceAll('"', '%22'), alt, title, width, height })
      : asText(html),
  text: asText,
  // The editor writes a table back as it was read.
  untouched: 'table',
};

/** Also the text of a table's cell comes by here, when its editor opens. */
const readRoot: MdastImportVisitor<never> = {
  testNode: 'root',
  priority: 1,
  visitNode({ actions, mdastNode }) {
    const root = mdastNode as MarkdownNode;
    // The table goes on with its own.
    root.children = structuredClone(root.children);
    readHtml(root, editable);
    actions.nextVisitor();
  },
};

const readElement: MdastImportVisitor<never> = {
  testNode: 'mdxJsxTextElement',
  priority: -100,
  visitNode({ actions, lexicalParent, mdastNode }) {
    const { attributes, name } = mdastNode as { attributes: Attributes; name: Tag };
    const style = attributes.find((attribute) => attribute.name === 'style')?.value;
    if (typeof style === 'string') {
      // The editor keeps colours with the text.
      actions.addStyle(style, mdastNode);
      actions.visitChildren(mdastNode, lexicalParent);
    } else actions.addAndStepInto($createGenericHTMLNode(name, 'mdxJsxTextElement', attributes));
  },
};

const writeSource: LexicalVisitor = {
  priority: 1,
  testLexicalNode: (node): node is GenericHTMLNode =>
    $isGenericHTMLNode(node) && node.getAttributes().some(({ name }) => name === source),
  visitLexicalNode({ actions, lexicalNode, mdastParent }) {
    const node = lexicalNode as GenericHTMLNode;
    const value = node.getTextContent();
    if (node.getAttributes()[0].value === value) actions.appendToParent(mdastParent, { type: 'html', value });
    else actions.visitChildren(node, mdastParent);
  },
};

/** The only tags that an editor holds. What is pasted may claim to come from another one, and isn't read as above. */
class NoteTag extends GenericHTMLNode {
  constructor(tag: Tag, attributes: Attributes, key?: string) {
    const isKnown = tag === 'br' || editable.tags.includes(tag);
    const kept = attributes.filter(({ name }) => name === source);
    super(isKnown ? tag : 'span', 'mdxJsxTextElement', kept, key);
  }
  static getType = () => 'note-tag';
  static clone = (node: NoteTag) => new NoteTag(node.getTag(), node.getAttributes(), node.getKey());
  static importJSON = ({ attributes, tag }: ReturnType<GenericHTMLNode['exportJSON']>) =>
    new NoteTag(tag as Tag, attributes);
  exportJSON() {
    return { ...super.exportJSON(), type: NoteTag.getType() as 'generic-html' };
  }
}

const noteTags = [
  NoteTag,
  {
    replace: GenericHTMLNode,
    with: (node: GenericHTMLNode) => new NoteTag(node.getTag(), node.getAttributes()),
    withKlass: NoteTag,
  },
];

/** Reads the HTML of a note as finished notes do, and writes back as it was what only shows as text. */
export const editorHtml = realmPlugin({
  init(realm) {
    realm.pubIn({
      [addSyntaxExtension$]: { disable: { null: [...htmlSyntax.disable.null, 'codeIndented'] } },
      [addLexicalNode$]: noteTags,
      [addImportVisitor$]: [readRoot, readElement],
      [addExportVisitor$]: writeSource,
    });
  },
});
