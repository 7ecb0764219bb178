"""The ten chapters of the journey and their hundred stages, as players read them."""

# English|Chinese|English short|Chinese short|tank, damage, support foe|boss, its name in English|in Chinese
CHAPTERS = """
Sproutwood Vale|嫩芽谷|Vale|嫩芽谷|501 503 514|911|Granddad Oak|橡树爷爷
Whispering Wood|低语森林|Wood|低语森林|517 502 514|912|Old Tusk|老獠牙
Weeping Fen|泪沼|Fen|泪沼|508 523 520|913|Mother Mildew|霉菌婆婆
Gull Harbour|海鸥港|Harbour|海鸥港|501 515 506|914|Captain Undertow|暗流船长
Shifting Dunes|流沙海|Dunes|流沙海|501 524 514|915|King of Sandcastles|沙堡之王
The Queen's Garden|女王花园|Garden|女王花园|517 502 506|916|The Thorn Queen|荆棘女王
Frostbell Pass|霜铃山口|Pass|霜铃山口|518 511 506|917|Winter Himself|凛冬本尊
Heartbeat Mountain|心跳火山|Mountain|心跳火山|516 512 514|918|Old Furnace|老熔炉
Starless Abbey|无星修道院|Abbey|无星修道院|516 523 521|919|The Silent Abbot|沉默院长
Night Castle|永夜城|Castle|永夜城|516 509 521|920|The Ember Tyrant|余烬暴君"""

