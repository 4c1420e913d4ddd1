// Runs right after the app's own script. If that could not be loaded, this says so, in the user's language.
if (!('shellOf' in window)) {
  let locale = navigator.language
  try {
    if (localStorage.getItem('app_locale_mode') === 'manual') locale = localStorage.getItem('app_locale') ?? locale
  } catch {
    // The browser refuses its storage: the device's language will do.
  }
  const notices = [...document.querySelectorAll('.failure')]
  const find = (code) => notices.find(({ lang }) => lang === code || lang.startsWith(`${code}-`))
  const notice = find(locale) ?? find(locale.split('-')[0]) ?? notices[0]
  notice.style.animationDelay = '0s'
  notice.parentElement.prepend(notice)
}
