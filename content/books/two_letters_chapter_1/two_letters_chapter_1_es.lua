-- Tenga la bondad, capítulo 2: Dos cenas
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

-- Leo's door, Monday night
function showDialog1()
  dialogs.SaveProgress("showDialog1")
  await(dialogs.ShowDialog("No estás tocando.", "MAINHERO", "default", "Left"))
  return showDialog2()
end

function showDialog2()
  dialogs.SaveProgress("showDialog2")
  await(dialogs.ShowDialog("Son las once y veinte.", "Leo", "default", "Right"))
  return showDialog3()
end

function showDialog3()
  dialogs.SaveProgress("showDialog3")
  await(dialogs.ShowDialog("Ya sé qué hora es. He venido con las dos zapatillas.", "MAINHERO", "default", "Left"))
  return showDialog4()
end

function showDialog4()
  dialogs.SaveProgress("showDialog4")
  await(dialogs.ShowDialog("Entonces es grave.", "Leo", "smile", "Right"))
  return showDialog5()
end

function showDialog5()
  dialogs.SaveProgress("showDialog5")
  await(dialogs.ShowDialog("Cuatro noches sin una nota. ¿Estás enfermo?", "MAINHERO", "default", "Left"))
  return showDialog6()
end

function showDialog6()
  dialogs.SaveProgress("showDialog6")
  await(dialogs.ShowDialog("Escribiste: «Tenga la bondad de parar a las diez». Pues la he tenido.", "Leo", "default", "Right"))
  return showDialog7()
end

function showDialog7()
  dialogs.SaveProgress("showDialog7")
  await(dialogs.ShowDialog("Seis semanas sin oír una palabra de lo que digo, ¿y ahora me haces caso?", "MAINHERO", "surprised", "Left"))
  return showDialog8()
end

function showDialog8()
  dialogs.SaveProgress("showDialog8")
  await(dialogs.ShowDialog("Ayuda que lo pongas por escrito.", "Leo", "sad", "Right"))
  return showDialog9()
end

function showDialog9()
  dialogs.SaveProgress("showDialog9")
  await(dialogs.ShowDialog("[thought]No deja de mirarme la boca. Tendré pasta de dientes.", "MAINHERO", "default", "Left"))
  return showDialog10()
end

function showDialog10()
  dialogs.SaveProgress("showDialog10")
  await(dialogs.ShowDialog("No puedo dormir. Me quedo esperando a que pares, ¡y ya has parado!", "MAINHERO", "sad", "Left"))
  return showDialog11()
end

function showDialog11()
  dialogs.SaveProgress("showDialog11")
  await(dialogs.ShowDialog("Podría empezar. Y así podría parar.", "Leo", "smile", "Right"))
  return showDialog12()
end

function showDialog12()
  dialogs.SaveProgress("showDialog12")
  await(dialogs.ShowMiddleDialog("Algo negro pasa junto a tus tobillos, sin prisa. Sale de su piso."))
  return showDialog13()
end

function showDialog13()
  dialogs.SaveProgress("showDialog13")
  await(dialogs.ShowDialog("¡Coma! ¿Qué hacías ahí dentro?", "MAINHERO", "surprised", "Left"))
  return showDialog14()
end

function showDialog14()
  dialogs.SaveProgress("showDialog14")
  await(dialogs.ShowDialog("Es Fermata. Vive aquí.", "Leo", "surprised", "Right"))
  return showDialog15()
end

function showDialog15()
  dialogs.SaveProgress("showDialog15")
  await(dialogs.ShowDialog("Vive conmigo. Está a dieta.", "MAINHERO", "default", "Left"))
  return showDialog16()
end

function showDialog16()
  dialogs.SaveProgress("showDialog16")
  await(dialogs.ShowDialog("¿Con ese nombre? Pues aquí también.", "Leo", "default", "Right"))
  return showDialog17()
end

function showDialog17()
  dialogs.SaveProgress("showDialog17")
  await(dialogs.ShowDialog("Y Fermata, ¿qué clase de nombre es?", "MAINHERO", "surprised", "Left"))
  return showDialog18()
