import { useFavoriteNumbers } from '@/lib/lists/favoriteNumbers';

/** The user's favourite cargoes. */
export const useCargoFavorites = () => useFavoriteNumbers('quarn.favorites');
