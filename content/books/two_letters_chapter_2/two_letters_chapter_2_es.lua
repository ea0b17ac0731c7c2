-- Tenga la bondad, capítulo 3: Tres golpes
function start()
  dialogs.SaveProgress("start")
  dialogs.HeroClothChange("MAINHERO", "main_casual")
  await(dialogs.StartMusic("calm_evening"))
  await(dialogs.StartAmbient("city_rain"))
  await(dialogs.ShowBackground("flat_night", false, ""))
  await(dialogs.ShowReferencePath({
    { id="her_evening", nextBlock=showDialog1, noCons=true },
    { id="his_evening", nextBlock=hisEvening, noCons=true } }))
end

function hisEvening()
  dialogs.SaveProgress("hisEvening")
  await(dialogs.ChangePov("Leo"))
  return showDialog1()
end

-- Leo's door, a minute later
function showDialog1()
  dialogs.SaveProgress("showDialog1")
  await(dialogs.ShowDialog("Sigo furiosa contigo. Toca.", "MAINHERO", "default", "Left"))
  return showDialog2()
end

function showDialog2()
  dialogs.SaveProgress("showDialog2")
  await(dialogs.ShowDialog("¿Ahora? Es casi medianoche.", "Leo", "surprised", "Right"))
  return showDialog3()
end

function showDialog3()
  dialogs.SaveProgress("showDialog3")
  await(dialogs.ShowDialog("Ya nos han echado a los dos. ¿Qué más nos pueden hacer?", "MAINHERO", "default", "Left"))
  return showDialog4()
end

function showDialog4()
  dialogs.SaveProgress("showDialog4")
  await(dialogs.ShowDialog("Tú allí y yo aquí. Solo te conozco con una pared en medio.", "MAINHERO", "default", "Left"))
  return showDialog5()
end

function showDialog5()
  dialogs.SaveProgress("showDialog5")
  await(dialogs.ShowDialog("[thought]Seis semanas intentando no escuchar. ¿Y ahora qué escucho?", "MAINHERO", "default", "Left", {
    { id=1, type="Free", text="Los fallos.", nextBlock=showDialog6,
      rem="heard_mistakes", consequence="Solo encontrarás uno." },
    { id=2, type="Free", text="A él.", nextBlock=showDialog6,
      rem="heard_him", consequence="Lo encontrarás." } }))
end

function showDialog6()
  dialogs.SaveProgress("showDialog6")
  await(dialogs.StopMusic())
  await(dialogs.StopAmbient())
  await(dialogs.ShowMiddleDialog("Toca. Por primera vez, no esperas a que pare."))
  return showDialog7()
end

function showDialog7()
  dialogs.SaveProgress("showDialog7")
  await(dialogs.ShowDialog("«(Alguien sube una escalera a oscuras, con un vaso lleno)».", "MAINHERO", "default", "Left"))
  return showDialog8()
end

function showDialog8()
  dialogs.SaveProgress("showDialog8")
  await(dialogs.ShowDialog("«(En el tercer rellano se encuentra a un viejo amigo. No derrama ni una gota)».", "MAINHERO", "smile", "Left"))
  return showDialog9()
end

function showDialog9()
  dialogs.SaveProgress("showDialog9")
  await(dialogs.ShowDialog("«(Está ante la puerta. Levanta la mano para llamar)».", "MAINHERO", "sad", "Left"))
  return showDialog10()
end

function showDialog10()
  dialogs.SaveProgress("showDialog10")
  await(dialogs.StartMusic("calm_evening"))
  await(dialogs.ShowDialog("Has metido esto por debajo de mi puerta. ¿Cómo sabes lo de la escalera?", "Leo", "surprised", "Right"))
  return showDialog11()
end

function showDialog11()
  dialogs.SaveProgress("showDialog11")
  await(dialogs.ShowDialog("Porque se oye. Solo falta el final. Nunca tocas la última nota.", "MAINHERO", "smile", "Left"))
  return showDialog12()
end

function showDialog12()
  dialogs.SaveProgress("showDialog12")
  await(dialogs.ShowDialog("La toco siempre. La aguanto ocho segundos.", "Leo", "surprised", "Right"))
  return showDialog13()
end

function showDialog13()
  dialogs.SaveProgress("showDialog13")
  await(dialogs.StopMusic())
  await(dialogs.ShowDialog("[thought]Ocho segundos. Los he contado todas las noches, esperando una nota.", "MAINHERO", "surprised", "Left"))
  return showDialog14()