end

function showDialog18()
  dialogs.SaveProgress("showDialog18")
  await(dialogs.ShowDialog("Un signo musical. Quiere decir: aguanta hasta que alguien te suelte.", "Leo", "smile", "Right"))
  return showDialog19()
end

function showDialog19()
  dialogs.SaveProgress("showDialog19")
  await(dialogs.ShowDialog("Y Coma quiere decir: respira.", "MAINHERO", "smile", "Left"))
  return showDialog20()
end

function showDialog20()
  dialogs.SaveProgress("showDialog20")
  await(dialogs.ShowDialog("En música también. Para los que se olvidan.", "Leo", "smile", "Right"))
  return showDialog21()
end

function showDialog21()
  dialogs.SaveProgress("showDialog21")
  await(dialogs.ShowDialog("Entonces, ¿de quién es la gata?", "MAINHERO", "default", "Left"))
  await(dialogs.ShowReferencePath({
    { id="leo_cat_own", nextBlock=showDialog22, noCons=true },
    { id="leo_cat_yours", nextBlock=showDialog23, noCons=true } }))
end

function showDialog22()
  dialogs.SaveProgress("showDialog22")
  await(dialogs.ShowDialog("De sí misma. Tú y yo solo somos cocinas.", "Leo", "smile", "Right"))
  return showDialog24()
end

function showDialog23()
  dialogs.SaveProgress("showDialog23")
  await(dialogs.ShowDialog("Tuya. Yo solo soy la segunda cena.", "Leo", "smile", "Right"))
  return showDialog24()
end

function showDialog24()
  dialogs.SaveProgress("showDialog24")
  await(dialogs.ShowDialog("Buenas noches, Bonda... Bonitas zapatillas.", "Leo", "surprised", "Right"))
  return showDialog25()
end

-- Two flats, one wall, no music
function showDialog25()
  dialogs.SaveProgress("showDialog25")
  await(dialogs.StopMusic())
  await(dialogs.StopAmbient())
  await(dialogs.ShowBackground("flat_night", false, ""))
  await(dialogs.ShowDialog("Hay tanto silencio que oigo la lámpara. No tiene conversación.", "MAINHERO", "sad", "Left"))
  return showDialog26()
end

function showDialog26()
  dialogs.SaveProgress("showDialog26")
  await(dialogs.ShowMiddleDialog("Das tres golpes en la pared. Suaves, por una vez. Vuelven otros tres, igual de suaves."))
  return showDialog27()
end

function showDialog27()
  dialogs.SaveProgress("showDialog27")
  await(dialogs.ShowDialog("Buenas noches a ti también.", "MAINHERO", "smile", "Left"))
  return showDialog28()
end

function showDialog28()
  dialogs.SaveProgress("showDialog28")
  await(dialogs.StartMusic("warm_piano"))
  await(dialogs.ShowDialog("«Querido Razón: me contó usted una verdad. Aquí tiene otra».", "MAINHERO", "default", "Left"))
  return showDialog29()
end

function showDialog29()
  dialogs.SaveProgress("showDialog29")
  await(dialogs.ShowDialog("«Mi madre era sorda. Yo era su radio: la lluvia, la tetera, los vecinos, todo».", "MAINHERO", "default", "Left"))
  return showDialog30()
end

function showDialog30()
  dialogs.SaveProgress("showDialog30")
  await(dialogs.ShowDialog("«Al final, en el hospital, me preguntó a qué sonaba la habitación».", "MAINHERO", "sad", "Left"))
  return showDialog31()
end

function showDialog31()
  dialogs.SaveProgress("showDialog31")
  await(dialogs.StartAmbient("river_birds"))
  await(dialogs.ShowDialog("«Sonaba a máquinas. Le dije: a pájaros».", "MAINHERO", "sad", "Left"))
  return showDialog32()
end

