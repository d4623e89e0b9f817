import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Plugin } from 'vite';

/**
 * "npm start" knows which server the page belongs to. The page takes it over when it is another than last time, so
 * that a server which the person chose on the login page since then stays.
 */
export function offerServer(address: string | undefined): Plugin | undefined {
  if (!address) return undefined;
  const text = JSON.stringify(JSON.stringify(address)).replaceAll('<', '\\u003c');
  const script = `<script>
    if (localStorage['start.server'] !== ${text}) localStorage['start.server'] = localStorage['api.address'] = ${text};
  </script>`;
  const withScript = (html: string) => html.replace('<head>', () => `<head>${script}`);
  return {
    name: 'offer-server',
    apply: (_, { command }) => command === 'serve',
    transformIndexHtml: withScript,
    configurePreviewServer({ config, middlewares }) {
      middlewares.use((request, response, next) => {
        if (!/^\/(index\.html)?(\?|$)/.test(request.url ?? '')) return next();
        const html = readFileSync(join(config.root, config.build.outDir, 'index.html'), 'utf8');
        response.writeHead(200, { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-cache' });
        response.end(withScript(html));
      });
    },
  };
}
