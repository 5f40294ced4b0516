/*
 * Runs the home measurement alone, on a test gateway that serves `/tmp/p1/dist` and a Chromium of
 * its own, and prints the result. The `app` object offers the measurement a gateway, its address,
 * the browser and a way to open a phone. Meanwhile an opened page logs its number of cards, scroll
 * position, scroll height and end-of-list text every two seconds.
 */
import { chromium } from 'playwright-core'
import { startTestGateway } from '/work/main/gateway/testing'
import { measureHome } from '/work/main/scripts/bench/home'
const gateway = await startTestGateway({ app: '/tmp/p1/dist' })
const browser = await chromium.launch({ executablePath: '/usr/bin/chromium' })
const app = { gateway, address: gateway.address, browser, async openPhone() {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, reducedMotion:'reduce' })
  const page = await context.newPage(); await page.goto(gateway.address)
  // Before the home page stands, its elements are missing and the expression throws; the catch
  // makes that an empty line.
  page.on('pageerror',e=>console.log(e.message)); setInterval(async()=>{console.log(await page.evaluate("[document.querySelectorAll('.material-card').length, document.querySelector('.home-page .vy-scroll__area').scrollTop, document.querySelector('.home-page .vy-scroll__area').scrollHeight, document.querySelector('.list-end').textContent].join()").catch(()=>''))},2000); return { page, async signIn(p:any) { await page.getByLabel('手机号').fill(p.mobile); await page.getByLabel('密码').fill(gateway.password); await page.getByRole('button', { name: '登录' }).click(); await page.getByRole('button', { name: '云媒体' }).waitFor() } }
}}
try { console.log(await measureHome(app as any)) } finally { await browser.close(); await gateway.close() }