function showDialog32()
  dialogs.SaveProgress("showDialog32")
  await(dialogs.ShowDialog("«Sonrió. Es el único subtítulo falso que he puesto en mi vida».", "MAINHERO", "sad", "Left", {
    { id=1, type="Free", text="«¿Hice mal?».", nextBlock=showDialog33,
      rem="asked_wrong", consequence="Razón recordará la pregunta." },
    { id=2, type="Free", text="«No me conteste, por favor».", nextBlock=showDialog33,
      rem="asked_silence", consequence="Razón recordará el ruego." } }))
end

-- The library
function showDialog33()
  dialogs.SaveProgress("showDialog33")
  dialogs.HeroClothChange("MAINHERO", "main_coat_grey")
  await(dialogs.StopAmbient())
  await(dialogs.StartMusic("bright_morning"))
  await(dialogs.ShowBackground("archive", false, ""))
  await(dialogs.ShowDialog("No te he visto. Traes mala cara.", "Noah", "sad", "Right"))
  return showDialog34()
end

function showDialog34()
  dialogs.SaveProgress("showDialog34")
  await(dialogs.ShowDialog("Mi vecino ha dejado de hacer ruido. Es insoportable.", "MAINHERO", "sad", "Left"))
  return showDialog35()
end

function showDialog35()
  dialogs.SaveProgress("showDialog35")
  await(dialogs.ShowDialog("Te acompaño en el sentimiento.", "Noah", "smile", "Right"))
  return showDialog36()
end

function showDialog36()
  dialogs.SaveProgress("showDialog36")
  await(dialogs.ShowDialog("«Querida Bondad: no me cuente más secretos, por favor. No los merezco».", "MAINHERO", "default", "Left"))
  return showDialog37()
end

function showDialog37()
  dialogs.SaveProgress("showDialog37")
  await(dialogs.ShowDialog("¡Tarde! Acabo de meter el más grande en el patín.", "MAINHERO", "surprised", "Left"))
  return showDialog38()
end

function showDialog38()
  dialogs.SaveProgress("showDialog38")
  await(dialogs.ShowDialog("Ya no está. ¡Noah, hace un minuto estaba aquí!", "MAINHERO", "surprised", "Left"))
  return showDialog39()
end

function showDialog39()
  dialogs.SaveProgress("showDialog39")
  await(dialogs.ShowMiddleDialog("Al fondo de las estanterías, un abrigo dobla la esquina. Con muchísima prisa."))
  return showDialog40()
end

function showDialog40()
  dialogs.SaveProgress("showDialog40")
  await(dialogs.ShowImportantDialog("timing choice"))
  return showDialog41()
end

function showDialog41()
  dialogs.SaveProgress("showDialog41")
  await(dialogs.ShowDialogTime("No puedo decirte quién es. Secreto profesional.", "Noah", "default", "Right", 6, {
    { id=1, type="Free", text="¡Llamarlo!", nextBlock=showDialog42 },
    { id=2, type="Free", text="¡Correr tras él!", isRnd=true, nextBlock=showDialog43 } }))
end

function showDialog42()
  dialogs.SaveProgress("showDialog42")
  await(dialogs.ShowMiddleDialog("«¡Razón!». Se vuelven cuarenta lectores. El abrigo, no."))
  await(dialogs.ShowReferencePath({
    { id="quite_roses", nextBlock=showDialog44, consequence="Te lo habías imaginado de otra manera." },
    { id="quite_secret", nextBlock=showDialog45, consequence="Te lo habías imaginado de otra manera." } }))
end

function showDialog43()
  dialogs.SaveProgress("showDialog43")
  await(dialogs.ShowMiddleDialog("Se te cruza un carrito de guías de viaje. Cuando llegas, la puerta todavía se mueve."))
  await(dialogs.ShowReferencePath({
    { id="quite_roses", nextBlock=showDialog44, consequence="Te lo habías imaginado de otra manera." },
    { id="quite_secret", nextBlock=showDialog45, consequence="Te lo habías imaginado de otra manera." } }))
end

function showDialog44()
  dialogs.SaveProgress("showDialog44")
  await(dialogs.ShowDialog("¡Ese hombre no tiene setenta años! ¡No ha hablado con una rosa en su vida!", "MAINHERO", "surprised", "Left"))
  return showDialog46()