end

function showDialog14()
  dialogs.SaveProgress("showDialog14")
  await(dialogs.ShowDialog("¿A qué suena?", "Leo", "sad", "Right", {
    { id=1, type="Free", text="A nada, Leo.", nextBlock=showDialog15,
      rem="note_truth", consequence="Leo sabe que no le ahorras la verdad." },
    { id=2, type="Free", text="A pájaros.", nextBlock=showDialog16,
      rem="note_birds", consequence="Leo ha leído tu carta con mucha atención." } }))
end

function showDialog15()
  dialogs.SaveProgress("showDialog15")
  dialogs.GiveLovePoints("Leo", 1)
  await(dialogs.ShowDialog("A nada. Y yo, todas las noches, ocho segundos agarrado a nada.", "Leo", "sad", "Right"))
  return showDialog17()
end

function showDialog16()
  dialogs.SaveProgress("showDialog16")
  await(dialogs.ShowDialog("Tú dices «pájaros» cuando son máquinas.", "Leo", "sad", "Right"))
  return showDialog17()
end

function showDialog17()
  dialogs.SaveProgress("showDialog17")
  await(dialogs.ShowDialog("El sábado tengo que tocarla en el teatro. Solo, bajo el foco, ante trescientas personas.", "Leo", "sad", "Right"))
  return showDialog18()
end

function showDialog18()
  dialogs.SaveProgress("showDialog18")
  await(dialogs.ShowDialog("¡Pero si los subtítulos los hago yo! A ver, ¿dónde vive esa nota?", "MAINHERO", "surprised", "Left"))
  return showDialog19()
end

function showDialog19()
  dialogs.SaveProgress("showDialog19")
  await(dialogs.ShowDialog("Arriba del todo. El dedo apenas roza la cuerda. Un pelo más allá, y es aire.", "Leo", "default", "Right"))
  return showDialog20()
end

function showDialog20()
  dialogs.SaveProgress("showDialog20")
  await(dialogs.ShowDialog("Pues vete allí y búscala. Cuando suene, doy un golpe.", "MAINHERO", "default", "Left"))
  return showDialog21()
end

function showDialog21()
  dialogs.SaveProgress("showDialog21")
  await(dialogs.ShowDialog("Uno solo, por favor. En el tercero te adelantas.", "Leo", "smile", "Right"))
  return showDialog22()
end

-- The wall, all night
function showDialog22()
  dialogs.SaveProgress("showDialog22")
  await(dialogs.ShowMiddleDialog("La una: aire. Las dos: aire. La gata cena en los dos pisos y se va a dormir."))
  return showDialog23()
end

function showDialog23()
  dialogs.SaveProgress("showDialog23")
  await(dialogs.ShowEffect("flash"))
  await(dialogs.ShowMiddleDialog("Las tres y diez. Una nota fina como una aguja, e igual de brillante. Das un golpe."))
  return showDialog24()
end

function showDialog24()
  dialogs.SaveProgress("showDialog24")
  await(dialogs.StartMusic("calm_evening"))
  await(dialogs.ShowDialog("¡Y contesta! Tres golpes. Está contento.", "MAINHERO", "smile", "Left", {
    { id=1, type="Free", text="Buenas noches, vecino.", nextBlock=showDialog26 },
    { id=2, type="RewardVideo", text="Otra vez. Solo para mí.", nextBlock=showDialog25 } }))
end

function showDialog25()
  dialogs.SaveProgress("showDialog25")
  await(dialogs.ShowMiddleDialog("La toca otra vez, desde el primer escalón. Esta vez no apuntas nada."))
  return showDialog26()
end

-- Saturday
function showDialog26()
  dialogs.SaveProgress("showDialog26")
  await(dialogs.ShowBackground("flat_night", false, ""))
  await(dialogs.ShowDialog("[thought]Sábado. La de los subtítulos está a oscuras. Nadie ve lo que lleva puesto.", "MAINHERO", "default", "Left"))
  return showDialog27()
end

