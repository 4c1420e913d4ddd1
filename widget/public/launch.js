// The notice that the app could not be loaded shows when the app's own script is long in coming. Here it gets the user's
// language, and shows at once when that script has failed.
{
  let locale = navigator.language
  try {
    if (localStorage.getItem('app_locale_mode') === 'manual') locale = localStorage.getItem('app_locale') ?? locale
  } catch {
    // The browser refuses its storage: the device's language will do.
  }
  const notices = [...document.querySelectorAll('.failure')]
  const find = (code) => notices.find(({ lang }) => lang === code || lang.startsWith(`${code}-`))
  const notice = find(locale) ?? find(locale.split('-')[0]) ?? notices[0]
  notice?.parentElement.prepend(notice)
  addEventListener('load', () => {
    if (notice && !('shellOf' in window)) notice.style.animationDelay = '0s'
  })
}
