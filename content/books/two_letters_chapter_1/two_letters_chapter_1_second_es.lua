-- Tenga la bondad, capítulo 2: Dos cenas (Leo's side)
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
  await(dialogs.ShowDialog("No estás tocando.", "MAINHERO", "default", "Right"))
  return showDialog2()
end

function showDialog2()
  dialogs.SaveProgress("showDialog2")
  await(dialogs.ShowDialog("Son las once y veinte.", "Leo", "default", "Left"))
  return showDialog3()
end

function showDialog3()
  dialogs.SaveProgress("showDialog3")
  await(dialogs.ShowDialog("Ya sé qué hora es. He venido con las dos zapatillas.", "MAINHERO", "default", "Right"))
  return showDialog4()
end

function showDialog4()
  dialogs.SaveProgress("showDialog4")
  await(dialogs.ShowDialog("Entonces es grave.", "Leo", "smile", "Left"))
  return showDialog5()
end

function showDialog5()
  dialogs.SaveProgress("showDialog5")
  await(dialogs.ShowDialog("Cuatro noches sin una nota. ¿Estás enfermo?", "MAINHERO", "default", "Right"))
  return showDialog6()
end

function showDialog6()
  dialogs.SaveProgress("showDialog6")
  await(dialogs.ShowDialog("Escribiste: «Tenga la bondad de parar a las diez». Pues la he tenido.", "Leo", "default", "Left"))
  return showDialog7()
end

function showDialog7()
  dialogs.SaveProgress("showDialog7")
  await(dialogs.ShowDialog("Seis semanas sin oír una palabra de lo que digo, ¿y ahora me haces caso?", "MAINHERO", "surprised", "Right"))
  return showDialog8()
end

function showDialog8()
  dialogs.SaveProgress("showDialog8")
  await(dialogs.ShowDialog("Ayuda que lo pongas por escrito.", "Leo", "sad", "Left"))
  return showDialog9()
end

function showDialog9()
  dialogs.SaveProgress("showDialog9")
  await(dialogs.ShowDialog("[thought]Tiene pasta de dientes en el labio y miedo a los gansos. Lo segundo no debería saberlo.", "Leo", "default", "Left"))
  return showDialog10()
end

function showDialog10()
  dialogs.SaveProgress("showDialog10")
  await(dialogs.ShowDialog("No puedo dormir. Me quedo esperando a que pares, ¡y ya has parado!", "MAINHERO", "sad", "Right"))
  return showDialog11()
end

function showDialog11()
  dialogs.SaveProgress("showDialog11")
  await(dialogs.ShowDialog("Podría empezar. Y así podría parar.", "Leo", "smile", "Left"))
  return showDialog12()
end

function showDialog12()
  dialogs.SaveProgress("showDialog12")
  await(dialogs.ShowMiddleDialog("Algo negro pasa junto a tus tobillos, sin prisa, y se sienta entre los dos."))
  return showDialog13()
end

function showDialog13()
  dialogs.SaveProgress("showDialog13")
  await(dialogs.ShowDialog("¡Coma! ¿Qué hacías ahí dentro?", "MAINHERO", "surprised", "Right"))
  return showDialog14()
end

function showDialog14()
  dialogs.SaveProgress("showDialog14")
  await(dialogs.ShowDialog("Es Fermata. Vive aquí.", "Leo", "surprised", "Left"))
  return showDialog15()
end

function showDialog15()
  dialogs.SaveProgress("showDialog15")
  await(dialogs.ShowDialog("Vive conmigo. Está a dieta.", "MAINHERO", "default", "Right"))
  return showDialog16()
end

function showDialog16()
  dialogs.SaveProgress("showDialog16")
  await(dialogs.ShowDialog("¿Con ese nombre? Pues aquí también.", "Leo", "default", "Left"))
  return showDialog17()
end

function showDialog17()
  dialogs.SaveProgress("showDialog17")
  await(dialogs.ShowDialog("Y Fermata, ¿qué clase de nombre es?", "MAINHERO", "surprised", "Right"))
  return showDialog18()
end

function showDialog18()
  dialogs.SaveProgress("showDialog18")
  await(dialogs.ShowDialog("Un signo musical. Quiere decir: aguanta hasta que alguien te suelte.", "Leo", "smile", "Left"))
  return showDialog19()
end

function showDialog19()
  dialogs.SaveProgress("showDialog19")
  await(dialogs.ShowDialog("Y Coma quiere decir: respira.", "MAINHERO", "smile", "Right"))
  return showDialog20()
end

function showDialog20()
  dialogs.SaveProgress("showDialog20")
  await(dialogs.ShowDialog("En música también. Para los que se olvidan.", "Leo", "smile", "Left"))
  return showDialog21()
end

function showDialog21()
  dialogs.SaveProgress("showDialog21")
  await(dialogs.ShowDialog("Entonces, ¿de quién es la gata?", "MAINHERO", "default", "Right", {
    { id=1, type="Free", text="De sí misma. Solo somos cocinas.", nextBlock=showDialog22, rem="leo_cat_own" },
    { id=2, type="Free", text="Tuya. Yo solo soy la segunda cena.", nextBlock=showDialog23, rem="leo_cat_yours" } }))
end

function showDialog22()
  dialogs.SaveProgress("showDialog22")
  await(dialogs.ShowDialog("De sí misma. Tú y yo solo somos cocinas.", "Leo", "smile", "Left"))
  return showDialog24()
end

function showDialog23()
  dialogs.SaveProgress("showDialog23")
  await(dialogs.ShowDialog("Tuya. Yo solo soy la segunda cena.", "Leo", "smile", "Left"))
  return showDialog24()
end

function showDialog24()
  dialogs.SaveProgress("showDialog24")
  await(dialogs.ShowDialog("Buenas noches, Bonda... Bonitas zapatillas.", "Leo", "surprised", "Left"))
  return showDialog25()
end

-- Two flats, one wall, no music
function showDialog25()
  dialogs.SaveProgress("showDialog25")
  await(dialogs.StopMusic())
  await(dialogs.StopAmbient())
  await(dialogs.ShowDialog("Nueve cartas, y todas empiezan por «Soy yo». A partir de ahí, ninguna mejora.", "Leo", "sad", "Left"))
  return showDialog26()
end

function showDialog26()
  dialogs.SaveProgress("showDialog26")
  await(dialogs.ShowMiddleDialog("Tienes la mano en la pared. Tres golpes suaves. Luego, otros tres, a compás."))
  return showDialog27()
end

function showDialog27()
  dialogs.SaveProgress("showDialog27")
  await(dialogs.ShowDialog("Da las buenas noches dos veces. Muy propio de ella.", "Leo", "smile", "Left"))
  return showDialog28()
end

function showDialog28()
  dialogs.SaveProgress("showDialog28")
  await(dialogs.StartMusic("warm_piano"))
  await(dialogs.ShowDialog("«Querida Bondad: no me cuente más secretos, por favor».", "Leo", "default", "Left"))
  return showDialog29()
end

function showDialog29()
  dialogs.SaveProgress("showDialog29")
  await(dialogs.ShowDialog("«No los merezco mientras no sepa usted una cosa de mí».", "Leo", "sad", "Left"))
  return showDialog30()
end

function showDialog30()
  dialogs.SaveProgress("showDialog30")
  await(dialogs.ShowDialog("[thought]¿Y qué cosa? La escribo y la tacho. Con esta van diez cartas.", "Leo", "default", "Left"))
  return showDialog31()
end

function showDialog31()
  dialogs.SaveProgress("showDialog31")
  await(dialogs.ShowMiddleDialog("Hay luz bajo su puerta. Ella también escribe. A ti, a cuatro pasos."))
  return showDialog32()
end

function showDialog32()
  dialogs.SaveProgress("showDialog32")
  await(dialogs.ShowDialog("[thought]¿Y dónde meto la carta número diez?", "Leo", "default", "Left", {
    { id=1, type="Free", text="En el bolsillo. Para mañana.", nextBlock=showDialog33 },
    { id=2, type="Free", text="En el violín. Ahí no mira nadie.", nextBlock=showDialog33 } }))
end

-- The library
function showDialog33()
  dialogs.SaveProgress("showDialog33")
  dialogs.HeroClothChange("MAINHERO", "main_coat_grey")
  await(dialogs.StartMusic("bright_morning"))
  await(dialogs.ShowBackground("archive", false, ""))
  await(dialogs.ShowDialog("No te he visto. Traes mala cara.", "Noah", "sad", "Right"))
  return showDialog34()
end

function showDialog34()
  dialogs.SaveProgress("showDialog34")
  await(dialogs.ShowDialog("He dejado de hacer ruido. Mi vecina necesita dormir.", "Leo", "sad", "Left"))
  return showDialog35()
end

function showDialog35()
  dialogs.SaveProgress("showDialog35")
  await(dialogs.ShowDialog("Y ahora no pega ojo. Supongo. Yo no sé nada.", "Noah", "smile", "Right"))
  return showDialog36()
end

function showDialog36()
  dialogs.SaveProgress("showDialog36")
  await(dialogs.ShowDialog("«Me preguntó a qué sonaba la habitación. Sonaba a máquinas. Le dije: a pájaros».", "Leo", "default", "Left"))
  return showDialog37()
end

function showDialog37()
  dialogs.SaveProgress("showDialog37")
  await(dialogs.ShowDialog("[thought]Eso se lo escribió a un anciano de buen corazón. Y quien lo lee soy yo.", "Leo", "sad", "Left"))
  return showDialog38()
end

function showDialog38()
  dialogs.SaveProgress("showDialog38")
  await(dialogs.ShowDialog("[thought]Noah mira por encima de mi hombro. Ya sé a quién.", "Leo", "surprised", "Left"))
  return showDialog39()
end

function showDialog39()
  dialogs.SaveProgress("showDialog39")
  await(dialogs.ShowMiddleDialog("La ves en el cristal de una vitrina, con el brazo metido en el patín hasta el codo."))
  return showDialog40()
end

function showDialog40()
  dialogs.SaveProgress("showDialog40")
  await(dialogs.ShowImportantDialog("timing choice"))
  return showDialog41()
end

function showDialog41()
  dialogs.SaveProgress("showDialog41")
  await(dialogs.ShowDialogTime("No puedo esconderte. Solo puedo no haberte visto.", "Noah", "default", "Right", 6, {
    { id=1, type="Free", text="¡Salir por Poesía!", nextBlock=showDialog42 },
    { id=2, type="Free", text="¡Salir por Derecho!", isRnd=true, nextBlock=showDialog43 } }))
end

function showDialog42()
  dialogs.SaveProgress("showDialog42")
  await(dialogs.ShowMiddleDialog("Cuarenta lectores levantan la vista a la vez. No sabes por qué, y no te paras."))
  await(dialogs.ShowReferencePath({
    { id="kindly_hat", nextBlock=showDialog44, consequence="Te la habías imaginado de otra manera." },
    { id="kindly_school", nextBlock=showDialog45, consequence="Te la habías imaginado de otra manera." } }))
end

function showDialog43()
  dialogs.SaveProgress("showDialog43")
  await(dialogs.ShowMiddleDialog("El suelo tiembla. Alguien corre. Alguien se encuentra con un carrito."))
  await(dialogs.ShowReferencePath({
    { id="kindly_hat", nextBlock=showDialog44, consequence="Te la habías imaginado de otra manera." },
    { id="kindly_school", nextBlock=showDialog45, consequence="Te la habías imaginado de otra manera." } }))
end

function showDialog44()
  dialogs.SaveProgress("showDialog44")
  await(dialogs.ShowDialog("[thought]Hasta el jueves tenía ochenta años y un sombrero grande. Echo de menos el sombrero.", "Leo", "sad", "Left"))
  return showDialog46()
end

function showDialog45()
  dialogs.SaveProgress("showDialog45")
  await(dialogs.ShowDialog("[thought]Hasta el jueves era una directora jubilada. Aún me parece que le debo los deberes.", "Leo", "sad", "Left"))
  return showDialog46()
end

function showDialog46()
  dialogs.SaveProgress("showDialog46")
  await(dialogs.ShowBackground("theatre_stage", false, ""))
  await(dialogs.ShowDialog("Vienes sin aliento. ¿Quién te persigue?", "Adam", "surprised", "Right"))
  return showDialog47()
end

function showDialog47()
  dialogs.SaveProgress("showDialog47")
  await(dialogs.ShowDialog("Una viejecita de la biblioteca.", "Leo", "default", "Left"))
  return showDialog48()
end

function showDialog48()
  dialogs.SaveProgress("showDialog48")
  await(dialogs.ShowDialog("El ensayo general es el viernes. Y sigo sin oírte la última página.", "Adam", "sad", "Right"))
  return showDialog49()
end

function showDialog49()
  dialogs.SaveProgress("showDialog49")
  await(dialogs.ShowDialog("El escenario es nuestro durante media hora.", "Adam", "smile", "Right", {
    { id=1, type="Free", text="Necesito estar a solas con ella.", nextBlock=showDialog56 },
    { id=2, type="Premium", priceDiamond=18, text="Tócala conmigo. De espaldas.", nextBlock=showDialog50 } }))
end

function showDialog50()
  dialogs.SaveProgress("showDialog50")
  await(dialogs.ShowDialog("¿Como cuando éramos estudiantes? Pues date la vuelta.", "Adam", "smile", "Right"))
  return showDialog51()
end

function showDialog51()
  dialogs.SaveProgress("showDialog51")
  await(dialogs.StopMusic())
  await(dialogs.ShowMiddleDialog("Su espalda contra la tuya. Su violín te entra por los omóplatos."))
  return showDialog52()
end

function showDialog52()
  dialogs.SaveProgress("showDialog52")
  await(dialogs.ShowDialog("Desafinas.", "Leo", "smile", "Left"))
  return showDialog53()
end

function showDialog53()
  dialogs.SaveProgress("showDialog53")
  await(dialogs.ShowDialog("¿Lo has oído?", "Adam", "surprised", "Right"))
  return showDialog54()
end

function showDialog54()
  dialogs.SaveProgress("showDialog54")
  await(dialogs.ShowDialog("Lo he notado. Justo debajo del hombro izquierdo.", "Leo", "smile", "Left"))
  return showDialog55()
end

function showDialog55()
  dialogs.SaveProgress("showDialog55")
  await(dialogs.ShowDialog("[thought]No pregunta. Solo se apoya un poco más.", "Leo", "sad", "Left"))
  return showDialog56()
end

function showDialog56()
  dialogs.SaveProgress("showDialog56")
  await(dialogs.StartChatDialog("Leo", "Adam", true))
  return showDialog57()
end

function showDialog57()
  dialogs.SaveProgress("showDialog57")
  await(dialogs.SendHeroPhoto("Adam", "theatre_stage", "smile"))
  return showDialog58()
end

function showDialog58()
  dialogs.SaveProgress("showDialog58")
  await(dialogs.ShowDialog("[phone]Tu sitio del sábado. Me he puesto encima para calentártelo.", "Adam", "", "None"))
  return showDialog59()
end

function showDialog59()
  dialogs.SaveProgress("showDialog59")
  await(dialogs.ShowDialog("[phone]No puedo ensayar. Despertaría a la vecina.", "Leo", "", "None"))
  return showDialog60()
end

function showDialog60()
  dialogs.SaveProgress("showDialog60")
  await(dialogs.ShowDialog("[phone]¿A la horrible?", "Adam", "", "None"))
  return showDialog61()
end

function showDialog61()
  dialogs.SaveProgress("showDialog61")
  await(dialogs.ShowDialog("[phone]No es horrible. Es Bondad.", "Leo", "", "None"))
  return showDialog62()
end

function showDialog62()
  dialogs.SaveProgress("showDialog62")
  await(dialogs.ShowDialog("[phone]¿Bondad? El martes era un monstruo.", "Adam", "", "None"))
  return showDialog63()
end

-- Leo's door, Tuesday night
function showDialog63()
  dialogs.SaveProgress("showDialog63")
  dialogs.HeroClothChange("MAINHERO", "main_casual")
  await(dialogs.StartMusic("quiet_tension"))
  await(dialogs.ShowBackground("flat_night", false, ""))
  await(dialogs.ShowMiddleDialog("Vas y vienes con la carta número diez. En el rellano, silencio. Como siempre."))
  return showDialog64()
end

function showDialog64()
  dialogs.SaveProgress("showDialog64")
  await(dialogs.ShowDialog("[thought]Se lo digo mañana. O el domingo. O por correo, desde el extranjero.", "Leo", "default", "Left", {
    { id=1, type="Free", text="Leerla en voz alta, para ensayar.", nextBlock=showDialog65 },
    { id=2, type="RewardVideo", text="Tocar la pieza. Sin un sonido.", nextBlock=showDialog66 } }))
end

function showDialog65()
  dialogs.SaveProgress("showDialog65")
  await(dialogs.ShowDialog("«Querida Bondad: soy yo». No. «Querida Bondad: suelte la zapatilla, por favor».", "Leo", "sad", "Left"))
  return showDialog67()
end

function showDialog66()
  dialogs.SaveProgress("showDialog66")
  await(dialogs.ShowMiddleDialog("El arco no roza las cuerdas. Nunca la has tocado mejor."))
  return showDialog67()
end

function showDialog67()
  dialogs.SaveProgress("showDialog67")
  await(dialogs.ShowMiddleDialog("La raya de luz bajo la puerta se apaga y se enciende. Abres."))
  return showDialog68()
end

function showDialog68()
  dialogs.SaveProgress("showDialog68")
  await(dialogs.ShowDialog("¡Esto llevaba seis semanas en la biblioteca!", "MAINHERO", "default", "Right"))
  return showDialog69()
end

function showDialog69()
  dialogs.SaveProgress("showDialog69")
  await(dialogs.ShowDialog("Mi sordina.", "Leo", "surprised", "Left"))
  return showDialog70()
end

function showDialog70()
  dialogs.SaveProgress("showDialog70")
  await(dialogs.ShowDialog("¡Tú la pones y yo duermo! ¿Por qué no la has usado nunca?", "MAINHERO", "surprised", "Right"))
  return showDialog71()
end

function showDialog71()
  dialogs.SaveProgress("showDialog71")
  await(dialogs.ShowDialog("Porque con eso puesto no me oigo.", "Leo", "sad", "Left"))
  return showDialog72()
end

function showDialog72()
  dialogs.SaveProgress("showDialog72")
  await(dialogs.ShowDialog("Venga ya. No hay peor sordo que...", "MAINHERO", "default", "Right"))
  return showDialog73()
end

function showDialog73()
  dialogs.SaveProgress("showDialog73")
  await(dialogs.StopMusic())
  await(dialogs.ShowDialog("[thought]Se queda a media frase. Conozco esa mirada. Ha dado con la palabra.", "Leo", "default", "Left"))
  return showDialog74()
end

function showDialog74()
  dialogs.SaveProgress("showDialog74")
  await(dialogs.ShowDialog("[thought]Díselo ahora. La carta número diez. Díselo.", "Leo", "sad", "Left"))
  return showDialog75()
end

function showDialog75()
  dialogs.SaveProgress("showDialog75")
  await(dialogs.ShowMiddleDialog("Mueve los labios. La voz se la guarda. Por ti."))
  return showDialog76()
end

function showDialog76()
  dialogs.SaveProgress("showDialog76")
  await(dialogs.ShowDialog("Querido Razón.", "MAINHERO", "sad", "Right"))
  return showDialog77()
end

function showDialog77()
  dialogs.SaveProgress("showDialog77")
  await(dialogs.ShowDialog("Sí, Bondad.", "Leo", "sad", "Left", "zoom"))
  return showDialog78()
end

function showDialog78()
  dialogs.SaveProgress("showDialog78")
  await(dialogs.ShowDialog("¿Desde cuándo?", "MAINHERO", "default", "Right"))
  return showDialog79()
end

function showDialog79()
  dialogs.SaveProgress("showDialog79")
  await(dialogs.ShowDialog("Desde la azotea. Desde tu B.", "Leo", "sad", "Left"))
  return showDialog80()
end

function showDialog80()
  dialogs.SaveProgress("showDialog80")
  await(dialogs.ShowDialog("Ayer te conté lo de mi madre. ¡Y tú sabías quién te lo contaba!", "MAINHERO", "sad", "Right"))
  return showDialog81()
end

function showDialog81()
  dialogs.SaveProgress("showDialog81")
  await(dialogs.ShowDialog("En ese estante yo era alguien que te caía bien. Quería serlo una semana más.", "Leo", "sad", "Left"))
  return showDialog82()
end

function showDialog82()
  dialogs.SaveProgress("showDialog82")
  await(dialogs.ShowDialog("Y una vez me dijiste algo bonito. Aquí, en esta puerta.", "Leo", "smile", "Left"))
  await(dialogs.ShowReferencePath({
    { id="cap_regrettable", nextBlock=showDialog83, consequence="Leo recuerda tu palabra. A su manera." },
    { id="cap_unforgivable", nextBlock=showDialog84, consequence="Leo recuerda tu palabra. A su manera." } }))
end

function showDialog83()
  dialogs.SaveProgress("showDialog83")
  await(dialogs.ShowDialog("«Violín, admirable». Vivo de eso desde entonces.", "Leo", "smile", "Left"))
  return showDialog85()
end

function showDialog84()
  dialogs.SaveProgress("showDialog84")
  await(dialogs.ShowDialog("«Violín, inolvidable». Vivo de eso desde entonces.", "Leo", "smile", "Left"))
  return showDialog85()
end

function showDialog85()
  dialogs.SaveProgress("showDialog85")
  await(dialogs.ShowDialog("[thought]Abre la boca y la vuelve a cerrar.", "Leo", "default", "Left"))
  await(dialogs.ShowReferencePath({
    { id="told_word", nextBlock=showDialog86, consequence="Te dijo la verdad." },
    { id="kept_word", nextBlock=showDialog87, consequence="Quiso ahorrarte el disgusto." } }))
end

function showDialog86()
  dialogs.SaveProgress("showDialog86")
  await(dialogs.ShowDialog("Era otra palabra, Leo. Solo se parecen en los labios.", "MAINHERO", "sad", "Right"))
  return showDialog88()
end

function showDialog87()
  dialogs.SaveProgress("showDialog87")
  await(dialogs.ShowDialog("Asientes con la cabeza. Pero tus cejas dicen que era otra palabra.", "Leo", "sad", "Left"))
  return showDialog88()
end

function showDialog88()
  dialogs.SaveProgress("showDialog88")
  await(dialogs.ShowDialog("Así que era un insulto. Y yo di las gracias.", "Leo", "sad", "Left"))
  return showDialog89()
end

function showDialog89()
  dialogs.SaveProgress("showDialog89")
  await(dialogs.ShowDialog("Llevas seis semanas oyéndome todas las noches. La verdad, por favor. ¿Todavía valgo algo?", "Leo", "default", "Left"))
  dialogs.EndDialog(0, "")
end
