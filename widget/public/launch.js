// The notice that the app could not be loaded shows when the app's own script is long in coming. Here it gets the user's
// language, and shows at once when that script has failed or the browser is too old for it. Old browsers read this file
// too, so it keeps to the syntax of their time.
;(function () {
  var locale = navigator.language
  try {
    if (localStorage.getItem('app_locale_mode') === 'manual') locale = localStorage.getItem('app_locale') || locale
  } catch (error) {
    console.warn('The stored language is unreadable, so the device decides:', error)
  }
  function find(code) {
    return document.querySelector('.failure[lang|="' + code + '"]')
  }
  var notice = find(locale) || find(locale.split('-')[0]) || document.querySelector('.failure')
  if (!notice) return
  notice.parentNode.insertBefore(notice, notice.parentNode.firstChild)
  var isOld = !window.AbortSignal || !('timeout' in AbortSignal) // `shell/main.ts` asks the same
  if (isOld) notice.textContent = notice.getAttribute('data-old')
  addEventListener('load', function () {
    if (isOld || !('shellOf' in window)) notice.style.animationDelay = '0s'
  })
})()
