/*
 * Types messages into the conversation example and compares the markup that ends up in the page,
 * then presses the feedback buttons under an answer and reads the reports they send.
 */
import { expect, test } from '../support'

test.beforeEach(async ({ page }) => {
  await page.goto('/control_gallery.html?only=conversation')
})

test('a message shows its formatting, and nothing in it runs or reaches beyond it', async ({ page, expectFailure }) => {
  expectFailure(/inline event handler violates/) // of the messages, while they are cleaned
  // Each pair is what is typed and what must be left in the page. Plain formatting and double
  // spaces stay; handlers, scripts, styles, classes and javascript links go. A form loses its
  // fields but keeps its text.
  const messages = [
    ['<b>Two</b> haircuts  and<br>a wash', '<b>Two</b> haircuts  and<br>a wash'],
    ['<img src="/x.png" onerror="document.title = 1">', '<img src="/x.png">'],
    ['<script>document.title = 1</script><p onclick="x()">Hello</p>', '<p>Hello</p>'],
    ['<a href="javascript:x()">here</a>', '<a target="_blank" rel="noopener noreferrer">here</a>'],
    ['<div style="position:fixed;inset:0" class="van-overlay">Sign in</div>', '<div>Sign in</div>'],
    ['<form action="https://elsewhere.example"><input name="password">Sign in</form>', 'Sign in'],
  ]
  for (const [markup, clean] of messages) {
    await page.getByLabel('Question').fill(markup!)
    await page.getByRole('button', { name: 'Ask' }).click()
    const question = page.locator('.conversation-block .user .text').last()
    // The markup below is read once, without retries, so the message has to be drawn first.
    await expect(question).toBeInViewport()
    expect(await question.innerHTML()).toBe(clean)
  }
  // The image handler and the script above would both set the title to 1 if they ran.
  expect(await page.title()).not.toBe('1')
})

test('answers take feedback, questions none', async ({ page }) => {
  const block = page.locator('.conversation-block')
  await expect(block.locator('.feedback-bar')).toHaveCount(1)
  // Pressing the same button twice takes the feedback back, so the second report has the value 0.
  for (const name of ['Good answer', 'Good answer', 'Bad answer', 'Try again']) {
    await block.getByRole('button', { name }).click()
  }
  await expect(page.getByTestId('reports').locator('.van-cell__value')).toHaveText(
    JSON.stringify([
      { index: 1, type: 'like', value: 1 },
      { index: 1, type: 'like', value: 0 },
      { index: 1, type: 'diss', value: -1 },
      { index: 1, type: 'reAnswer' },
    ]),
  )
  await expect(page.locator('.feedback-bar').last().getByRole('button')).toHaveCount(1)
})
