/*
 * Answers what a user types to the assistant. `handleUserInput` classifies the text, and
 * `answerTo` turns the intent into a message and perhaps an action, or asks the language model. An
 * action is plain data until `executeAction` carries it out through the router, a registered
 * function or the store. What the application provides is kept in module variables, so
 * `initAIService` has to run first, and all callers share one assistant.
 */
import type { Router } from 'vue-router'
import { stored } from '@/core/storage/stored'
import { chooseTheme, themeName } from '@/core/app/theme'
import { classifyIntent, isModelQuestion, plain, type Intent } from './intents'
import { askLanguageModel, type ModelAnswer, type ModelSettings } from './languageModel'

/** A screen that the assistant can open, and the words that mean it. */
interface AssistantRoute {
  /**
   * Navigation goes by the name where there is one, and falls back on the path.
   */
  name?: string
  path: string
  aliases?: string[]
}

type Action = (args: Record<string, unknown>) => Promise<unknown>
export type AssistantActionRegistry = Record<string, Action>

/**
 * `answerTo` makes the first two kinds; one for the store can be handed to `executeAction`
 * directly.
 */
type ActionDescriptor =
  | {
      type: 'navigate'
      payload: {
        name?: string
        path?: string
        params?: Record<string, string>
        query?: Record<string, string>
        replace?: boolean
        back?: true
      }
    }
  | { type: 'custom'; payload: { actionId: string; args?: Record<string, unknown> } }
  | { type: 'store'; payload: { method?: string; key: string; payload?: unknown } }

interface AssistantContext {
  route: { name: unknown; path: string | null; params: object; meta: object } | null
  provided: unknown
  timestamp: string
}

export interface AssistantReply {
  text: string
  actions: ActionDescriptor[]
  suggestions: string[]
  context: AssistantContext
}

interface AssistantOptions {
  router?: Router
  store?: object
  /**
   * Its keys count as words for their screens, like the aliases, and an intent's `target` is
   * looked up among them.
   */
  routeMap?: Record<string, AssistantRoute>
  /** The user's context, sent to the language model with each question. */
  getContext?: () => unknown
  actionRegistry?: AssistantActionRegistry
  config?: Partial<ModelSettings>
  geminiApiKey?: string
}

const version = '2.0.0'
/**
 * The starting values; `initAIService` changes this object in place.
 */
const model: ModelSettings = { geminiModel: 'gemini-1.5-flash', timeoutMs: 15_000 }
let given: AssistantOptions = {}
let actions: AssistantActionRegistry = {}

/** Connects the assistant to the application it runs in. */
export function initAIService(options: AssistantOptions = {}): { ready: true; version: string } {
  given = options
  // A new object, so that `registerAction` leaves the defaults as they are. An action given under
  // a default's id replaces it, and a second call drops whatever was registered in between.
  actions = { ...defaultActions, ...options.actionRegistry }
  // These are merged, so settings of an earlier call stay unless they are given again.
  // `geminiApiKey` goes before a key in `config`, but an empty one overwrites nothing.
  Object.assign(model, options.config, options.geminiApiKey ? { geminiApiKey: options.geminiApiKey } : {})
  return { ready: true, version }
}

export function registerAction(id: string, action: Action): boolean {
  // The check at run time serves callers that pass unchecked values. An id that is already taken
  // gets the new action.
  if (!id || typeof action !== 'function') return false
  actions[id] = action
  return true
}

/** Whether this device shows the assistant: it does unless it was switched off. */
export function isAssistantEnabled(): boolean {
  try {
    // The stored text is read as JSON: "false" switches the assistant off, nothing stored counts
    // as "true", and a text that can't be parsed leaves it on.
    return Boolean(JSON.parse(stored.isAssistantOn.get() ?? 'true'))
  } catch {
    return true
  }
}

/** Returns a message. With `execute` it also does what was asked. */
export async function handleUserInput(typed: string, { execute = false } = {}): Promise<AssistantReply> {
  // Taken before anything runs, so the suggestions and the returned context belong to the screen
  // on which the user typed, not to the one that opens.
  const context = buildContext()
  const intent = classifyIntent(typed)
  const { text, action } = await answerTo(intent, typed, context)
  // Without `execute` the action is merely returned, and the caller can pass it to `executeAction`
  // later.
  if (action && (execute || isStepBack(action))) await executeAction(action)
  return { text, actions: action ? [action] : [], suggestions: suggestionsFor(context), context }
}

