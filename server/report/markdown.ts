import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import Markdown, { type Components } from 'react-markdown';
import gfm from 'remark-gfm';
import { noteHtml } from '../../src/ui/notes/noteHtml.ts';
import { type Markup, trusted } from './markup.ts';

const plugins = [gfm, noteHtml];

/** A note as the program shows it. `pictureOf` gives the picture at an address; of any other only the address shows. */
export function markdown(text: string, pictureOf: (address: string) => string | undefined): Markup {
  const components: Components = {
    img({ node: _, src, alt = '', ...rest }) {
      const picture = pictureOf(String(src ?? ''));
      return picture
        ? createElement('img', { ...rest, src: picture, alt })
        : createElement('span', null, alt || String(src ?? ''));
    },
    input: ({ checked }) => createElement('span', { className: 'tick' }, checked ? '☑' : '☐'),
  };
  const urlTransform = (url: string) => (/^(https?:|mailto:)/i.test(url) ? url : '');
  return trusted(
    renderToStaticMarkup(createElement(Markdown, { remarkPlugins: plugins, components, urlTransform }, text)),
  );
}
