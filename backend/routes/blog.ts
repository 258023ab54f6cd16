/*
 * Serves blog articles on one GET address: without a slug it lists them newest first with title
 * and description only, and with one it returns that article including its Markdown body.
 */
import { Hono } from 'hono';
import { ApiError } from '../request';
import type { Sample } from '../sample/sample';

export default function blogRoutes({ articles }: Sample): Hono {
  const routes = new Hono();

  routes.get('/public-blog', (c) => {
    const wanted = c.req.query('slug');
    const published = articles.newestFirst();
    // An empty `slug=` still counts as given, so it goes to the lookup below and not to the list.
    if (wanted === undefined) {
      return c.json({
        articles: published.map(({ slug, title, meta_description }) => ({ slug, title, meta_description })),
      });
    }
    const article = published.find((entry) => entry.slug === wanted);
    if (!article) throw new ApiError(404, 'Статья не найдена');
    const { slug, title, meta_description, body_markdown } = article;
    return c.json({ article: { slug, title, meta_description, body_markdown } });
  });

  return routes;
}
