/** The elements of that name below a node, whatever prefix the file gives their namespace. */
export const elements = (node: Element | Document, name: string): Element[] =>
  Array.from(node.getElementsByTagNameNS('*', name));

export const parseXml = (text: string): Document => {
  const document = new DOMParser().parseFromString(text, 'application/xml');
  if (elements(document, 'parsererror').length) throw new Error('A part of the workbook is damaged');
  return document;
};

export function xmlText(document: Document): string {
  const text = new XMLSerializer().serializeToString(document);
  return text.startsWith('<?xml') ? text : `<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n${text}`;
}
