import { asText, isRecord, type WireRecord } from '@/lib/wire/record';

export interface BlogArticleCard {
  slug: string;
  title: string;
  meta_description: string;
}

export interface BlogArticle {
  title: string;
  meta_description: string;
  body_markdown: string;
}

const BLOG_PATH = '/api/public-blog';

async function readAnswer(response: Response, fallback: string): Promise<WireRecord> {
  // Without a text of its own: the parser's words tell a reader nothing.
  const body: unknown = await response.json().catch(() => Promise.reject(new Error()));
  const answer = isRecord(body) ? body : {};
  if (!response.ok) throw new Error(asText(answer.error) || fallback);
  return answer;
}

export async function fetchBlogArticles(): Promise<BlogArticleCard[]> {
  const { articles } = await readAnswer(await fetch(BLOG_PATH, { credentials: 'omit' }), 'Не удалось загрузить блог');
  if (!Array.isArray(articles)) return [];
  return articles.filter(isRecord).map((row) => ({
    slug: asText(row.slug),
    title: asText(row.title),
    meta_description: asText(row.meta_description),
  }));
}

/** `notFound`: nothing is published under this name. */
export async function fetchBlogArticle(slug: string): Promise<{ notFound: boolean; article: BlogArticle | null }> {
  const response = await fetch(`${BLOG_PATH}?slug=${encodeURIComponent(slug)}`, { credentials: 'omit' });
  if (response.status === 404) return { notFound: true, article: null };
  const { article } = await readAnswer(response, 'Статья не найдена');
  if (!isRecord(article)) return { notFound: false, article: null };
  return {
    notFound: false,
    article: {
      title: asText(article.title),
      meta_description: asText(article.meta_description),
      body_markdown: asText(article.body_markdown),
    },
  };
}