function showDialog27()
  dialogs.SaveProgress("showDialog27")
  await(dialogs.HeroClothBranch("MAINHERO", {
    {
      name="main_casual", price=0, nextBlock=showDialog28,
      desc="Invisible, como está mandado.", rem="wore_casual" },
    {
      name="main_dress_red", price=0, nextBlock=showDialog29,
      desc="Se ve bien desde un escenario.", rem="wore_red" },
    {
      name="main_evening_emerald", price=20, nextBlock=showDialog30,
      desc="Para una noche con última nota.", rem="wore_emerald" } }))
end

function showDialog28()
  dialogs.SaveProgress("showDialog28")
  await(dialogs.ShowDialog("[thought]Invisible. Tengo nueve años de práctica.", "MAINHERO", "smile", "Left"))
  return showDialog31()
end

function showDialog29()
  dialogs.SaveProgress("showDialog29")
  await(dialogs.ShowDialog("[thought]Rojo. Si se pierde ahí arriba, sabrá adónde mirar.", "MAINHERO", "smile", "Left"))
  return showDialog31()
end

function showDialog30()
  dialogs.SaveProgress("showDialog30")
  await(dialogs.ShowDialog("[thought]A oscuras no lo verá nadie. Pero me sentaré de otra manera.", "MAINHERO", "flirty", "Left"))
  return showDialog31()
end

-- The theatre
function showDialog31()
  dialogs.SaveProgress("showDialog31")
  await(dialogs.StartAmbient("cafe_murmur"))
  await(dialogs.StartMusic("waltz"))
  await(dialogs.ShowBackground("theatre_stage", false, ""))
  await(dialogs.ShowDialog("¡Tú debes de ser la pared!", "Adam", "surprised", "Right"))
  return showDialog32()
end

function showDialog32()
  dialogs.SaveProgress("showDialog32")
  await(dialogs.ShowDialog("Soy Adam. Me siento al lado de Leo. Cuando nos toca entrar, le doy un pisotón.", "Adam", "smile", "Right"))
  return showDialog33()
end

function showDialog33()
  dialogs.SaveProgress("showDialog33")
  await(dialogs.ShowDialog("Así que lo sabes.", "MAINHERO", "default", "Left"))
  return showDialog34()
end

function showDialog34()
  dialogs.SaveProgress("showDialog34")
  await(dialogs.ShowDialog("¿El qué? Soy torpe, nada más. Desde hace dos años.", "Adam", "smile", "Right"))
  return showDialog35()
end

function showDialog35()
  dialogs.SaveProgress("showDialog35")
  await(dialogs.ShowDialog("Tengo la peor butaca del teatro. No se ve el escenario. Solo se te ve a ti.", "Noah", "flirty", "Right", {
    { id=1, type="Free", text="Pues tendrás que mirarme a mí.", nextBlock=showDialog36 },
    { id=2, type="Free", text="Pues lee. Valdrá la pena.", nextBlock=showDialog37 } }))
end

function showDialog36()
  dialogs.SaveProgress("showDialog36")
  dialogs.GiveLovePoints("Noah", 2)
  await(dialogs.ShowDialog("Eso esperaba. Hasta me he limpiado las gafas. Y no llevo gafas.", "Noah", "flirty", "Right"))
  return showDialog38()
end

function showDialog37()
  dialogs.SaveProgress("showDialog37")
  dialogs.GiveLovePoints("Leo", 2)
  await(dialogs.ShowDialog("Llevo años leyéndote. Lo que pasa es que nunca firmas.", "Noah", "smile", "Right"))
  return showDialog38()
end

function showDialog38()
  dialogs.SaveProgress("showDialog38")
  await(dialogs.ShowDialog("Al fondo hay otra pantalla. Solo se ve desde el escenario. Esta noche es mi oído.", "Leo", "default", "Right"))
  return showDialog39()
end

function showDialog39()
  dialogs.SaveProgress("showDialog39")
  await(dialogs.ShowDialog("Si la nota no está, escríbelo. Nada de pájaros.", "Leo", "sad", "Right"))
  return showDialog40()
end

function showDialog40()
  dialogs.SaveProgress("showDialog40")
  await(dialogs.ShowDialog("Y si está, lleva una fermata.", "Leo", "default", "Right"))
  return showDialog41()
end

function showDialog41()
  dialogs.SaveProgress("showDialog41")
  await(dialogs.ShowDialog("Aguanta hasta que alguien te suelte. Lo sé. Le damos de cenar a una.", "MAINHERO", "smile", "Left"))
  return showDialog42()
end

