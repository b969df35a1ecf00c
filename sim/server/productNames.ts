/** The models of each product, in the order of the names below. */
const products = [
  ['R600'],
  ['QL461', 'QL461A', 'QL461E', 'QL471A'],
  ['K650T-2', 'K650TVS-2', 'K650TVS-3'],
  ['W540A'],
  ['km350'],
  ['W318T', 'W319T'],
  ['W672M'],
  ['G730', 'G736T'],
  ['QL438B'],
  ['RV2260-5', 'RV2260-7'],
  ['td640b', 'td650w'],
  ['R6452W'],
  ['FJR350'],
]

/**
 * Each text holds thirteen names, one for each row of `products` and in the same order. Only the
 * position links a name to its models, so a new product needs a name at the same place in every
 * language, and a missing one would shift all names after it. The separator is a comma and a
 * space, in the Chinese, Japanese and Korean texts too, so no name may contain it.
 */
const names = {
  en_us:
    'Smart Mattress, Bedside Lamp, Sleep Monitor, Smart Pillow, Latex Pillow, Health Pillow, Music Pillow, Clip-on Monitor, Music Lamp, Aroma Lamp, Clock Lamp, Bedding Module, Motion Bed',
  zh_cn:
    '智能床垫, 床头灯, 睡眠监测仪, 智能枕, 乳胶枕, 健康枕, 音乐枕, 枕扣, 音乐灯, 香薰灯, 时钟灯, 床品模块, 智能电动床',
  zh_tw:
    '智能床墊, 床頭燈, 睡眠監測器, 智能枕, 乳膠枕, 健康枕, 音樂枕, 枕扣, 音樂燈, 香薰燈, 時鐘燈, 寢具模組, 智能電動床',
  zh_hk:
    '智能床墊, 床頭燈, 睡眠監測器, 智能枕, 乳膠枕, 健康枕, 音樂枕, 枕扣, 音樂燈, 香薰燈, 時鐘燈, 寢具模組, 智能電動床',
  ja: 'スマートマットレス, ベッドサイドランプ, 睡眠モニター, スマート枕, ラテックス枕, 健康枕, 音楽枕, クリップ型モニター, ミュージックランプ, アロマランプ, クロックランプ, 寝具モジュール, 電動ベッド',
  ko: '스마트 매트리스, 침대 램프, 수면 모니터, 스마트 베개, 라텍스 베개, 건강 베개, 음악 베개, 클립형 모니터, 음악 램프, 아로마 램프, 시계 램프, 침구 모듈, 모션 베드',
  cs: 'Chytrá matrace, Noční lampa, Monitor spánku, Chytrý polštář, Latexový polštář, Zdravotní polštář, Hudební polštář, Klipový monitor, Hudební lampa, Aroma lampa, Lampa s hodinami, Ložní modul, Polohovací postel',
  de: 'Smarte Matratze, Nachttischlampe, Schlafmonitor, Smartes Kissen, Latexkissen, Gesundheitskissen, Musikkissen, Clip-Monitor, Musiklampe, Duftlampe, Uhrenlampe, Bettmodul, Motorbett',
  es: 'Colchón inteligente, Lámpara de noche, Monitor de sueño, Almohada inteligente, Almohada de látex, Almohada de salud, Almohada musical, Monitor de clip, Lámpara musical, Lámpara aromática, Lámpara con reloj, Módulo de cama, Cama articulada',
  fr: 'Matelas connecté, Lampe de chevet, Moniteur de sommeil, Oreiller connecté, Oreiller en latex, Oreiller santé, Oreiller musical, Moniteur à clip, Lampe musicale, Lampe à arômes, Lampe horloge, Module de literie, Lit motorisé',
  it: 'Materasso smart, Lampada da comodino, Monitor del sonno, Cuscino smart, Cuscino in lattice, Cuscino salute, Cuscino musicale, Monitor a clip, Lampada musicale, Lampada aromatica, Lampada con orologio, Modulo letto, Letto motorizzato',
  nl: 'Smartmatras, Bedlamp, Slaapmonitor, Smartkussen, Latexkussen, Gezondheidskussen, Muziekkussen, Slaapknop, Muzieklamp, Aromalamp, Kloklamp, Bedmodule, Motorbed',
  pt: 'Colchão inteligente, Luminária de cabeceira, Monitor de sono, Travesseiro inteligente, Travesseiro de látex, Travesseiro de saúde, Travesseiro musical, Monitor de clipe, Luminária musical, Luminária aromática, Luminária com relógio, Módulo de cama, Cama articulada',
  ru: 'Умный матрас, Прикроватная лампа, Монитор сна, Умная подушка, Латексная подушка, Подушка для здоровья, Музыкальная подушка, Монитор-клипса, Музыкальная лампа, Аромалампа, Лампа с часами, Модуль для постели, Кровать с приводом',
  tr: 'Akıllı Yatak, Başucu Lambası, Uyku Monitörü, Akıllı Yastık, Lateks Yastık, Sağlık Yastığı, Müzikli Yastık, Klipsli Monitör, Müzikli Lamba, Aroma Lambası, Saatli Lamba, Yatak Modülü, Hareketli Yatak',
}

/** Products with several models get the model in their name. */
function namesIn(language: keyof typeof names) {
  // The index in this list equals the index of the product row, which is used as `sort` below.
  const words = names[language].split(', ')
  // The key keeps the spelling of the model, while the visible name has it in capitals. In
  // English, 'td640b' gives the key 'td640b_pname' with the name 'Clock Lamp TD640B', because its
  // row has two models. 'R600' is alone in its row, so 'R600_pname' is just 'Smart Mattress'.
  const entries = products.flatMap((models, sort) =>
    models.map((model) => [
      `${model}_pname`,
      models.length > 1 ? `${words[sort]} ${model.toUpperCase()}` : words[sort],
    ]),
  )
  // The entries are typed as lists of strings, not as pairs, so TypeScript can't derive the type
  // of the values and the cast supplies it. If a model stood in two rows, the later row would win,
  // since both would have the same key.
  return Object.fromEntries(entries) as Record<string, string>
}

/** The product names, by language. */
export const copyInfo = () =>
  Object.fromEntries(Object.keys(names).map((language) => [language, namesIn(language as keyof typeof names)]))
