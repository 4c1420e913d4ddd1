/** Where the browser finds a file that pages call by its place in the app's package. */
export const packageFile = (url: string) => url.replace(/^widget:\/\//, import.meta.env.BASE_URL)