export async function askModel(prompt: string, { context = {} }: { context?: object } = {}): Promise<ModelAnswer> {
  return askLanguageModel(prompt, context, model)
}

/** Carries out the action of an answer. Never throws: a failure is returned as the answer's text. */
export async function executeAction(action: ActionDescriptor): Promise<unknown> {
  try {
    // Each branch awaits its result here: returned as a bare promise, a rejection would get past
    // the `catch`.
    if (action.type === 'navigate') return await navigate(action.payload)
    if (action.type === 'custom') return await runCustom(action.payload)
    if (action.type === 'store') return await callStore(action.payload)
    return { warn: 'Unknown action descriptor' }
  } catch (error) {
    return { error: (error as Error).message || 'Action execution failed' }
  }
}

/** Finds the screen that a text mentions. */
export function resolveRoute(typed: string): AssistantRoute | null {
  const text = plain(typed)
  // The first entry of the map with a matching word wins, so the order of the map matters. Parts
  // of words count: "debtor" is found in "open debtors". No alias may be empty, since every text
  // contains the empty one.
  const known = Object.entries(given.routeMap ?? {}).find(([key, { aliases = [] }]) =>
    [...aliases, key].some((word) => text.includes(plain(word))),
  )
  return known?.[1] ?? wellKnown.find(([words]) => words.test(text))?.[1] ?? null
}

export function suggestionsFor({ route }: Pick<AssistantContext, 'route'>): string[] {
  // Name and path are searched together: the login screen has the path "/", and only its name
  // tells what it is.
  const place = `${String(route?.name ?? '')} ${route?.path ?? ''}`.toLowerCase()
  // The last row matches any text, so there is a result even without a route.
  return suggestions.find(([words]) => words.test(place))![1]
}

export function buildContext(): AssistantContext {
  // Without a router the route is null, and the suggestions are the general ones.
  const route = given.router?.currentRoute.value
  return {
    route: route
      ? { name: route.name ?? null, path: route.path || route.fullPath || null, params: route.params, meta: route.meta }
      : null,
    provided: given.getContext?.() ?? null,
    timestamp: new Date().toISOString(),
  }
}

/**
 * Asked after the application's own `routeMap`. The first match wins: "customer login" opens the
 * debtors, because their row stands before that of the login.
 */
const wellKnown: [RegExp, AssistantRoute][] = [
  [/stock|inventory/, { name: 'stock', path: '/stock' }],
  [/debtor|customer|client/, { name: 'debtor-search', path: '/debtor-search' }],
  [/login|sign ?in/, { name: 'login', path: '/' }],
  // The stock dashboard is where every employee begins.
  [/dashboard|home|main/, { name: 'stock', path: '/stock' }],
]

/**
 * Tested from top to bottom against a place in small letters. The empty pattern matches everything
 * and has to stay last, or the rows below it would not be reached.
 */
const suggestions: [RegExp, string[]][] = [
  [/stock/, ['Search stock for an item', 'Edit stock quantity', 'Create a new purchase order']],
  [/debtor/, ['Show debtor balance', 'Send a payment reminder', 'View recent transactions']],
  [/login/, ['Help with login', 'Reset my password']],
  [/(?:)/, ['Open dashboard', 'Go to stock', 'Open debtors']],
]

/**
 * Each intent that `answerTo` doesn't handle itself needs its text here. The type is partial, so
 * the compiler won't report one that is absent.
 */
const fixedTexts: Partial<Record<Intent['type'], string>> = {
  NAVIGATE_FORWARD:
    'Forward navigation is not always supported, but I can open a specific page for you. What would you like to open?',
  GREET: 'Hello! How can I assist you today?',
  GOODBYE: 'Goodbye! Feel free to chat again if you need assistance.',
  HELP: 'I can navigate across the app, perform quick actions, and answer questions. Try: "Open Stock", "Toggle dark mode", or ask me a question.',
}

const actionTexts: Record<string, string> = {
  logout: 'Logging you out.',
  toggleDarkMode: 'Toggling dark mode.',
  assistForm: 'I can help fill the current form. Tell me the field and value.',
}

