import { failureText } from '@/lib/http/errorTexts';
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

export function fetchBlogArticles(): Promise<BlogArticleCard[]> {
  return worded('Ошибка загрузки', async () => {
    const response = await fetch(BLOG_PATH, { credentials: 'omit' });
    const { articles } = await readAnswer(response, 'Не удалось загрузить блог');
    if (!Array.isArray(articles)) return [];
    return articles.filter(isRecord).map((row) => ({
      slug: asText(row.slug),
      title: asText(row.title),
      meta_description: asText(row.meta_description),
    }));
  });
}

/** `notFound`: nothing is published under this name. */
export function fetchBlogArticle(slug: string): Promise<{ notFound: boolean; article: BlogArticle | null }> {
  return worded('Ошибка', async () => {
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
  });
}

async function readAnswer(response: Response, refusal: string): Promise<WireRecord> {
  // Without a text of its own: the parser's words tell a reader nothing.
  const body: unknown = await response.json().catch(() => Promise.reject(new Error()));
  const answer = isRecord(body) ? body : {};
  if (!response.ok) throw new Error(asText(answer.error) || refusal);
  return answer;
}

/** Lets a request fail in words for the reader, with `unnamed` where the failure brings none. */
async function worded<T>(unnamed: string, request: () => Promise<T>): Promise<T> {
  try {
    return await request();
  } catch (failure) {
    throw new Error(failureText(failure, unnamed));
  }
}