end

function showDialog45()
  dialogs.SaveProgress("showDialog45")
  await(dialogs.ShowDialog("¡Ese hombre no tiene sesenta años! Así que ese era el secreto. ¡Tiene rodillas!", "MAINHERO", "surprised", "Left"))
  return showDialog46()
end

function showDialog46()
  dialogs.SaveProgress("showDialog46")
  await(dialogs.ShowDialog("Yo nunca dije cuántos tenía.", "Noah", "smile", "Right"))
  return showDialog47()
end

function showDialog47()
  dialogs.SaveProgress("showDialog47")
  await(dialogs.ShowDialog("Pero lo conoces.", "MAINHERO", "default", "Left"))
  return showDialog48()
end

function showDialog48()
  dialogs.SaveProgress("showDialog48")
  await(dialogs.ShowDialog("Conozco muy bien dos carnés de lector. Han sido seis semanas muy duras.", "Noah", "sad", "Right"))
  return showDialog49()
end

function showDialog49()
  dialogs.SaveProgress("showDialog49")
  await(dialogs.ShowDialog("También tengo un secreto mío. Ese sí puedo contarlo. Con un café delante.", "Noah", "flirty", "Right", {
    { id=1, type="Free", text="Guárdamelo caliente.", nextBlock=showDialog56 },
    { id=2, type="Premium", priceDiamond=18, text="Tengo media hora.", nextBlock=showDialog50,
      motivationID=3, animationTip="Un vals entre las mesas" } }))
end

function showDialog50()
  dialogs.SaveProgress("showDialog50")
  dialogs.GiveLovePoints("Noah", 1)
  await(dialogs.ShowBackground("cafe_day", false, ""))
  await(dialogs.StartAmbient("cafe_murmur"))
  await(dialogs.StartMusic("waltz"))
  await(dialogs.ShowDialog("El invierno pasado ordené las novelas del mar. Tres veces. Tú estabas al lado.", "Noah", "smile", "Right"))
  return showDialog51()
end

function showDialog51()
  dialogs.SaveProgress("showDialog51")
  await(dialogs.ShowDialog("Creía que eras meticuloso.", "MAINHERO", "smile", "Left"))
  return showDialog52()
end

function showDialog52()
  dialogs.SaveProgress("showDialog52")
  await(dialogs.ShowDialog("Y lo fui. Ahora lo sé todo sobre faros. Pregunta lo que quieras.", "Noah", "flirty", "Right"))
  return showDialog53()
end

function showDialog53()
  dialogs.SaveProgress("showDialog53")
  await(dialogs.ShowDialog("¿Bailas?", "MAINHERO", "flirty", "Left"))
  return showDialog54()
end

function showDialog54()
  dialogs.SaveProgress("showDialog54")
  await(dialogs.ShowDialog("Eso es otro estante. Pero sí.", "Noah", "surprised", "Right"))
  return showDialog55()
end

function showDialog55()
  dialogs.SaveProgress("showDialog55")
  await(dialogs.ShowMiddleDialog("Un vals, tres mesas y un hombre que le pide perdón a cada silla."))
  return showDialog56()
end

function showDialog56()
  dialogs.SaveProgress("showDialog56")
  await(dialogs.StartChatDialog("MAINHERO", "Mia", true))
  return showDialog57()
end

function showDialog57()
  dialogs.SaveProgress("showDialog57")
  await(dialogs.SendItemPhoto("MAINHERO", "flat_night", "rubber_thing"))
  return showDialog58()
end

function showDialog58()
  dialogs.SaveProgress("showDialog58")
  await(dialogs.ShowDialog("[phone]¿Qué demonios es esto? Estaba en objetos perdidos, al lado del patín.", "MAINHERO", "", "None"))
  return showDialog59()
end

function showDialog59()
  dialogs.SaveProgress("showDialog59")
  await(dialogs.ShowDialog("[phone]¡Una sordina! Se la pones a un violín y los vecinos te mandan flores.", "Mia", "", "None"))
  return showDialog60()
end

