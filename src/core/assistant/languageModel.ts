/*
 * Sends a prompt and its context, as one user message, to Gemini and reduces the reply to a flag
 * with a text. A missing key is answered before any request is made. From there on, whatever is
 * thrown ends in one catch that turns it into an answer, so callers check `ok` instead of
 * catching.
 */
import { settings } from '@/core/requests/settings'

export interface ModelSettings {
  geminiApiKey?: string
  geminiModel: string
  /** Milliseconds a question may take. */
  timeoutMs: number
}

export interface ModelAnswer {
  ok: boolean
  text: string
}

interface ModelReply {
  candidates?: { content?: { parts?: { text?: string }[] } }[]
}

const notSetUp =
  'The Gemini API key is not configured. It can be set as "languageModelKey" in settings.js or passed as geminiApiKey to initAIService.'

/** Asks the outside language model. Every failure is an answer that says what happened. */
export async function askLanguageModel(
  prompt: string,
  context: object,
  { geminiApiKey, geminiModel, timeoutMs }: ModelSettings,
): Promise<ModelAnswer> {
  const key = geminiApiKey || settings.languageModelKey
  if (!key) return { ok: false, text: notSetUp }
  try {
    // However many slashes end the address, even none, exactly one is left before the path.
    const base = settings.languageModelAddress.replace(/\/*$/, '/')
    const response = await fetch(
      `${base}v1beta/models/${encodeURIComponent(geminiModel)}:generateContent?key=${encodeURIComponent(key)}`,
      {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({
          contents: [{ role: 'user', parts: [{ text: `${prompt}\n\nContext:\n${JSON.stringify(context, null, 2)}` }] }],
        }),
        signal: AbortSignal.timeout(timeoutMs),
      },
    )
    // fetch also resolves for a status such as 404, so it is thrown here to reach the catch. A
    // body that can't be read still leaves the status in the message.
    if (!response.ok) throw new Error(`Gemini error ${response.status}: ${await response.text().catch(() => '')}`)
    const { candidates } = (await response.json()) as ModelReply
    const text = (candidates?.[0]?.content?.parts ?? [])
      .map((part) => part.text ?? '')
      .join('\n')
      .trim()
    return text ? { ok: true, text } : { ok: false, text: 'Gemini returned no content.' }
  } catch (error) {
    // AbortSignal.timeout rejects with an error of the name TimeoutError.
    const { name, message } = error as Error
    return {
      ok: false,
      text: `Gemini request failed: ${name === 'TimeoutError' ? 'Gemini request timed out' : message}`,
    }
  }
}