const defaultActions: AssistantActionRegistry = {
  toggleDarkMode: async () => {
    // `chooseTheme` also stores the theme, so this counts as the user's own choice and ends the
    // following of the device.
    chooseTheme(themeName.value === 'dark' ? 'light' : 'dark')
    return { ok: true }
  },
  // A form that listens on the window finds the typed message and the context in the event's
  // `detail`.
  assistForm: async (detail) => ({ ok: window.dispatchEvent(new CustomEvent('ai:assistForm', { detail })) }),
}

async function answerTo(
  intent: Intent,
  typed: string,
  context: AssistantContext,
): Promise<{ text: string; action?: ActionDescriptor }> {
  const { type, target, actionId } = intent
  if (type === 'NAVIGATE_BACK') {
    return given.router
      ? { text: 'Navigating back.', action: { type: 'navigate', payload: { back: true } } }
      : { text: 'I can navigate back if a router is connected.' }
  }
  if (type === 'NAVIGATE') {
    // A target is looked up as a key of `routeMap` alone. Without one the text itself is searched,
    // and there `wellKnown` helps out.
    const route = target ? given.routeMap?.[target] : resolveRoute(typed)
    if (!route) return { text: 'Tell me which page to open (e.g., Stock, Debtors, Dashboard).' }
    return {
      text: `Opening ${route.name ?? route.path}.`,
      action: { type: 'navigate', payload: { name: route.name, path: route.path } },
    }
  }
  if (type === 'ACTION') {
    // The action gets the text as it was typed, since the intent holds no more than the action's
    // id.
    return {
      text: actionTexts[actionId!] ?? 'Running the requested action.',
      action: { type: 'custom', payload: { actionId: actionId!, args: { message: typed, context } } },
    }
  }
  if (type !== 'UNKNOWN') return { text: fixedTexts[type]! }
  // Keeps texts such as "bananas" from costing a request to the model.
  if (!isModelQuestion(typed))
    return { text: "I'm not sure I understand. Could you please rephrase your question or provide more details?" }
  // A request that failed also comes back as text, such as "Gemini request failed: …", and is
  // shown like an answer.
  return { text: (await askModel(typed, { context })).text || 'I could not get a response right now.' }
}

/** "Go back" runs without a delay, since there is no answer to read first. */
const isStepBack = (action: ActionDescriptor) => action.type === 'navigate' && action.payload.back

async function navigate({
  name,
  path,
  params,
  query,
  replace,
  back,
}: Extract<ActionDescriptor, { type: 'navigate' }>['payload']): Promise<unknown> {
  const { router } = given
  if (!router) return { warn: 'Router not available or navigation failed; descriptor returned.' }
  // Returns at once, without waiting for the former screen to appear.
  if (back) return router.back()
  // The router's functions don't depend on `this`, so they can be taken off it.
  const go = replace ? router.replace : router.push
  try {
    // An action has to bring a name or a path. Params go with a name only, because the router
    // ignores them beside a path.
    return await go(name ? { name, params, query } : { path: path!, query })
  } catch {
    // A name that the router doesn't know throws, and the path gets a second try, without params
    // and query. If that fails too, `executeAction` reports it.
    return path ? go({ path }) : { warn: 'Router not available or navigation failed; descriptor returned.' }
  }
}

async function runCustom({
  actionId,
  args = {},
}: Extract<ActionDescriptor, { type: 'custom' }>['payload']): Promise<unknown> {
  // Looks at own properties only, so that an id such as "toString" isn't taken for an action.
  return Object.hasOwn(actions, actionId) ? actions[actionId]!(args) : { warn: `Action ${actionId} not registered.` }
}

async function callStore({
  method = 'dispatch',
  key,
  payload,
}: Extract<ActionDescriptor, { type: 'store' }>['payload']): Promise<unknown> {
  // The method is called apart from its store, so it must not rely on `this`. The default suits a
  // store with `dispatch(key, payload)`, as in Vuex.
  const run = (given.store as Record<string, unknown> | undefined)?.[method]
  return typeof run === 'function'
    ? run(key, payload)
    : { warn: 'Store not available; store action descriptor returned.' }
}
