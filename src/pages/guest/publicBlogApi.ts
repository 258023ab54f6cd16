/*
 * Reads the public blog: without a slug the endpoint is asked for the list of articles, with one
 * for a single article. Both requests go without cookies, and both answers are copied field by
 * field through `asText` instead of being passed on as they came.
 */
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { ApiError, requestJson } from '@/lib/http/request';
import { asText, isRecord, rowsOf } from '@/lib/wire/record';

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

export async function fetchBlogArticles(): Promise<BlogArticleCard[]> {
  const answer = await requestJson(BLOG_PATH, {
    credentials: 'omit',
    failure: (body, { ok }) => errorTextFromBody(body, ok ? 'Ошибка загрузки' : 'Не удалось загрузить блог'),
  });
  return rowsOf(answer, ['articles']).map((row) => ({
    slug: asText(row.slug),
    title: asText(row.title),
    meta_description: asText(row.meta_description),
  }));
}

/** Null: nothing is published under this name. */
export async function fetchBlogArticle(slug: string): Promise<BlogArticle | null> {
  try {
    const answer = await requestJson(BLOG_PATH, {
      credentials: 'omit',
      query: { slug },
      // A gateway's web page says nothing about the article.
      failure: (body, { isJson }) => errorTextFromBody(body, isJson ? 'Статья не найдена' : 'Ошибка'),
    });
    const article = isRecord(answer) ? answer.article : undefined;
    // A good answer without an article record is an error, not a missing article.
    if (!isRecord(article)) throw new Error('Ошибка');
    return {
      title: asText(article.title),
      meta_description: asText(article.meta_description),
      body_markdown: asText(article.body_markdown),
    };
  } catch (failure) {
    // Only a 404 means that the article doesn't exist. Other failures, the plain Error thrown
    // above included, go on to the caller.
    if (failure instanceof ApiError && failure.status === 404) return null;
    throw failure;
  }
}
