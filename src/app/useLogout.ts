/*
 * Binds the sign-out to the texts about unsent pickup data and hands it to components as a hook.
 */
import { signOut } from '@/lib/accounts/signOut';

const PICKUP_TEXTS = {
  question:
    'На устройстве есть неотправленные отметки или черновики с фото. Нажмите «Отмена», чтобы остаться и отправить их. Продолжить выход и удалить эти данные?',
  failure: 'Не удалось проверить и очистить локальные данные. Выход отменён: повторите после восстановления хранилища.',
};

/**
 * Created once per module, so its identity stays the same between renders.
 */
const logout = () => signOut(PICKUP_TEXTS);

/** The sign-out of the header. */
export function useLogout(): () => Promise<void> {
  return logout;
}
