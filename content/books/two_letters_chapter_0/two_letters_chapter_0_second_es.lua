-- Tenga la bondad, capítulo 1: Una zapatilla (Leo's side)
function start()
  dialogs.SaveProgress("start")
  dialogs.HeroClothChange("MAINHERO", "main_casual")
  await(dialogs.StartMusic("night_ride"))
  await(dialogs.StartAmbient("city_rain"))
  await(dialogs.ShowBackground("archive", false, ""))
  return whoseEvening()
end

function whoseEvening()
  dialogs.SaveProgress("whoseEvening")
  await(dialogs.ShowDialog("Dos vecinos perdieron el sueño la misma noche. Tengo los dos aquí. ¿Cuál es el tuyo?", "Noah", "smile", "Right", {
    { id=1, type="Free", text="El de {0}, con una sola zapatilla.", nextBlock=herEvening, rem="her_evening" },
    { id=2, type="Free", text="El de Leo, con un violín.", nextBlock=hisEvening, rem="his_evening" } }))
end

function herEvening()
  dialogs.SaveProgress("herEvening")
  await(dialogs.ChangePov("MAINHERO"))
  return showDialog1()
end

function hisEvening()
  dialogs.SaveProgress("hisEvening")
  await(dialogs.ChangePov("Leo"))
  return showDialog1()
end

-- Leo's door, twenty past eleven at night
function showDialog1()
  dialogs.SaveProgress("showDialog1")
  await(dialogs.ShowBackground("flat_night", false, ""))
  await(dialogs.ShowDialog("... van ... la una.", "MAINHERO", "default", "Right"))
  return showDialog2()
end

function showDialog2()
  dialogs.SaveProgress("showDialog2")
  await(dialogs.ShowDialog("¿La una? No. Las once y veinte.", "Leo", "default", "Left"))
  return showDialog3()
end

function showDialog3()
  dialogs.SaveProgress("showDialog3")
  await(dialogs.ShowDialog("Ya sé ... es. He venido con una sola zapatilla.", "MAINHERO", "default", "Right"))
  return showDialog4()
end

function showDialog4()
  dialogs.SaveProgress("showDialog4")
  await(dialogs.ShowDialog("¿Y la otra?", "Leo", "smile", "Left"))
  return showDialog5()
end

function showDialog5()
  dialogs.SaveProgress("showDialog5")
  await(dialogs.ShowDialog("Dando ... tu pared desde las diez.", "MAINHERO", "default", "Right"))
  return showDialog6()
end

function showDialog6()
  dialogs.SaveProgress("showDialog6")
  await(dialogs.ShowDialog("Ah, ¿eras tú? Te adelantas. En el tercero.", "Leo", "smile", "Left"))
  return showDialog7()
end

function showDialog7()
  dialogs.SaveProgress("showDialog7")
  await(dialogs.ShowDialog("¡No te estaba ...!", "MAINHERO", "surprised", "Right"))
  return showDialog8()
end

function showDialog8()
  dialogs.SaveProgress("showDialog8")
  await(dialogs.ShowDialog("[thought]Habla deprisa. De sus labios saco una palabra de cada dos. El resto me lo invento.", "Leo", "default", "Left"))
  return showDialog9()
end

function showDialog9()
  dialogs.SaveProgress("showDialog9")
  await(dialogs.ShowDialog("¿No puedes tocar ... bajo?", "MAINHERO", "default", "Right"))
  return showDialog10()
end

function showDialog10()
  dialogs.SaveProgress("showDialog10")
  await(dialogs.ShowDialog("¿El bajo? No. Esto es un violín.", "Leo", "default", "Left"))
  return showDialog11()
end

function showDialog11()
  dialogs.SaveProgress("showDialog11")
  await(dialogs.ShowDialog("¡Que ... endid...!", "MAINHERO", "surprised", "Right"))
  return showDialog12()
end

function showDialog12()
  dialogs.SaveProgress("showDialog12")
  await(dialogs.ShowDialog("¿Vendido? ¡Jamás! Era de mi abuelo.", "Leo", "sad", "Left"))
  return showDialog13()
end

function showDialog13()
  dialogs.SaveProgress("showDialog13")
  await(dialogs.ShowDialog("[thought]No era eso. Se lo noto en las cejas. Mejor pregunto yo algo.", "Leo", "default", "Left"))
  return showDialog14()
end

function showDialog14()
  dialogs.SaveProgress("showDialog14")
  await(dialogs.ShowDialog("Y a ti, ¿qué se te cae todas las noches? Once veces. Bum.", "Leo", "default", "Left"))
  return showDialog15()
end

function showDialog15()
  dialogs.SaveProgress("showDialog15")
  await(dialogs.ShowDialog("Un dentista. De un tejado.", "MAINHERO", "default", "Right"))
  return showDialog16()
end

function showDialog16()
  dialogs.SaveProgress("showDialog16")
  await(dialogs.ShowDialog("¿Once veces?", "Leo", "surprised", "Left"))
  return showDialog17()
end

function showDialog17()
  dialogs.SaveProgress("showDialog17")
  await(dialogs.ShowDialog("Hasta dar con ... palabra. Hago ... para gente que no oye la película.", "MAINHERO", "default", "Right"))
  return showDialog18()
end

function showDialog18()
  dialogs.SaveProgress("showDialog18")
  await(dialogs.ShowDialog("Para gente que no oye.", "Leo", "sad", "Left"))
  return showDialog19()
end

function showDialog19()
  dialogs.SaveProgress("showDialog19")
  await(dialogs.ShowDialog("[thought]Eso sí lo he entendido. Palabra por palabra.", "Leo", "sad", "Left"))
  return showDialog20()
end

function showDialog20()
  dialogs.SaveProgress("showDialog20")
  await(dialogs.ShowDialog("¿Y a mí? ¿Qué me pondrías debajo?", "Leo", "default", "Left"))
  await(dialogs.ShowReferencePath({
    { id="cap_regrettable", nextBlock=showDialog21, consequence="Tiene una palabra para ti." },
    { id="cap_unforgivable", nextBlock=showDialog22, consequence="Tiene una palabra para ti." } }))
end

function showDialog21()
  dialogs.SaveProgress("showDialog21")
  await(dialogs.ShowDialog("[thought]«Violín, admirable». Le doy las gracias enseguida, antes de que se arrepienta.", "Leo", "smile", "Left"))
  return showDialog23()
end

function showDialog22()
  dialogs.SaveProgress("showDialog22")
  await(dialogs.ShowDialog("[thought]«Violín, inolvidable». Le doy las gracias. ¿Qué otra cosa se puede decir a eso?", "Leo", "smile", "Left"))
  return showDialog23()
end

function showDialog23()
  dialogs.SaveProgress("showDialog23")
  await(dialogs.ShowDialog("[thought]Se me queda mirando. Quizá no tiene costumbre de ser amable.", "Leo", "default", "Left"))
  return showDialog24()
end

function showDialog24()
  dialogs.SaveProgress("showDialog24")
  await(dialogs.ShowDialog("La casera ya tiene dos ... contra ti. Con la tercera, a la calle.", "MAINHERO", "default", "Right"))
  return showDialog25()
end

function showDialog25()
  dialogs.SaveProgress("showDialog25")
  await(dialogs.ShowDialog("Contra ti también tiene dos.", "Leo", "default", "Left"))
  return showDialog26()
end

function showDialog26()
  dialogs.SaveProgress("showDialog26")
  await(dialogs.ShowDialog("Buenas noches. Y cuidado con el tercer golpe.", "Leo", "smile", "Left"))
  return showDialog27()
end

-- Two flats, one wall
function showDialog27()
  dialogs.SaveProgress("showDialog27")
  await(dialogs.StopAmbient())
  await(dialogs.StartMusic("calm_evening"))
  await(dialogs.ShowDialog("[thought]Cierro la puerta y al momento hay silencio. La puerta no tiene nada que ver.", "Leo", "default", "Left"))
  return showDialog28()
end

function showDialog28()
  dialogs.SaveProgress("showDialog28")
  await(dialogs.ShowDialog("¡Fermata! Una cena pequeña al día, dijo el veterinario. ¿Por qué estás cada vez más redonda?", "Leo", "smile", "Left"))
  return showDialog29()
end

function showDialog29()
  dialogs.SaveProgress("showDialog29")
  await(dialogs.ShowDialog("[thought]Apoyo el violín en la pared. Entonces canta la pared entera, y la oigo en los dientes.", "Leo", "default", "Left"))
  return showDialog30()
end

function showDialog30()
  dialogs.SaveProgress("showDialog30")
  await(dialogs.ShowDialog("[thought]La última nota es muy aguda. Ya no la oigo. La toco y me fío de ella.", "Leo", "default", "Left"))
  return showDialog31()
end

function showDialog31()
  dialogs.SaveProgress("showDialog31")
  await(dialogs.ShowEffect("shaking"))
  await(dialogs.ShowMiddleDialog("Tres golpes en la pared. Una pausa. Y otros tres."))
  return showDialog32()
end

function showDialog32()
  dialogs.SaveProgress("showDialog32")
  await(dialogs.ShowDialog("Los tres últimos, mucho mejor. Está aprendiendo.", "Leo", "smile", "Left"))
  return showDialog33()
end

function showDialog33()
  dialogs.SaveProgress("showDialog33")
  await(dialogs.StartChatDialog("Leo", "Adam", true))
  return showDialog34()
end

function showDialog34()
  dialogs.SaveProgress("showDialog34")
  await(dialogs.ShowDialog("[phone]Estás despierto. ¿Qué tal la vecina?", "Adam", "", "None"))
  return showDialog35()
end

function showDialog35()
  dialogs.SaveProgress("showDialog35")
  await(dialogs.ShowDialog("[phone]Vino a medianoche a preguntar la hora. Luego dijo algo amable. Estoy confundido.", "Leo", "", "None"))
  return showDialog36()
end

function showDialog36()
  dialogs.SaveProgress("showDialog36")
  await(dialogs.ShowDialog("[phone]Pregúntale a tu viejecita de la biblioteca. Ella entiende a la gente.", "Adam", "", "None"))
  return showDialog37()
end

function showDialog37()
  dialogs.SaveProgress("showDialog37")
  await(dialogs.ShowDialog("[phone]¿A Bondad? Le estoy preguntando si entrego la queja número tres.", "Leo", "", "None"))
  return showDialog38()
end

function showDialog38()
  dialogs.SaveProgress("showDialog38")
  await(dialogs.ShowDialog("[phone]Conté vuestra historia en la cantina y me salió todo al revés. ¿Cómo empieza?", "Adam", "", "None"))
  return showDialog39()
end

function showDialog39()
  dialogs.SaveProgress("showDialog39")
  await(dialogs.ShowDialog("[phone]Con una nota en objetos perdidos: «Tenga la bondad de parar a las diez». Hay vecinos terribles.", "Leo", "", "None"))
  return showDialog40()
end

function showDialog40()
  dialogs.SaveProgress("showDialog40")
  await(dialogs.ShowDialog("[phone]Debajo escribí: «Tiene toda la razón». Me salió del alma.", "Leo", "", "None"))
  return showDialog41()
end

function showDialog41()
  dialogs.SaveProgress("showDialog41")
  await(dialogs.ShowDialog("[phone]Así que ella es Bondad y tú, Razón. ¿Y cómo es?", "Adam", "", "None", {
    { id=1, type="Free", text="Ochenta años. Sombrero grande.", nextBlock=showDialog42, rem="kindly_hat" },
    { id=2, type="Free", text="Una directora de colegio jubilada.", nextBlock=showDialog43, rem="kindly_school" } }))
end

function showDialog42()
  dialogs.SaveProgress("showDialog42")
  await(dialogs.ShowDialog("[phone]Ochenta años. Sombrero grande. No puedo preguntar: ni nombres ni oficios, es la norma.", "Leo", "", "None"))
  return showDialog44()
end

function showDialog43()
  dialogs.SaveProgress("showDialog43")
  await(dialogs.ShowDialog("[phone]Directora. Jubilada e invicta. No puedo preguntar: ni nombres ni oficios, es la norma.", "Leo", "", "None"))
  return showDialog44()
end

function showDialog44()
  dialogs.SaveProgress("showDialog44")
  await(dialogs.ShowDialog("[phone]Bien. Y ahora, siéntate. El jefe se ha roto la muñeca. Dentro de dos sábados, el gran solo es tuyo.", "Adam", "", "None"))
  return showDialog45()
end

function showDialog45()
  dialogs.SaveProgress("showDialog45")
  await(dialogs.ShowDialog("[phone]¿El que toco todas las noches? Solo lo he tocado para la pared.", "Leo", "", "None"))
  return showDialog46()
end

-- The library
function showDialog46()
  dialogs.SaveProgress("showDialog46")
  await(dialogs.StartMusic("bright_morning"))
  await(dialogs.ShowBackground("archive", false, ""))
  await(dialogs.ShowDialog("Tienes correo en el patín de hielo. Llegó de noche, y yo no he visto a nadie.", "Noah", "default", "Right"))
  return showDialog47()
end

function showDialog47()
  dialogs.SaveProgress("showDialog47")
  await(dialogs.ShowDialog("Siempre dices lo mismo, Noah. ¿Y qué más no has visto?", "Leo", "smile", "Left"))
  return showDialog48()
end

function showDialog48()
  dialogs.SaveProgress("showDialog48")
  await(dialogs.ShowDialog("Quién más viene. Cuándo. Y con qué cara.", "Noah", "smile", "Right"))
  return showDialog49()
end

function showDialog49()
  dialogs.SaveProgress("showDialog49")
  await(dialogs.ShowDialog("¿Y qué cara trae ella?", "Leo", "surprised", "Left"))
  return showDialog50()
end

function showDialog50()
  dialogs.SaveProgress("showDialog50")
  await(dialogs.ShowDialog("Secreto profesional. Las caras entran.", "Noah", "smile", "Right"))
  return showDialog51()
end

function showDialog51()
  dialogs.SaveProgress("showDialog51")
  await(dialogs.ShowDialog("Norma del estante: quien deja algo puede llevarse algo.", "Noah", "default", "Right"))
  return showDialog52()
end

function showDialog52()
  dialogs.SaveProgress("showDialog52")
  await(dialogs.ShowItemSelection({
    { id="odd_slipper", nextBlock=showDialog53, rem="leo_took_slipper" },
    { id="music_box", nextBlock=showDialog54, rem="leo_took_music_box" } }))
end

function showDialog53()
  dialogs.SaveProgress("showDialog53")
  await(dialogs.ShowDialog("Mi vecina solo tiene una. De día puedo ser generoso.", "Leo", "smile", "Left"))
  return showDialog56()
end

function showDialog54()
  dialogs.SaveProgress("showDialog54")
  await(dialogs.ShowDialog("[thought]La apoyo en la mandíbula y ahí está: un vals diminuto.", "Leo", "surprised", "Left"))
  return showDialog55()
end

function showDialog55()
  dialogs.SaveProgress("showDialog55")
  await(dialogs.ShowDialog("¿La oyes? Lleva años rota.", "Noah", "surprised", "Right"))
  return showDialog56()
end

function showDialog56()
  dialogs.SaveProgress("showDialog56")
  await(dialogs.ShowDialog("«Querido Razón: anoche le dije al ruido de al lado, a la cara, lo que pienso de él».", "Leo", "default", "Left"))
  return showDialog57()
end

function showDialog57()
  dialogs.SaveProgress("showDialog57")
  await(dialogs.ShowDialog("Qué valiente. ¡A su edad!", "Leo", "smile", "Left"))
  return showDialog58()
end

function showDialog58()
  dialogs.SaveProgress("showDialog58")
  await(dialogs.ShowDialog("«¡Y me dio las gracias! De verdad: me dio las gracias y cerró la puerta».", "Leo", "surprised", "Left"))
  return showDialog59()
end

function showDialog59()
  dialogs.SaveProgress("showDialog59")
  await(dialogs.ShowDialog("¿Qué clase de hombre hace eso?", "Leo", "sad", "Left"))
  return showDialog60()
end

function showDialog60()
  dialogs.SaveProgress("showDialog60")
  await(dialogs.ShowDialog("Perdón. La tos. Es el polvo.", "Noah", "surprised", "Right"))
  return showDialog61()
end

function showDialog61()
  dialogs.SaveProgress("showDialog61")
  await(dialogs.ShowDialog("«He escrito a la casera. ¿Entrego la carta? Suya, Bondad».", "Leo", "default", "Left", {
    { id=1, type="Free", text="«Hoy mismo. Si no, él no hará caso».", nextBlock=showDialog62,
      rem="leo_advised_today", consequence="Bondad siempre sigue tus consejos." },
    { id=2, type="Free", text="«Hable con él, de día. Y luego, entréguela».", nextBlock=showDialog63,
      rem="leo_advised_daylight", consequence="Bondad siempre sigue tus consejos." } }))
end

function showDialog62()
  dialogs.SaveProgress("showDialog62")
  await(dialogs.ShowDialog("Qué rapidez. La tinta no tiene marcha atrás.", "Noah", "sad", "Right"))
  return showDialog64()
end

function showDialog63()
  dialogs.SaveProgress("showDialog63")
  await(dialogs.ShowDialog("De día. La gente cambia mucho con luz.", "Noah", "smile", "Right"))
  return showDialog64()
end

function showDialog64()
  dialogs.SaveProgress("showDialog64")
  await(dialogs.ShowDialog("A las seis cierro. A partir de ahí, aquí nadie manda callar.", "Noah", "smile", "Right", {
    { id=1, type="Free", text="Tengo que irme al teatro.", nextBlock=showDialog70 },
    { id=2, type="Premium", priceDiamond=15, text="Entonces, ¿puedo tocar algo?", nextBlock=showDialog65 } }))
end

function showDialog65()
  dialogs.SaveProgress("showDialog65")
  await(dialogs.StopMusic())
  await(dialogs.ShowDialog("[thought]Un estante de roble, cuarenta metros de largo. Apoyo en él el violín.", "Leo", "default", "Left"))
  return showDialog66()
end

function showDialog66()
  dialogs.SaveProgress("showDialog66")
  await(dialogs.ShowMiddleDialog("El estante empieza a vibrar. Luego, el siguiente. Luego, once mil libros."))
  return showDialog67()
end

function showDialog67()
  dialogs.SaveProgress("showDialog67")
  await(dialogs.ShowDialog("[thought]Ahí estoy. Empezaba a echarme de menos.", "Leo", "surprised", "Left"))
  return showDialog68()
end

function showDialog68()
  dialogs.SaveProgress("showDialog68")
  await(dialogs.ShowDialog("Hasta Poesía vibra. Y eso que nunca se apunta a nada.", "Noah", "smile", "Right"))
  return showDialog69()
end

function showDialog69()
  dialogs.SaveProgress("showDialog69")
  await(dialogs.ShowDialog("[thought]Noah siempre se vuelve hacia mí cuando habla. Nunca le he preguntado por qué.", "Leo", "default", "Left"))
  return showDialog70()
end

-- Thursday evening
function showDialog70()
  dialogs.SaveProgress("showDialog70")
  await(dialogs.StartMusic("calm_evening"))
  await(dialogs.ShowBackground("street_evening", false, ""))
  await(dialogs.ShowDialog("¡Jueves, su respuesta! «Entréguela. Hay gente que solo escucha cuando le cuesta algo».", "Leo", "smile", "Left"))
  return showDialog71()
end

function showDialog71()
  dialogs.SaveProgress("showDialog71")
  await(dialogs.ShowDialog("Querida y sabia Bondad.", "Leo", "smile", "Left"))
  return showDialog72()
end

function showDialog72()
  dialogs.SaveProgress("showDialog72")
  await(dialogs.StopMusic())
  await(dialogs.ShowDialog("[thought]Mi carta llevaba una posdata. Eso no se lo había contado nunca a nadie.", "Leo", "default", "Left"))
  return showDialog73()
end

function showDialog73()
  dialogs.SaveProgress("showDialog73")
  await(dialogs.ShowDialog("[thought]«Estoy perdiendo el oído». Seis páginas me costó dejarlo en cuatro palabras.", "Leo", "sad", "Left"))
  return showDialog74()
end

function showDialog74()
  dialogs.SaveProgress("showDialog74")
  await(dialogs.ShowDialog("[thought]La biblioteca está a dos minutos. Aún podría recuperarla.", "Leo", "default", "Left", {
    { id=1, type="Free", text="Dejarla donde está.", nextBlock=showDialog76 },
    { id=2, type="RewardVideo", text="¡Correr!", nextBlock=showDialog75 } }))
end

function showDialog75()
  dialogs.SaveProgress("showDialog75")
  await(dialogs.ShowDialog("Tarde. Se la llevaron hace diez minutos. Si yo hubiera visto algo.", "Noah", "smile", "Right"))
  return showDialog76()
end

function showDialog76()
  dialogs.SaveProgress("showDialog76")
  await(dialogs.ShowDialog("[thought]Y en la puerta de al lado vive una mujer que lo oye todo y no entiende nada.", "Leo", "default", "Left"))
  return showDialog77()
end

-- Ida's roof
function showDialog77()
  dialogs.SaveProgress("showDialog77")
  dialogs.HeroClothChange("MAINHERO", "main_coat_grey")
  await(dialogs.StartMusic("night_ride"))
  await(dialogs.ShowBackground("rooftop", false, ""))
  await(dialogs.ShowDialog("Los asuntos de la casa se arreglan en la azotea. Cerca del borde, nadie grita.", "Ida", "default", "Right"))
  return showDialog78()
end

function showDialog78()
  dialogs.SaveProgress("showDialog78")
  await(dialogs.ShowDialog("Un momento, me pongo los oídos. A las diez me los quito, y entonces sois encantadores.", "Ida", "smile", "Right"))
  return showDialog79()
end

function showDialog79()
  dialogs.SaveProgress("showDialog79")
  await(dialogs.ShowDialog("Tú primero.", "Leo", "smile", "Left"))
  return showDialog80()
end

function showDialog80()
  dialogs.SaveProgress("showDialog80")
  await(dialogs.ShowDialog("No, tú. Quiero ... esto.", "MAINHERO", "smile", "Right"))
  return showDialog81()
end

function showDialog81()
  dialogs.SaveProgress("showDialog81")
  await(dialogs.ShowDialog("Dos sobres. Número tres y número tres. Enhorabuena: os mudáis los dos.", "Ida", "default", "Right"))
  return showDialog82()
end

function showDialog82()
  dialogs.SaveProgress("showDialog82")
  await(dialogs.ShowDialog("¿Los dos? ¡Pero si me aconsejaron de maravilla!", "MAINHERO", "surprised", "Right"))
  return showDialog83()
end

function showDialog83()
  dialogs.SaveProgress("showDialog83")
  await(dialogs.ShowDialog("¡Y a mí!", "Leo", "surprised", "Left"))
  return showDialog84()
end

function showDialog84()
  dialogs.SaveProgress("showDialog84")
  await(dialogs.ShowDialog("La norma seis cuenta hasta tres, no toma partido. Dentro de dos domingos, a mediodía.", "Ida", "default", "Right"))
  return showDialog85()
end

function showDialog85()
  dialogs.SaveProgress("showDialog85")
  await(dialogs.ShowDialog("Y la norma siete: cada uno se lleva lo que escribió el otro.", "Ida", "smile", "Right"))
  return showDialog86()
end

function showDialog86()
  dialogs.SaveProgress("showDialog86")
  await(dialogs.ShowDialog("«Golpes. A diario». ¿Eso es todo?", "MAINHERO", "default", "Right"))
  return showDialog87()
end

function showDialog87()
  dialogs.SaveProgress("showDialog87")
  await(dialogs.StopMusic())
  await(dialogs.ShowDialog("[thought]Tinta verde. «Bondad». Tengo once cartas firmadas con esa B.", "Leo", "surprised", "Left"))
  return showDialog88()
end

function showDialog88()
  dialogs.SaveProgress("showDialog88")
  await(dialogs.ShowDialog("¿Qué pasa? ¿No ... mi letra?", "MAINHERO", "surprised", "Right"))
  return showDialog89()
end

function showDialog89()
  dialogs.SaveProgress("showDialog89")
  await(dialogs.ShowDialog("La letra, sí. ¿A quién más le escribes?", "Leo", "surprised", "Left"))
  dialogs.EndDialog(0, "")
end