-- The last note
function showDialog42()
  dialogs.SaveProgress("showDialog42")
  await(dialogs.StopMusic())
  await(dialogs.StopAmbient())
  await(dialogs.ShowMiddleDialog("Se apagan las luces. Las tres primeras filas leerán lo que oyen las demás."))
  return showDialog43()
end

function showDialog43()
  dialogs.SaveProgress("showDialog43")
  await(dialogs.ShowDialog("[thought]Nueve años sin un solo adjetivo. Va contra las normas.", "MAINHERO", "default", "Left"))
  await(dialogs.ShowReferencePath({
    { id="cap_regrettable", nextBlock=showDialog44, consequence="En su puerta tenías otra palabra." },
    { id="cap_unforgivable", nextBlock=showDialog45, consequence="En su puerta tenías otra palabra." } }))
end

function showDialog44()
  dialogs.SaveProgress("showDialog44")
  await(dialogs.ShowDialog("«(Violín, admirable)».", "MAINHERO", "smile", "Left"))
  return showDialog46()
end

function showDialog45()
  dialogs.SaveProgress("showDialog45")
  await(dialogs.ShowDialog("«(Violín, inolvidable)».", "MAINHERO", "smile", "Left"))
  return showDialog46()
end

function showDialog46()
  dialogs.SaveProgress("showDialog46")
  await(dialogs.ShowMiddleDialog("En el escenario, a un hombre casi se le escapa la risa dentro del violín."))
  return showDialog47()
end

function showDialog47()
  dialogs.SaveProgress("showDialog47")
  await(dialogs.ShowMiddleDialog("La escalera. El tercer rellano. La puerta. El arco se mueve, y no hay nada."))
  return showDialog48()
end

function showDialog48()
  dialogs.SaveProgress("showDialog48")
  await(dialogs.ShowDialogTime("[thought]Me está mirando. Todos los demás lo miran a él.", "MAINHERO", "surprised", "Left", 7, {
    { id=1, type="Free", text="«(Aún no)».", isRnd=true, nextBlock=showDialog49, rem="wrote_not_yet" },
    { id=2, type="Free", text="«(Pájaros)».", nextBlock=showDialog50, rem="wrote_birds" } }))
end

function showDialog49()
  dialogs.SaveProgress("showDialog49")
  await(dialogs.ShowMiddleDialog("«(Aún no)». Él mueve un dedo. Apenas un pelo."))
  return showDialog51()
end

function showDialog50()
  dialogs.SaveProgress("showDialog50")
  await(dialogs.ShowMiddleDialog("«(Pájaros)». Trescientas personas aguzan el oído. Un hombre mueve un dedo, apenas un pelo."))
  return showDialog51()
end

function showDialog51()
  dialogs.SaveProgress("showDialog51")
  await(dialogs.ShowEffect("flash"))
  await(dialogs.ShowMiddleDialog("Y ahí está. Fina como una aguja, e igual de brillante."))
  return showDialog52()
end

function showDialog52()
  dialogs.SaveProgress("showDialog52")
  await(dialogs.ShowDialog("«(Ahí está)».", "MAINHERO", "smile", "Left"))
  return showDialog53()
end

function showDialog53()
  dialogs.SaveProgress("showDialog53")
  await(dialogs.ShowDialog("«(Tenga la bondad de no parar)».", "MAINHERO", "smile", "Left"))
  return showDialog54()
end

function showDialog54()
  dialogs.SaveProgress("showDialog54")
  await(dialogs.ShowDialog("[thought]Una fermata. Aguantará hasta que yo lo suelte.", "MAINHERO", "default", "Left", {
    { id=1, type="Free", text="Soltarlo.", nextBlock=showDialog56 },
    { id=2, type="Free", text="Aún no.", nextBlock=showDialog55 } }))
end

function showDialog55()
  dialogs.SaveProgress("showDialog55")
  await(dialogs.ShowMiddleDialog("Diez segundos. Veinte. La sala entera aguanta la respiración con él."))
  return showDialog56()
end

function showDialog56()
  dialogs.SaveProgress("showDialog56")
  await(dialogs.ShowMiddleDialog("Pulsas una sola tecla. En la pantalla aparece una coma. Leo respira y levanta el arco."))
  return showDialog57()
end

function showDialog57()
  dialogs.SaveProgress("showDialog57")
  await(dialogs.PlayMusicOnce("applause"))
  await(dialogs.StartMusic("warm_piano"))
  await(dialogs.ShowMiddleDialog("Aplausos. Pero las tres primeras filas no dan palmas. Levantan las manos y las agitan."))
  return showDialog58()