STAGES = """
Bakery Lane|面包小路|Something small and green has eaten the buns. All of them.|小小的绿家伙吃光了所有面包，一个不剩。
Old Mill Ford|老磨坊渡口|The miller swears the river used to sing at night. Now it only growls.|磨坊主发誓，这条河以前夜里会唱歌，现在只会低吼。
Clover Hill|三叶草山丘|Four-leaf clovers everywhere. The imps are keeping all the luck.|到处都是四叶草，好运却被小鬼们独占了。
Scarecrow Field|稻草人田|One of the scarecrows blinked.|有个稻草人眨了眨眼。
Beehive Bend|蜂巢弯|The chief of the imps wears a honey pot. He can't get it off.|小鬼头目头上套着蜜罐，怎么也拔不下来。
Windmill Rise|风车坡|The sails turn, although there is no wind. Someone is pushing.|没有风，风车却在转。有人在推它。
Lost Sock Brook|丢袜溪|This is where they all end up.|原来所有丢掉的袜子，最后都漂到了这里。
Picnic Stone|野餐石|A blanket, a basket, and sixteen hungry slimes.|一块毯子，一只篮子，十六只饥饿的史莱姆。
Hollow Log Gate|空心木门|The imps ask for a toll. They haven't decided how much.|小鬼们要收过路费，可还没商量好收多少。
Granddad's Clearing|爷爷的空地|The oldest oak in the vale wants his afternoon nap. You woke him.|谷里最老的橡树想睡个午觉，而你吵醒了他。
First Whisper|第一声低语|The trees say: "Psst." Don't answer.|树说：“嘘——”别搭理它。
Mushroom Stairs|蘑菇台阶|They hold your weight. Mostly.|它们撑得住你，大概吧。
Wolf's Letterbox|狼的信箱|Full of complaints from three little pigs.|里面塞满了三只小猪的投诉信。
Nutshell Camp|果壳营地|The squirrels have been driven out and want their nuts back.|松鼠们被赶了出来，想要回自己的坚果。
Crooked Bridge|歪歪桥|A wolf guards it. He likes riddles and dislikes right answers.|守桥的狼喜欢谜语，不喜欢正确答案。
Web Avenue|蛛网大道|Every thread leads to somebody's dinner.|每根丝线都通向某人的晚餐。
The Echo Tree|回声树|It repeats what you say, but ruder.|它会重复你的话，只是更没礼貌。
Moonberry Patch|月莓丛|Eat one and glow until morning.|吃一颗，能发光到天亮。
Thorn Gate|荆棘门|Knock with something that isn't your hand.|敲门时，别用手。
Old Tusk's Den|老獠牙的窝|He has charged at everything in this wood. Now it's your turn.|林子里的东西他都撞过了，现在轮到你。
Soggy Landing|湿答答码头|The boat ends here. So do dry feet.|船到这里为止，干爽的脚也是。
Frog Opera|青蛙歌剧院|Tonight: something long and green.|今晚上演：又长又绿的那一出。
Sunken Steeple|沉没的钟楼|At noon bubbles come up, twelve of them.|每到正午，水面会冒出十二个泡泡。
Will-o'-the-Wisp Row|鬼火街|Every house has a light on. There are no houses.|家家户户都亮着灯，可这里没有房子。
The Leaning Hut|倾斜小屋|A skeleton lives here for the fresh air.|一具骷髅住在这儿，说是空气好。
Bottomless Puddle|无底水洼|The sign says "ankle-deep". The sign is very tall.|牌子上写着“水深及踝”。那块牌子很高。
Heron's Court|苍鹭法庭|You are accused of splashing.|你被控告溅起水花。
Drowned Orchard|水下果园|The apples float past in order of size.|苹果按大小顺序漂过去。
Cauldron Creek|大锅溪|The water is warm, and it smells of onions.|溪水是热的，还有一股洋葱味。
Mother Mildew's Kitchen|霉菌婆婆的厨房|"Stay for soup," she says. She doesn't say as what.|“留下来喝汤吧。”她没说让你当客人，还是当材料。
Salt Steps|盐阶|Nine hundred steps down to the sea. The gulls took the lift.|下到海边有九百级台阶，海鸥坐的是升降机。
Net Menders' Quay|补网码头|The nets are full of holes and pirates.|渔网里全是洞，还有海盗。
Fish Market|鱼市|Everything must go. The fishmonger went first.|清仓甩卖，鱼贩子第一个跑了。
Lighthouse Rock|灯塔礁|The light is out, and someone is selling lamp oil very cheaply.|灯塔灭了，附近有人低价卖灯油。
The Tilted Tankard|歪酒杯|A tavern on a sinking ship. The second mate is calling last orders.|沉船上的酒馆，二副正在喊“最后一轮”。
Crab Crossing|螃蟹路口|Look right, then left, then sideways.|先看右，再看左，最后横着看。
Anchor Graveyard|沉锚墓地|Every anchor here once belonged to somebody in a hurry.|这里的每只锚，都属于某个着急的人。
Parrot Island|鹦鹉岛|They know all the passwords, and shout them.|它们知道所有口令，并且大声喊出来。
Powder Store|火药库|No candles, please. The pirates forgot.|请勿点蜡烛。海盗们忘了。
The Last Deck|最后的甲板|His ship sank years ago. He gives orders all the same.|他的船多年前就沉了，他还在发号施令。
Camel Stop|骆驼站|The camels have left without you.|骆驼们没等你就走了。
Mirage Baths|海市澡堂|Towels are real. Water isn't.|毛巾是真的，水是假的。
Hourglass Gorge|沙漏谷|The sand runs upward in the afternoon.|一到下午，沙子就往上流。
Bazaar of Borrowed Things|借物集市|You may recognise your own shoes.|你也许会认出自己的鞋。
The Forty-First Thief|第四十一个大盗|The other forty wouldn't have him.|另外四十个不肯带他玩。
Buried Library|沙埋图书馆|All the books are overdue.|所有的书都逾期了。
Oasis of Second Thoughts|犹豫绿洲|Sit down. Or don't. Or do.|坐下吧。还是别坐了。还是坐吧。
Glass Dunes|玻璃沙丘|Lightning fell asleep here.|闪电曾在这里睡着。
Scorpion Chess|蝎子棋局|It is your move. It has been for a hundred years.|轮到你走了，已经等了一百年。
The Great Sandcastle|大沙堡|Its king has one fear: the tide. It is sixty miles away.|国王只怕涨潮，而大海在百里之外。
Hedge Maze|树篱迷宫|The hedges move when you blink. Take turns.|你一眨眼，树篱就会动。大家轮流眨吧。
Rose Sentries|蔷薇哨兵|They let nobody pass without a compliment.|不夸它们一句，谁也别想过去。
Topiary Zoo|修剪动物园|The green lion is hungry and has no stomach.|绿叶狮子很饿，可它没有胃。
Perfume Well|香水井|One sniff and you forget why you came.|闻一下，就忘了为什么来。
The Head Gardener|园丁总管|He prunes. Keep your arms in.|他正在修剪，请把胳膊收好。
Glasshouse of Sighs|叹息温室|The orchids miss the rain.|兰花们想念雨水。
Croquet Lawn|槌球草坪|The balls have begun to fight back.|球开始反击了。
Butterfly Customs|蝴蝶海关|Anything to declare? Nectar, perhaps?|有要申报的吗？比如花蜜？
The Silent Fountain|沉默喷泉|It stopped when the queen stopped laughing.|女王不再笑的那天，它就停了。
Throne of Thorns|荆棘王座|She has set a place for you at the table. Forever.|她在餐桌旁为你留了位子，永远。
Last Warm Inn|最后的温暖客栈|After this there is only weather.|再往前，就只剩天气了。
Snowman Parade|雪人游行|Their leader has a carrot and a grudge.|领头的有一根胡萝卜和一肚子怨气。
Frozen Waterfall|冰瀑|A fish has been waiting in it since autumn.|有条鱼从秋天起就在里面等着。
Yeti's Laundry|雪怪洗衣房|White things only.|只洗白色衣物。
The Bell That Freezes|冰封之钟|It rang once. The sound is still hanging there.|它响过一次，声音至今还挂在半空。
Sledge Run|雪橇道|Steering is for cowards, says the wolf.|狼说，胆小鬼才转弯。
Avalanche Nursery|雪崩托儿所|Please whisper. The little ones are asleep.|请小声，小雪崩们正在睡觉。
Mirror Lake|镜湖|Your reflection has better armour.|你的倒影穿的盔甲比你好。
Icicle Organ|冰锥管风琴|It plays when somebody shivers.|有人发抖，它就会响。
Where Winter Lives|凛冬之家|The door is open, of course. He likes the draught.|门当然开着，他喜欢穿堂风。
Ash Village|灰烬村|They sweep every morning. It never helps.|村民每天早上扫地，从来没用。
Hot Spring Hotel|温泉旅馆|The pool is closed. It is boiling over.|浴池暂停开放，水开了。
Smoke Signals|烟雾信号|The mountain is trying to say something.|大山好像想说点什么。
Coal Choir|煤炭合唱团|Deep voices, warm applause.|低沉的嗓音，热烈的掌声。
The Foreman|工头|He was told to dig down, and nobody told him to stop.|有人叫他往下挖，却没人叫他停。
River of Copper|铜河|Don't toss a coin in. It counts as feeding.|别往里扔硬币，那算投喂。
Dragon's Ashtray|龙的烟灰缸|It is as large as a market square.|有一个集市广场那么大。
Cracked Chimney|裂缝烟囱|The way up is the way out, for lava as well.|往上就是出口，对岩浆来说也是。
Heart Valve|心之阀门|Boom. Boom. Mind the steam.|咚。咚。小心蒸汽。
The Old Furnace|老熔炉|It has been alone with its heartbeat for an age, and it is very glad to see you.|它独自听了一个时代的心跳，见到你高兴得冒火。
Gate without Guards|无人之门|They are all inside, waiting.|守卫都在里面等着。
Candle Cloister|烛火回廊|One more candle than yesterday.|比昨天多了一支蜡烛。
Library of Hushes|嘘声图书馆|Even the swords are drawn quietly.|连拔剑都是静悄悄的。
The Long Table|长桌|Forty plates, no crumbs.|四十个盘子，没有一点面包屑。
Brother Rattle|嘎啦修士|He took a vow of silence. His bones didn't.|他发誓沉默，他的骨头可没有。
Bell without a Tongue|无舌之钟|It rings in your dreams.|它只在梦里响。
Garden of Names|名字花园|Read them, so that somebody does.|念一念这些名字吧，总得有人念。
Observatory|观星台|The last star went out on a Tuesday.|最后一颗星熄灭时，是个星期二。
Crypt of Lost Keys|丢钥匙的地窖|The door you need is the one without a lock.|你要找的，是那扇没有锁的门。
The Abbot's Bell|院长的钟声|He hasn't said a word in a century. Now he draws his sword.|他一百年没说过话。现在，他拔出了剑。
Moat of Ink|墨水护城河|Don't fall in. You'd come out illegible.|别掉下去，不然就成了看不清的字。
Drawbridge of Bones|骨吊桥|It complains about its back.|它抱怨自己腰疼。
Hall of Portraits|画像大厅|Their eyes follow you. So do their feet.|它们的眼睛跟着你，脚也跟着你。
Dungeon Kitchen|地牢厨房|The menu has one line: "visitors".|菜单上只有一行字：“访客”。
The Captain of the Night|永夜卫队长|Empty armour, full attention.|盔甲是空的，精神是满的。
Stairs That Go Down|只会向下的楼梯|You have been climbing them for an hour.|你已经往上爬了一个小时。
Treasury of Echoes|回声宝库|All that was ever shouted here, neatly sorted.|这里喊过的每句话，都被分类收好。
Ballroom of Shadows|影子舞厅|May I have this dance? It isn't a question.|能请你跳支舞吗？这不是问句。
The Last Candle|最后一支蜡烛|It burns for whoever comes next. That is you.|它为下一个到来的人而燃，那就是你。
Throne of Embers|余烬王座|The crown is stolen, and so is the daylight. He won't give back either.|皇冠是偷的，阳光也是偷的，他一样都不想还。"""

