const escaped = '\\\\[^]';
const code = '(`+)[^]*?\\1';
const knownTag = '/?(?:u|b|i|s|strong|em|del|sub|sup|mark|span|p|div|img|br)\\b|!--|https?:|mailto:';
const loose = new RegExp(`${escaped}|${code}|<br\\s*>|<(?!${knownTag})`, 'gi');

/**
 * The editor reads a note strictly: a "<" must begin a tag. Notes come from elsewhere too, where "tyres <80 °C" is just
 * text.
 */
export const toEditorMarkdown = (markdown: string) =>
  markdown.replace(loose, (found) => {
    if (found === '<') return '\\<';
    return found.startsWith('<') ? '<br/>' : found;
  });