end

function showDialog58()
  dialogs.SaveProgress("showDialog58")
  await(dialogs.ShowDialog("Así aplaudía mi madre.", "MAINHERO", "sad", "Left"))
  return showDialog59()
end

function showDialog59()
  dialogs.SaveProgress("showDialog59")
  await(dialogs.ShowMiddleDialog("Luego, la cuarta fila. Luego, la sala entera."))
  return showDialog60()
end

-- Ida's roof, midnight
function showDialog60()
  dialogs.SaveProgress("showDialog60")
  await(dialogs.StartMusic("night_ride"))
  await(dialogs.StartAmbient("harbour_wind"))
  await(dialogs.ShowBackground("rooftop", false, ""))
  await(dialogs.ShowDialog("Se lo ha contado a toda la orquesta. El lunes le ponen unos oídos como los míos.", "Ida", "smile", "Right"))
  dialogs.ShowLoverPath({
    { hero="Noah", nextBlock=showDialog61 },
    { hero="Leo", nextBlock=showDialog65 } })
end

function showDialog61()
  dialogs.SaveProgress("showDialog61")
  await(dialogs.ShowDialog("Quise contestar a tu nota, aquella primera semana. Este es el tercer borrador.", "Noah", "default", "Right"))
  return showDialog62()
end

function showDialog62()
  dialogs.SaveProgress("showDialog62")
  await(dialogs.ShowDialog("«Querida Bondad: no puedo parar a nadie a las diez. Pero estoy abierto hasta las seis».", "MAINHERO", "smile", "Left"))
  return showDialog63()
end

function showDialog63()
  dialogs.SaveProgress("showDialog63")
  await(dialogs.ShowDialog("Tiene toda la razón.", "MAINHERO", "flirty", "Left"))
  return showDialog64()
end

function showDialog64()
  dialogs.SaveProgress("showDialog64")
  await(dialogs.ShowMiddleDialog("Lo besas. En esta azotea nadie ha visto nada."))
  return showDialog69()
end

function showDialog65()
  dialogs.SaveProgress("showDialog65")
  await(dialogs.ShowDialog("¿Cuál de tus ruidos le gustaba más a tu madre?", "Leo", "smile", "Right"))
  return showDialog66()
end

function showDialog66()
  dialogs.SaveProgress("showDialog66")
  await(dialogs.ShowDialog("La tetera. Yo era una tetera buenísima.", "MAINHERO", "smile", "Left"))
  return showDialog67()
end

function showDialog67()
  dialogs.SaveProgress("showDialog67")
  await(dialogs.ShowDialog("A ver.", "Leo", "smile", "Right"))
  return showDialog68()
end

function showDialog68()
  dialogs.SaveProgress("showDialog68")
  await(dialogs.ShowMiddleDialog("Y eres una tetera, en una azotea, a medianoche. Él se ríe antes de que rompas a hervir."))
  return showDialog69()
end

-- Sunday
function showDialog69()
  dialogs.SaveProgress("showDialog69")
  dialogs.HeroClothChange("MAINHERO", "main_casual")
  await(dialogs.StartMusic("bright_morning"))
  await(dialogs.StartAmbient("river_birds"))
  await(dialogs.ShowBackground("flat_morning", false, ""))
  await(dialogs.ShowDialog("Domingo, once y media. Veo cajas. No veo a nadie que cargue con ellas.", "Ida", "default", "Right"))
  return showDialog70()
end

function showDialog70()
  dialogs.SaveProgress("showDialog70")
  await(dialogs.ShowDialog("¿Se puede retirar una queja?", "MAINHERO", "default", "Left"))
  return showDialog71()
end

function showDialog71()
  dialogs.SaveProgress("showDialog71")
  await(dialogs.ShowDialog("Norma ocho: con un cumplido. En voz alta, y no más largo que la queja.", "Ida", "default", "Right"))
  return showDialog72()
end

function showDialog72()
  dialogs.SaveProgress("showDialog72")
  await(dialogs.ShowDialog("«Golpes. A diario».", "Leo", "smile", "Right"))
  return showDialog73()
end

function showDialog73()
  dialogs.SaveProgress("showDialog73")
  await(dialogs.ShowDialog("Esa era la queja.", "Ida", "surprised", "Right"))
  return showDialog74()
