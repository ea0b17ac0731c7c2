-- Tenga la bondad, capítulo 3: Tres golpes (Leo's side)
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
  await(dialogs.ShowDialog("Sigo furiosa contigo. Toca.", "MAINHERO", "default", "Right"))
  return showDialog2()
end

function showDialog2()
  dialogs.SaveProgress("showDialog2")
  await(dialogs.ShowDialog("¿Ahora? Es casi medianoche.", "Leo", "surprised", "Left"))
  return showDialog3()
end

function showDialog3()
  dialogs.SaveProgress("showDialog3")
  await(dialogs.ShowDialog("Ya nos han echado a los dos. ¿Qué más nos pueden hacer?", "MAINHERO", "default", "Right"))
  return showDialog4()
end

function showDialog4()
  dialogs.SaveProgress("showDialog4")
  await(dialogs.ShowDialog("Tú allí y yo aquí. Solo te conozco con una pared en medio.", "MAINHERO", "default", "Right"))
  return showDialog5()
end

function showDialog5()
  dialogs.SaveProgress("showDialog5")
  await(dialogs.ShowDialog("[thought]Seis semanas tocando para una pared. Esta noche escucha.", "Leo", "default", "Left", {
    { id=1, type="Free", text="Suave, como si ella durmiera.", nextBlock=showDialog6,
      rem="played_softly", consequence="Está bien despierta." },
    { id=2, type="Free", text="Fuerte, como si estuviera en la fila veinte.", nextBlock=showDialog6,
      rem="played_loudly", consequence="Está en la primera fila." } }))
end

function showDialog6()
  dialogs.SaveProgress("showDialog6")
  await(dialogs.StopMusic())
  await(dialogs.StopAmbient())
  await(dialogs.ShowMiddleDialog("El violín en la pared, la pared en los dientes. Empiezas por la escalera."))
  return showDialog7()
end

function showDialog7()
  dialogs.SaveProgress("showDialog7")
  await(dialogs.ShowDialog("[thought]Siempre ha sido una escalera. No se lo he dicho nunca a nadie.", "Leo", "default", "Left"))
  return showDialog8()
end

function showDialog8()
  dialogs.SaveProgress("showDialog8")
  await(dialogs.ShowDialog("[thought]Tercer rellano. Ahí se paraba mi abuelo a charlar.", "Leo", "smile", "Left"))
  return showDialog9()
end

function showDialog9()
  dialogs.SaveProgress("showDialog9")
  await(dialogs.ShowDialog("[thought]Y la última nota. Ya solo la conozco de memoria. La aguanto ocho segundos.", "Leo", "default", "Left"))
  return showDialog10()
end

function showDialog10()
  dialogs.SaveProgress("showDialog10")
  await(dialogs.StartMusic("calm_evening"))
  await(dialogs.ShowDialog("Has metido esto por debajo de mi puerta. ¿Cómo sabes lo de la escalera?", "Leo", "surprised", "Left"))
  return showDialog11()
end

function showDialog11()
  dialogs.SaveProgress("showDialog11")
  await(dialogs.ShowDialog("Porque se oye. Solo falta el final. Nunca tocas la última nota.", "MAINHERO", "smile", "Right"))
  return showDialog12()
end

function showDialog12()
  dialogs.SaveProgress("showDialog12")
  await(dialogs.ShowDialog("La toco siempre. La aguanto ocho segundos.", "Leo", "surprised", "Left"))
  return showDialog13()
end

function showDialog13()
  dialogs.SaveProgress("showDialog13")
  await(dialogs.StopMusic())
  await(dialogs.ShowDialog("[thought]Siempre da con la palabra. Ahora busca una y no quiere encontrarla.", "Leo", "default", "Left"))
  return showDialog14()
end

function showDialog14()
  dialogs.SaveProgress("showDialog14")
  await(dialogs.ShowDialog("¿A qué suena?", "Leo", "sad", "Left"))
  await(dialogs.ShowReferencePath({
    { id="note_truth", nextBlock=showDialog15, consequence="No te ahorra la verdad." },
    { id="note_birds", nextBlock=showDialog16, consequence="Te sabes su carta de memoria." } }))
end

function showDialog15()
  dialogs.SaveProgress("showDialog15")
  dialogs.GiveLovePoints("Leo", 1)
  await(dialogs.ShowDialog("A nada. Y yo, todas las noches, ocho segundos agarrado a nada.", "Leo", "sad", "Left"))
  return showDialog17()
end

function showDialog16()
  dialogs.SaveProgress("showDialog16")
  await(dialogs.ShowDialog("Tú dices «pájaros» cuando son máquinas.", "Leo", "sad", "Left"))
  return showDialog17()
end

function showDialog17()
  dialogs.SaveProgress("showDialog17")
  await(dialogs.ShowDialog("El sábado tengo que tocarla en el teatro. Solo, bajo el foco, ante trescientas personas.", "Leo", "sad", "Left"))
  return showDialog18()
end

function showDialog18()
  dialogs.SaveProgress("showDialog18")
  await(dialogs.ShowDialog("¡Pero si los subtítulos los hago yo! A ver, ¿dónde vive esa nota?", "MAINHERO", "surprised", "Right"))
  return showDialog19()
end

function showDialog19()
  dialogs.SaveProgress("showDialog19")
  await(dialogs.ShowDialog("Arriba del todo. El dedo apenas roza la cuerda. Un pelo más allá, y es aire.", "Leo", "default", "Left"))
  return showDialog20()
end

function showDialog20()
  dialogs.SaveProgress("showDialog20")
  await(dialogs.ShowDialog("Pues vete allí y búscala. Cuando suene, doy un golpe.", "MAINHERO", "default", "Right"))
  return showDialog21()
end

function showDialog21()
  dialogs.SaveProgress("showDialog21")
  await(dialogs.ShowDialog("Uno solo, por favor. En el tercero te adelantas.", "Leo", "smile", "Left"))
  return showDialog22()
end

-- The wall, all night
function showDialog22()
  dialogs.SaveProgress("showDialog22")
  await(dialogs.ShowMiddleDialog("La una: nada. Las dos: nada. La pared tiene la paciencia de una pared."))
  return showDialog23()
end

function showDialog23()
  dialogs.SaveProgress("showDialog23")
  await(dialogs.ShowEffect("shaking"))
  await(dialogs.ShowMiddleDialog("Las tres y diez. No oyes nada. Y entonces, en la pared, un golpe."))
  return showDialog24()
end

function showDialog24()
  dialogs.SaveProgress("showDialog24")
  await(dialogs.StartMusic("calm_evening"))
  await(dialogs.ShowDialog("¡Y luego otros tres! Habíamos dicho uno. Está contenta.", "Leo", "smile", "Left", {
    { id=1, type="Free", text="Buenas noches, vecina.", nextBlock=showDialog26 },
    { id=2, type="RewardVideo", text="Otra vez. Solo para ella.", nextBlock=showDialog25 } }))
end

function showDialog25()
  dialogs.SaveProgress("showDialog25")
  await(dialogs.ShowMiddleDialog("La tocas otra vez, desde el primer escalón. Nadie da golpes. Hay alguien ahí, nada más."))
  return showDialog26()
end

-- Saturday
function showDialog26()
  dialogs.SaveProgress("showDialog26")
  await(dialogs.ShowBackground("flat_night", false, ""))
  await(dialogs.ShowDialog("[thought]Sábado. Todos salen a escena con algo que les dé suerte. Adam, con un huevo duro.", "Leo", "default", "Left"))
  return showDialog27()
end

function showDialog27()
  dialogs.SaveProgress("showDialog27")
  await(dialogs.ShowItemSelectionWithDesc({
    { name="odd_slipper", id="Una zapatilla", desc="Lleva el compás. Se adelanta en el tercero.", priceDiamond=0,
      nextBlock=showDialog28, rem="luck_slipper" },
    { name="rubber_thing", id="Tu sordina", desc="Ya ha callado bastante.", priceDiamond=0,
      nextBlock=showDialog29, rem="luck_mute" },
    { name="tuning_fork", id="Diapasón del abuelo", desc="Una sola nota, y no cambia nunca.", priceDiamond=20,
      nextBlock=showDialog30, rem="luck_fork" } }))
end

function showDialog28()
  dialogs.SaveProgress("showDialog28")
  await(dialogs.ShowDialog("[thought]Como me registre la policía, a ver cómo lo explico.", "Leo", "smile", "Left"))
  return showDialog31()
end

function showDialog29()
  dialogs.SaveProgress("showDialog29")
  await(dialogs.ShowDialog("[thought]Esta noche se queda en el bolsillo. Ya tuvo su oportunidad.", "Leo", "smile", "Left"))
  return showDialog31()
end

function showDialog30()
  dialogs.SaveProgress("showDialog30")
  await(dialogs.ShowDialog("[thought]Me lo apoyo en la mandíbula. Un la. El la del abuelo. Ese lo oiré siempre.", "Leo", "smile", "Left"))
  return showDialog31()
end

-- The theatre
function showDialog31()
  dialogs.SaveProgress("showDialog31")
  dialogs.HeroSetLastSelectedCloth("MAINHERO")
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
  await(dialogs.ShowDialog("[thought]Creen que desde aquí no los oigo. Yo no oigo desde ningún sitio. Pero leo los labios.", "Leo", "default", "Left"))
  return showDialog34()
end

function showDialog34()
  dialogs.SaveProgress("showDialog34")
  await(dialogs.ShowDialog("[thought]«Torpe desde hace dos años». Y yo creía que tenía los pies grandes.", "Leo", "surprised", "Left"))
  return showDialog35()
end

function showDialog35()
  dialogs.SaveProgress("showDialog35")
  await(dialogs.ShowDialog("Tengo la peor butaca del teatro. No se ve el escenario. Solo se la ve a ella.", "Noah", "smile", "Right", {
    { id=1, type="Free", text="Díselo a ella. Exactamente así.", nextBlock=showDialog36 },
    { id=2, type="Free", text="Pues mírale las manos. Ahí estaré yo.", nextBlock=showDialog37 } }))
end

function showDialog36()
  dialogs.SaveProgress("showDialog36")
  dialogs.GiveLovePoints("Noah", 2)
  await(dialogs.ShowDialog("¿En voz alta? Solo lo tengo por escrito. Tercer borrador.", "Noah", "surprised", "Right"))
  return showDialog38()
end

function showDialog37()
  dialogs.SaveProgress("showDialog37")
  dialogs.GiveLovePoints("Leo", 2)
  await(dialogs.ShowDialog("Entonces sabré antes que tú si la nota está.", "Noah", "smile", "Right"))
  return showDialog38()
end

function showDialog38()
  dialogs.SaveProgress("showDialog38")
  await(dialogs.ShowDialog("Al fondo hay otra pantalla. Solo se ve desde el escenario. Esta noche es mi oído.", "Leo", "default", "Left"))
  return showDialog39()
end

function showDialog39()
  dialogs.SaveProgress("showDialog39")
  await(dialogs.ShowDialog("Si la nota no está, escríbelo. Nada de pájaros.", "Leo", "sad", "Left"))
  return showDialog40()
end

function showDialog40()
  dialogs.SaveProgress("showDialog40")
  await(dialogs.ShowDialog("Y si está, lleva una fermata.", "Leo", "default", "Left"))
  return showDialog41()
end

function showDialog41()
  dialogs.SaveProgress("showDialog41")
  await(dialogs.ShowDialog("Aguanta hasta que alguien te suelte. Lo sé. Le damos de cenar a una.", "MAINHERO", "smile", "Right"))
  return showDialog42()
end

-- The last note
function showDialog42()
  dialogs.SaveProgress("showDialog42")
  await(dialogs.StopMusic())
  await(dialogs.ShowMiddleDialog("Se apagan las luces. Aquí delante, nadie te da un pisotón."))
  return showDialog43()
end

function showDialog43()
  dialogs.SaveProgress("showDialog43")
  await(dialogs.ShowDialog("[thought]Al fondo se enciende la pantalla. Ha empezado.", "Leo", "default", "Left"))
  await(dialogs.ShowReferencePath({
    { id="cap_regrettable", nextBlock=showDialog44, consequence="En tu puerta tenía otra palabra." },
    { id="cap_unforgivable", nextBlock=showDialog45, consequence="En tu puerta tenía otra palabra." } }))
end

function showDialog44()
  dialogs.SaveProgress("showDialog44")
  await(dialogs.ShowDialog("«(Violín, admirable)».", "MAINHERO", "smile", "Right"))
  return showDialog46()
end

function showDialog45()
  dialogs.SaveProgress("showDialog45")
  await(dialogs.ShowDialog("«(Violín, inolvidable)».", "MAINHERO", "smile", "Right"))
  return showDialog46()
end

function showDialog46()
  dialogs.SaveProgress("showDialog46")
  await(dialogs.ShowDialog("[thought]Esta vez lo he leído bien.", "Leo", "smile", "Left"))
  return showDialog47()
end

function showDialog47()
  dialogs.SaveProgress("showDialog47")
  await(dialogs.ShowMiddleDialog("La escalera. El tercer rellano. La última nota. La tocas y levantas la vista."))
  return showDialog48()
end

function showDialog48()
  dialogs.SaveProgress("showDialog48")
  await(dialogs.ShowDialog("[thought]La pantalla está vacía. Nunca ha tardado tanto en dar con una palabra.", "Leo", "surprised", "Left"))
  await(dialogs.ShowReferencePath({
    { id="wrote_not_yet", nextBlock=showDialog49, noCons=true },
    { id="wrote_birds", nextBlock=showDialog50, noCons=true } }))
end

function showDialog49()
  dialogs.SaveProgress("showDialog49")
  await(dialogs.ShowMiddleDialog("«(Aún no)». Mueves un dedo. Apenas un pelo."))
  return showDialog51()
end

function showDialog50()
  dialogs.SaveProgress("showDialog50")
  await(dialogs.ShowMiddleDialog("«(Pájaros)». O sea, máquinas. Mueves un dedo, apenas un pelo."))
  return showDialog51()
end

function showDialog51()
  dialogs.SaveProgress("showDialog51")
  await(dialogs.ShowMiddleDialog("No oyes nada. Levantas la vista."))
  return showDialog52()
end

function showDialog52()
  dialogs.SaveProgress("showDialog52")
  await(dialogs.ShowDialog("«(Ahí está)».", "MAINHERO", "smile", "Right"))
  return showDialog53()
end

function showDialog53()
  dialogs.SaveProgress("showDialog53")
  await(dialogs.ShowDialog("«(Tenga la bondad de no parar)».", "MAINHERO", "smile", "Right"))
  return showDialog54()
end

function showDialog54()
  dialogs.SaveProgress("showDialog54")
  await(dialogs.ShowDialog("[thought]Una fermata. Aguanto hasta que ella me suelte.", "Leo", "default", "Left", {
    { id=1, type="Free", text="Mirar la pantalla.", nextBlock=showDialog56 },
    { id=2, type="Free", text="Cerrar los ojos.", nextBlock=showDialog55 } }))
end

function showDialog55()
  dialogs.SaveProgress("showDialog55")
  await(dialogs.ShowMiddleDialog("Te recorre la mandíbula y te baja hasta los zapatos. No la oyes. Está ahí."))
  return showDialog56()
end

function showDialog56()
  dialogs.SaveProgress("showDialog56")
  await(dialogs.ShowMiddleDialog("En la pantalla aparece una coma. Respiras y levantas el arco."))
  return showDialog57()
end

function showDialog57()
  dialogs.SaveProgress("showDialog57")
  await(dialogs.ShowMiddleDialog("En las tres primeras filas levantan las manos y las agitan, como hojas."))
  return showDialog58()
end

function showDialog58()
  dialogs.SaveProgress("showDialog58")
  await(dialogs.ShowMiddleDialog("Luego, la cuarta fila. Luego, la sala entera."))
  return showDialog59()
end

function showDialog59()
  dialogs.SaveProgress("showDialog59")
  await(dialogs.ShowDialog("[thought]No oigo nada. Es el aplauso más fuerte de mi vida.", "Leo", "smile", "Left"))
  return showDialog60()
end

-- Ida's roof, midnight
function showDialog60()
  dialogs.SaveProgress("showDialog60")
  await(dialogs.StartMusic("night_ride"))
  await(dialogs.ShowBackground("rooftop", false, ""))
  await(dialogs.ShowDialog("Así que se lo has contado a toda la orquesta. El lunes te ponen unos oídos como los míos.", "Ida", "smile", "Right"))
  dialogs.ShowLoverPath({
    { hero="Noah", nextBlock=showDialog61 },
    { hero="Leo", nextBlock=showDialog65 } })
end

function showDialog61()
  dialogs.SaveProgress("showDialog61")
  await(dialogs.ShowDialog("Ahora, Noah. Tercer borrador. Está allí, junto al limonero.", "Leo", "smile", "Left"))
  return showDialog62()
end

function showDialog62()
  dialogs.SaveProgress("showDialog62")
  await(dialogs.ShowDialog("¿Y si me lo corrige?", "Noah", "surprised", "Right"))
  return showDialog63()
end

function showDialog63()
  dialogs.SaveProgress("showDialog63")
  await(dialogs.ShowDialog("Entonces sabrás que lo ha leído.", "Leo", "smile", "Left"))
  return showDialog64()
end

function showDialog64()
  dialogs.SaveProgress("showDialog64")
  await(dialogs.ShowMiddleDialog("Ella lo lee. Besa a Noah. Tú no has visto nada. Eso lo aprendiste de él."))
  return showDialog69()
end

function showDialog65()
  dialogs.SaveProgress("showDialog65")
  await(dialogs.ShowDialog("¿Cuál de tus ruidos le gustaba más a tu madre?", "Leo", "smile", "Left"))
  return showDialog66()
end

function showDialog66()
  dialogs.SaveProgress("showDialog66")
  await(dialogs.ShowDialog("La tetera. Yo era una tetera buenísima.", "MAINHERO", "smile", "Right"))
  return showDialog67()
end

function showDialog67()
  dialogs.SaveProgress("showDialog67")
  await(dialogs.ShowDialog("A ver.", "Leo", "smile", "Left"))
  return showDialog68()
end

function showDialog68()
  dialogs.SaveProgress("showDialog68")
  await(dialogs.ShowMiddleDialog("Es una tetera, en una azotea, a medianoche. Te ríes antes de que rompa a hervir."))
  return showDialog69()
end

-- Sunday
function showDialog69()
  dialogs.SaveProgress("showDialog69")
  dialogs.HeroClothChange("MAINHERO", "main_casual")
  await(dialogs.StartMusic("bright_morning"))
  await(dialogs.ShowBackground("flat_morning", false, ""))
  await(dialogs.ShowDialog("Domingo, once y media. Veo cajas. No veo a nadie que cargue con ellas.", "Ida", "default", "Right"))
  return showDialog70()
end

function showDialog70()
  dialogs.SaveProgress("showDialog70")
  await(dialogs.ShowDialog("¿Se puede retirar una queja?", "MAINHERO", "default", "Right"))
  return showDialog71()
end

function showDialog71()
  dialogs.SaveProgress("showDialog71")
  await(dialogs.ShowDialog("Norma ocho: con un cumplido. En voz alta, y no más largo que la queja.", "Ida", "default", "Right"))
  return showDialog72()
end

function showDialog72()
  dialogs.SaveProgress("showDialog72")
  await(dialogs.ShowDialog("«Golpes. A diario».", "Leo", "smile", "Left"))
  return showDialog73()
end

function showDialog73()
  dialogs.SaveProgress("showDialog73")
  await(dialogs.ShowDialog("Esa era la queja.", "Ida", "surprised", "Right"))
  return showDialog74()
end

function showDialog74()
  dialogs.SaveProgress("showDialog74")
  await(dialogs.ShowDialog("Lo era. Ahora no puedo vivir sin ellos.", "Leo", "smile", "Left"))
  return showDialog75()
end

function showDialog75()
  dialogs.SaveProgress("showDialog75")
  await(dialogs.ShowDialog("«Tenga la bondad de no parar a las diez». Me sobra una palabra.", "MAINHERO", "smile", "Right"))
  return showDialog76()
end

function showDialog76()
  dialogs.SaveProgress("showDialog76")
  await(dialogs.ShowDialog("No lo he oído. Tengo los oídos arriba. Os quedáis los dos.", "Ida", "smile", "Right"))
  return showDialog77()
end

function showDialog77()
  dialogs.SaveProgress("showDialog77")
  await(dialogs.ShowDialog("¿Qué pasa? Estáis todos mirando a la ventana.", "Leo", "default", "Left"))
  await(dialogs.ShowReferencePath({
    { id="took_rubber_thing", nextBlock=showDialog78, noCons=true },
    { id="took_tin_bird", nextBlock=showDialog79, noCons=true } }))
end

function showDialog78()
  dialogs.SaveProgress("showDialog78")
  await(dialogs.ShowDialog("Pájaros.", "MAINHERO", "smile", "Right"))
  return showDialog80()
end

function showDialog79()
  dialogs.SaveProgress("showDialog79")
  await(dialogs.ShowDialog("Pájaros. Hasta el de hojalata de Noah está escuchando.", "MAINHERO", "smile", "Right"))
  return showDialog80()
end

function showDialog80()
  dialogs.SaveProgress("showDialog80")
  await(dialogs.ShowDialog("¿Pájaros? ¿O pájaros?", "Leo", "default", "Left"))
  return showDialog81()
end

function showDialog81()
  dialogs.SaveProgress("showDialog81")
  await(dialogs.ShowDialog("Pájaros, Leo. De los de verdad.", "MAINHERO", "smile", "Right"))
  await(dialogs.ShowReferencePath({
    { id="asked_wrong", nextBlock=showDialog82, consequence="Una vez, Bondad te hizo una pregunta." },
    { id="asked_silence", nextBlock=showDialog83, consequence="Bondad te pidió que no contestaras." } }))
end

function showDialog82()
  dialogs.SaveProgress("showDialog82")
  await(dialogs.ShowDialog("Me preguntaste si habías hecho mal.", "Leo", "default", "Left"))
  return showDialog84()
end

function showDialog83()
  dialogs.SaveProgress("showDialog83")
  await(dialogs.ShowDialog("Me pediste que no contestara. Voy a contestar.", "Leo", "default", "Left"))
  return showDialog84()
end

function showDialog84()
  dialogs.SaveProgress("showDialog84")
  await(dialogs.ShowDialog("Las camas de hospital vibran. Se nota en la espalda. Ella sabía que eran máquinas.", "Leo", "default", "Left"))
  return showDialog85()
end

function showDialog85()
  dialogs.SaveProgress("showDialog85")
  await(dialogs.ShowDialog("Sonrió porque le habías llevado pájaros.", "Leo", "smile", "Left"))
  return showDialog86()
end

function showDialog86()
  dialogs.SaveProgress("showDialog86")
  await(dialogs.ShowMiddleDialog("Durante un rato nadie mueve los labios."))
  return showDialog87()
end

function showDialog87()
  dialogs.SaveProgress("showDialog87")
  await(dialogs.ShowDialog("Y gracias por contestar siempre a mis golpes. Tres, todas las noches.", "MAINHERO", "smile", "Right"))
  return showDialog88()
end

function showDialog88()
  dialogs.SaveProgress("showDialog88")
  await(dialogs.ShowDialog("Yo no he contestado nunca. Creía que eras tú.", "Leo", "surprised", "Left"))
  return showDialog89()
end

function showDialog89()
  dialogs.SaveProgress("showDialog89")
  await(dialogs.ShowEffect("shaking"))
  await(dialogs.StopMusic())
  await(dialogs.ShowDialog("Eso lo he notado hasta yo. Abajo no vive nadie desde marzo. Entonces, ¿quién llama?", "Ida", "surprised", "Right"))
  dialogs.EndDialog(0, "")
end