function showDialog60()
  dialogs.SaveProgress("showDialog60")
  await(dialogs.ShowDialog("[phone]Alguien la perdió allí hace seis semanas.", "MAINHERO", "", "None"))
  return showDialog61()
end

function showDialog61()
  dialogs.SaveProgress("showDialog61")
  await(dialogs.ShowDialog("[phone]Entonces, en esta ciudad hay un violinista muy ruidoso.", "Mia", "", "None"))
  return showDialog62()
end

function showDialog62()
  dialogs.SaveProgress("showDialog62")
  await(dialogs.ShowDialog("[phone]Sé dónde vive.", "MAINHERO", "", "None"))
  return showDialog63()
end

-- Leo's door, Tuesday night
function showDialog63()
  dialogs.SaveProgress("showDialog63")
  dialogs.HeroClothChange("MAINHERO", "main_casual")
  await(dialogs.StartMusic("quiet_tension"))
  await(dialogs.StartAmbient("city_rain"))
  await(dialogs.ShowBackground("flat_night", false, ""))
  await(dialogs.PlayMusicOnce("door_bell"))
  await(dialogs.ShowMiddleDialog("Llamas al timbre. Vuelves a llamar. Bajo su puerta hay luz, y dos pies que van y vienen."))
  return showDialog64()
end

function showDialog64()
  dialogs.SaveProgress("showDialog64")
  await(dialogs.ShowDialog("¡Que te veo los pies!", "MAINHERO", "default", "Left", {
    { id=1, type="Free", text="Llamar hasta fundir el timbre.", nextBlock=showDialog65 },
    { id=2, type="RewardVideo", text="Mirar por la ranura del correo.", nextBlock=showDialog66 } }))
end

function showDialog65()
  dialogs.SaveProgress("showDialog65")
  await(dialogs.ShowMiddleDialog("Llamas hasta dejar afónico el timbre. Los pies siguen a lo suyo."))
  return showDialog67()
end

function showDialog66()
  dialogs.SaveProgress("showDialog66")
  await(dialogs.ShowMiddleDialog("Está tocando. El arco no roza las cuerdas. La pieza entera, sin un sonido."))
  return showDialog67()
end

function showDialog67()
  dialogs.SaveProgress("showDialog67")
  await(dialogs.ShowMiddleDialog("Te apoyas, furiosa, en la pared y en el interruptor. Se va la luz. Vuelve. Él abre."))
  return showDialog68()
end

function showDialog68()
  dialogs.SaveProgress("showDialog68")
  await(dialogs.ShowDialog("¡Esto llevaba seis semanas en la biblioteca!", "MAINHERO", "default", "Left"))
  return showDialog69()
end

function showDialog69()
  dialogs.SaveProgress("showDialog69")
  await(dialogs.ShowDialog("Mi sordina.", "Leo", "surprised", "Right"))
  return showDialog70()
end

function showDialog70()
  dialogs.SaveProgress("showDialog70")
  await(dialogs.ShowDialog("¡Tú la pones y yo duermo! ¿Por qué no la has usado nunca?", "MAINHERO", "surprised", "Left"))
  return showDialog71()
end

function showDialog71()
  dialogs.SaveProgress("showDialog71")
  await(dialogs.ShowDialog("Porque con eso puesto no me oigo.", "Leo", "sad", "Right"))
  return showDialog72()
end

function showDialog72()
  dialogs.SaveProgress("showDialog72")
  await(dialogs.ShowDialog("Venga ya. No hay peor sordo que...", "MAINHERO", "default", "Left"))
  return showDialog73()
end

function showDialog73()
  dialogs.SaveProgress("showDialog73")
  await(dialogs.StopMusic())
  await(dialogs.ShowDialog("[thought]El timbre. Cómo me mira la boca. «¿El bajo? No. Esto es un violín».", "MAINHERO", "surprised", "Left"))
  return showDialog74()
end

function showDialog74()
  dialogs.SaveProgress("showDialog74")
  await(dialogs.ShowDialog("[thought]«Qué silencio, ser el único».", "MAINHERO", "sad", "Left"))
  return showDialog75()
end