# What is told of a chapter's elite places in English|in Chinese|of its epic ones in English|in Chinese
HARDER = """
The grudge is old, the muscles are new.|仇是旧仇，肌肉是新练的。|In the tale the buns were as large as millstones, and so were the thieves.|故事里的面包有磨盘那么大，偷面包的也一样大。
After dark the trees stop whispering. They shout.|天黑以后，树不再说悄悄话，它们用喊的。|The old wolves say that a heroine once came through here. They never say how.|老狼们说，曾有一位英雄穿过这片林子。怎么穿过的，它们从来不说。
The fog has teeth tonight.|今晚的雾，长了牙齿。|They sing of a soup that ate its guests. Bring a long spoon.|歌里唱过一锅会吃客人的汤。请带一把长勺子。
At high tide the drowned crew comes ashore for a second helping.|涨潮时，沉船的船员会上岸，再抢一遍。|Every sailor swears that the wave was taller than the lighthouse. This time it is.|每个水手都发誓，那道浪比灯塔还高。这次是真的。
By moonlight the dunes walk. Mind their feet.|月光下，沙丘会走路，小心被踩到。|The storytellers of the bazaar charge extra for this part.|讲到这一段，集市上的说书人要加钱。
The roses sleep with one eye open, and it's on you.|蔷薇睡觉时睁着一只眼，正盯着你。|Poets came to praise this garden. Some of them are still in the hedge.|诗人们来赞美过这座花园，有几位还留在树篱里。
The wind has learnt your name and calls it from behind.|风学会了你的名字，在你身后喊。|It was so cold, they say, that the story froze halfway.|据说那天冷得连故事都冻住了，只讲到一半。
The night shift has arrived, and it's made of lava.|夜班的来了，全是岩浆做的。|The drums in the old songs were no drums. They were this mountain.|老歌里的鼓声不是鼓，是这座山的心跳。
Someone blows out the candles, one after another, towards you.|有人把蜡烛一支支吹灭，越来越近。|The last page of the chronicle is blank. You're standing on it.|编年史的最后一页是空白，你正站在上面。
The guard has been doubled, and so have the guards.|守卫加倍了，每个守卫也大了一倍。|Grandmothers whisper this one. Then they leave the light on.|奶奶们讲这个故事时压低了声音，讲完会留一盏灯。"""