end

function showDialog74()
  dialogs.SaveProgress("showDialog74")
  await(dialogs.ShowDialog("Lo era. Ahora no puedo vivir sin ellos.", "Leo", "smile", "Right"))
  return showDialog75()
end

function showDialog75()
  dialogs.SaveProgress("showDialog75")
  await(dialogs.ShowDialog("«Tenga la bondad de no parar a las diez». Me sobra una palabra.", "MAINHERO", "smile", "Left"))
  return showDialog76()
end

function showDialog76()
  dialogs.SaveProgress("showDialog76")
  await(dialogs.ShowDialog("No lo he oído. Tengo los oídos arriba. Os quedáis los dos.", "Ida", "smile", "Right"))
  return showDialog77()
end

function showDialog77()
  dialogs.SaveProgress("showDialog77")
  await(dialogs.ShowDialog("¿Qué pasa? Estáis todos mirando a la ventana.", "Leo", "default", "Right"))
  await(dialogs.ShowReferencePath({
    { id="took_rubber_thing", nextBlock=showDialog78, noCons=true },
    { id="took_tin_bird", nextBlock=showDialog79, noCons=true } }))
end

function showDialog78()
  dialogs.SaveProgress("showDialog78")
  await(dialogs.ShowDialog("Pájaros.", "MAINHERO", "smile", "Left"))
  return showDialog80()
end

function showDialog79()
  dialogs.SaveProgress("showDialog79")
  await(dialogs.ShowDialog("Pájaros. Hasta el de hojalata de Noah está escuchando.", "MAINHERO", "smile", "Left"))
  return showDialog80()
end

function showDialog80()
  dialogs.SaveProgress("showDialog80")
  await(dialogs.ShowDialog("¿Pájaros? ¿O pájaros?", "Leo", "default", "Right"))
  return showDialog81()
end

function showDialog81()
  dialogs.SaveProgress("showDialog81")
  await(dialogs.ShowDialog("Pájaros, Leo. De los de verdad.", "MAINHERO", "smile", "Left"))
  await(dialogs.ShowReferencePath({
    { id="asked_wrong", nextBlock=showDialog82, consequence="Una vez le hiciste una pregunta a Razón." },
    { id="asked_silence", nextBlock=showDialog83, consequence="Le pediste a Razón que no contestara." } }))
end

function showDialog82()
  dialogs.SaveProgress("showDialog82")
  await(dialogs.ShowDialog("Me preguntaste si habías hecho mal.", "Leo", "default", "Right"))
  return showDialog84()
end

function showDialog83()
  dialogs.SaveProgress("showDialog83")
  await(dialogs.ShowDialog("Me pediste que no contestara. Voy a contestar.", "Leo", "default", "Right"))
  return showDialog84()
end

function showDialog84()
  dialogs.SaveProgress("showDialog84")
  await(dialogs.ShowDialog("Las camas de hospital vibran. Se nota en la espalda. Ella sabía que eran máquinas.", "Leo", "default", "Right"))
  return showDialog85()
end

function showDialog85()
  dialogs.SaveProgress("showDialog85")
  await(dialogs.ShowDialog("Sonrió porque le habías llevado pájaros.", "Leo", "smile", "Right"))
  return showDialog86()
end

function showDialog86()
  dialogs.SaveProgress("showDialog86")
  await(dialogs.ShowMiddleDialog("Durante un rato no hay nada que escribir."))
  return showDialog87()
end

function showDialog87()
  dialogs.SaveProgress("showDialog87")
  await(dialogs.ShowDialog("Y gracias por contestar siempre a mis golpes. Tres, todas las noches.", "MAINHERO", "smile", "Left"))
  return showDialog88()
end

function showDialog88()
  dialogs.SaveProgress("showDialog88")
  await(dialogs.ShowDialog("Yo no he contestado nunca. Creía que eras tú.", "Leo", "surprised", "Right"))
  return showDialog89()
end

function showDialog89()
  dialogs.SaveProgress("showDialog89")
  await(dialogs.ShowEffect("shaking"))
  await(dialogs.StopMusic())
  await(dialogs.ShowDialog("Eso lo he notado hasta yo. Abajo no vive nadie desde marzo. Entonces, ¿quién llama?", "Ida", "surprised", "Right"))
  dialogs.EndDialog(0, "")
end