function showDialog75()
  dialogs.SaveProgress("showDialog75")
  await(dialogs.ShowMiddleDialog("Lo dices sin voz. Solo con los labios."))
  return showDialog76()
end

function showDialog76()
  dialogs.SaveProgress("showDialog76")
  await(dialogs.ShowDialog("Querido Razón.", "MAINHERO", "sad", "Left"))
  return showDialog77()
end

function showDialog77()
  dialogs.SaveProgress("showDialog77")
  await(dialogs.ShowDialog("Sí, Bondad.", "Leo", "sad", "Right", "zoom"))
  return showDialog78()
end

function showDialog78()
  dialogs.SaveProgress("showDialog78")
  await(dialogs.ShowDialog("¿Desde cuándo?", "MAINHERO", "default", "Left"))
  return showDialog79()
end

function showDialog79()
  dialogs.SaveProgress("showDialog79")
  await(dialogs.ShowDialog("Desde la azotea. Desde tu B.", "Leo", "sad", "Right"))
  return showDialog80()
end

function showDialog80()
  dialogs.SaveProgress("showDialog80")
  await(dialogs.ShowDialog("Ayer te conté lo de mi madre. ¡Y tú sabías quién te lo contaba!", "MAINHERO", "sad", "Left"))
  return showDialog81()
end

function showDialog81()
  dialogs.SaveProgress("showDialog81")
  await(dialogs.ShowDialog("En ese estante yo era alguien que te caía bien. Quería serlo una semana más.", "Leo", "sad", "Right"))
  return showDialog82()
end

function showDialog82()
  dialogs.SaveProgress("showDialog82")
  await(dialogs.ShowDialog("Y una vez me dijiste algo bonito. Aquí, en esta puerta.", "Leo", "smile", "Right"))
  await(dialogs.ShowReferencePath({
    { id="cap_regrettable", nextBlock=showDialog83, consequence="Leo recuerda tu palabra. A su manera." },
    { id="cap_unforgivable", nextBlock=showDialog84, consequence="Leo recuerda tu palabra. A su manera." } }))
end

function showDialog83()
  dialogs.SaveProgress("showDialog83")
  await(dialogs.ShowDialog("«Violín, admirable». Vivo de eso desde entonces.", "Leo", "smile", "Right"))
  return showDialog85()
end

function showDialog84()
  dialogs.SaveProgress("showDialog84")
  await(dialogs.ShowDialog("«Violín, inolvidable». Vivo de eso desde entonces.", "Leo", "smile", "Right"))
  return showDialog85()
end

function showDialog85()
  dialogs.SaveProgress("showDialog85")
  await(dialogs.ShowDialog("[thought]Eso no es lo que dije.", "MAINHERO", "surprised", "Left", {
    { id=1, type="Free", text="Decírselo.", nextBlock=showDialog86,
      rem="told_word", consequence="Leo pidió la verdad. La tuvo." },
    { id=2, type="Free", text="Dejarle esa palabra.", nextBlock=showDialog87,
      rem="kept_word", consequence="Leo no solo lee los labios." } }))
end

function showDialog86()
  dialogs.SaveProgress("showDialog86")
  await(dialogs.ShowDialog("Era otra palabra, Leo. Solo se parecen en los labios.", "MAINHERO", "sad", "Left"))
  return showDialog88()
end

function showDialog87()
  dialogs.SaveProgress("showDialog87")
  await(dialogs.ShowDialog("Asientes con la cabeza. Pero tus cejas dicen que era otra palabra.", "Leo", "sad", "Right"))
  return showDialog88()
end

function showDialog88()
  dialogs.SaveProgress("showDialog88")
  await(dialogs.ShowDialog("Así que era un insulto. Y yo di las gracias.", "Leo", "sad", "Right"))
  return showDialog89()
end

function showDialog89()
  dialogs.SaveProgress("showDialog89")
  await(dialogs.ShowDialog("Llevas seis semanas oyéndome todas las noches. La verdad, por favor. ¿Todavía valgo algo?", "Leo", "default", "Right"))
  dialogs.EndDialog(0, "")
end