# stage: lines; * before the fight, *2 before its second wave, + after it; who speaks (0 the captain, else a hero or monster look)
TALKS = """
1 * 7|面包的香味！我昨天才学会拔剑，今天就能帮上忙！|I smell bread! I learnt to draw my sword yesterday, so today I can help!
1 * 0|就从偷面包的家伙开始吧。|Let's begin with whoever stole it.
1 + 7|赢了！我们赢了！……它们把面包屑留给我们了。|We won! We really won! And they left us the crumbs.
3 * 503|此山是我开，此草是我……哎，台词忘了。给钱！|This hill is mine, these clovers are... I forgot the rest. Money!
5 * 530|别笑我的帽子！它本来就是这样的！|Don't laugh at my hat! It's meant to look like this!
5 + 37|蜂蜜对皮肤很好的。需要我帮你拔下来吗？|Honey is good for the skin. Shall I help you get that off?
10 * 911|谁在我的树荫下吵吵闹闹？三百年来，我只想睡个午觉。|Who's making that noise in my shade? For three hundred years I've wanted one nap.
10 * 0|爷爷，是有人在您的树根下藏了偷来的东西。|Granddad, somebody's hiding stolen goods under your roots.
10 + 911|哦……原来背上痒是因为这个。往北走吧，孩子，小偷们都往北去了。|Oh. So that's what itched. Go north, child. All the thieves went north.
20 * 912|我撞过石头，撞过树，撞过我家的墙。你算什么？|I've charged at rocks, at trees, at my own house. What are you?
20 + 912|呼……头好晕。北边的婆婆说，谁撞得最响，谁就有汤喝。|Ooh, my head. The old lady in the fen said that whoever charges loudest gets soup.
30 * 913|快进来，外面冷。锅里正好缺一点……勇气。|Come in, it's cold outside. My pot needs just a pinch of... courage.
30 + 913|好吧好吧！偷来的阳光都装瓶卖给海盗了，去找他们！|All right, all right! The stolen daylight? I bottled it and sold it to the pirates!
40 * 914|弃船？船弃了我，我可没弃它！全体就位！|Abandon ship? It abandoned me! All hands on deck!
40 + 914|货早就运进沙漠了……孩子，替我看看日出。|The cargo went into the desert long ago. Child, watch a sunrise for me.
50 * 915|跪下！……轻一点，别震塌了我的塔楼。|Kneel! But gently, mind my towers.
50 + 915|我用阳光换了一桶海水……现在想想，亏了。|I gave the daylight for a bucket of sea water. Now that I think of it, a bad trade.
60 * 916|我的花园里没有黑夜，因为我把白天都种在了这里。|There is no night in my garden. I planted the daylight here.
60 + 916|它还是枯萎了。被关起来的阳光，是不会开花的。|It withered all the same. Daylight doesn't bloom behind walls.
70 * 917|你身上有春天的味道。真讨厌。|You smell of spring. How unpleasant.
70 + 917|哼，明年我还会来的。……山那边有颗心在跳，去听听吧。|Hmph. I'll be back next year. There is a heart beating behind that mountain. Go and listen.
80 * 918|客人！终于有客人了！来，握个手！|Guests! Guests at last! Come, shake my hand!
80 + 918|那位戴皇冠的从我这儿取火，却从来不陪我说话。|The one with the crown takes my fire, and never stays to talk.
90 * 919|…………|...
90 + 919|……谢谢。|... Thank you.
100 * 920|阳光、皇冠、面包，都是我的！连你的影子也是我的！|Daylight, crown, bread: mine! Your shadow, too!
100 * 0|那条面包，我们可是从第一天追到现在的。|We've been after that bread since the very first day.
100 + 920|不可能……我只是……怕黑而已。|It can't be. I only... I was only afraid of the dark.
100 + 7|看，天亮了！走，回家吃早饭！|Look, the sun is coming up! Let's go home for breakfast!
4 * 503|我是稻草人。真的。你看，我从来不眨眼。|I'm a scarecrow. Really. Look, I never blink.
8 * 510|（十六个肚子一起咕咕叫。）|(Sixteen stomachs rumble at once.)
13 *3 26|小猪们不会写字，投诉信是我替它们写的。你们真能管好这片林子吗？|Pigs can't write, so I wrote their letters. Can you really keep these woods safe?
17 * 7|后面的快跟上！……算了，你们太慢了。|Keep up back there! Never mind. You're too slow.
17 *3 4|哈哈哈！躲在树后面学你们说话的，就是我！|Ha ha ha! The echo behind the tree was me!
20 *2 10|这头野猪是我的猎物。让开。|That boar is mine. Step aside.
22 *3 15|请安静。现在是我的独唱。|Silence, please. This is my solo.
26 *3 19|水不深……只是我坐着的时候，刚好到下巴。|It isn't deep. It reaches my chin when I sit.
29 *3 18|骨头们听我的笛子。你的呢？|Bones dance to my flute. Do yours?
33 * 503|抓不到我！|Can't catch me!
33 *2 503|怎么又是你？！|You again?!
33 *3 503|好吧，鱼还给你。……先打赢我再说！|All right, you'll get the fish back. If you win!
34 *3 8|灯灭了，可我的枪尖还亮着。来试试？|The light is out, but my lance still shines. Shall we?
35 *3 13|最后一轮，算我的。输了的人洗杯子。|Last round is on me. The loser washes up.
37 *3 28|这些锚都在唱歌，只是没人听。你愿意听吗？|These anchors sing. Nobody listens. Will you?
38 *3 17|口令是“追上我”！|The password is "catch me"!
42 *2 0|一碰就没了……是海市蜃楼！|One touch, and he's gone. It was a mirage!
42 *3 31|水是假的，我的酒可是真的。|The water isn't real. My brew is.
43 * 524|今天沙子倒着流，所以最厉害的先上！|The sand runs backwards today, so the best of us go first!
44 *3 16|你脚上那双是我的鞋。算了，打赢就归你。|Those are my shoes. Win, and you may keep them.
45 *3 524|都走了？……反正他们从来不带我玩。|All gone? They never let me play anyway.
47 *3 27|拥抱一下？……大家都说不。|Hug? Everybody says no.
49 *3 32|国王从不第一步就动。现在，轮到我了。|A king never moves first. Now it's my turn.
52 *3 12|夸我一句，我就让你过去。……太晚了。|One compliment and you may pass. Too late.
55 *3 20|别怕，我只剪杂草。……你是杂草吗？|Don't worry, I only cut weeds. Are you a weed?
56 *3 21|嘘，蜜蜂们在午睡。现在你把它们吵醒了。|Hush, the bees were napping. Now look what you did.
59 *3 39|女王不笑，我就没饭吃。你来摔一跤吧！|No laugh, no supper. Would you mind falling over?
61 *3 11|下雪之前，正好比一场。|Time for one duel before the snow.
63 *3 33|瀑布里的鱼是我的。我从秋天等到现在。|The fish in there is mine. I've waited since autumn.
64 *3 36|白色的，进盆。你……也洗洗？|White things go in the tub. You look like you need a wash.
68 * 7|你好呀，我。|Hello, me.
68 * 0|……他们的盔甲真的比我们的好。|Their armour really is better than ours.
69 *3 24|风琴来弹，我来跳。跟不上，就冻住你。|It plays, I dance. Keep up or freeze.
72 *3 5|打架之前先喝汤！……不喝？那打完再喝！|Soup before fighting! No? Then soup afterwards!
73 *3 6|大山说……等等，还有一个词……它说“哎哟”。|The mountain says... one more word... it says "ouch".
75 *3 29|他们叫我往下挖，没人叫我停。你来叫？|They told me to dig. Nobody told me to stop. Will you?
78 *3 23|你迟到了四分钟。我们快一点打完吧。|You're four minutes late. Let's make this quick.
83 *3 30|图书馆里不许说话。打架……规则里没写。|No talking in the library. About fighting, the rules say nothing.
85 *2 523|嘎啦。|Rattle.
85 *3 523|嘎啦，嘎啦！|Rattle, rattle!
86 *3 34|你脸色不好。躺下，我来治。|You look pale. Lie down, I'll treat you.
88 *3 38|最后一颗星掉下来了，我接住了。想看吗？|I caught the last star when it fell. Want to see?
89 *3 22|没有锁的门，是我画的。|The door without a lock? I painted it.
92 *3 1|我守了一辈子门，可没人说过该守哪一边。|I've guarded gates all my life. Nobody said from which side.
93 * 0|这些画像……走下来了！|The portraits... they're stepping out!
98 *3 35|这支舞跳完，灯就灭了。要抓紧哦。|When this dance ends, the lights go out. Better be quick.
100 *3 901|你以为那就是我？我可是吃了整整一个夏天的阳光！|You thought that was all of me? I've eaten a whole summer's daylight!"""


def table(text):
    return [line.split("|") for line in text.strip().split("\n")]
