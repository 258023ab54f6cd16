import { Hono } from 'hono';
import { ApiError } from '../request';
import { ARTICLES } from '../sample/articles';

export default function blogRoutes(): Hono {
  const routes = new Hono();

  routes.get('/public-blog', (c) => {
    const slug = c.req.query('slug');
    if (slug === undefined) {
      return c.json({
        articles: ARTICLES.map(({ slug, title, meta_description }) => ({ slug, title, meta_description })),
      });
    }
    const article = ARTICLES.find((entry) => entry.slug === slug);
    if (!article) throw new ApiError(404, 'Статья не найдена');
    return c.json({ article });
  });

  return routes;
}
