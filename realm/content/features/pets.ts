import type { FeatureTables } from '../tables/FeatureTables';
import { LEOPARD_SOUL, PET_FOOD, TALISMAN } from '../tables/itemIds';
import { spentIn, thing } from '../tables/itemRows';
import { table } from '../tables/table';

const PET_TOP = 10;
const WINDOW = 307;

/** Pets: their look, what each is good at, and the item that calls them. */
export const pets = [
  { id: 1, name: '灵狐', look: 2201, call: TALISMAN, skill: '灵狐相伴，自动拾取掉落的物品', good: 'Attack' },
  {
    id: 2,
    name: '雪豹',
    look: 2202,
    call: LEOPARD_SOUL,
    skill: '雪豹怒吼，对怪物伤害提高|雪原之力，暴击提高',
    good: 'crit',
  },
];

const ATTACKS = ['minAttack', 'maxAttack', 'minMagicAttack', 'maxMagicAttack', 'minTao', 'maxTao'];
const DEFENCES = ['minDefence', 'maxDefence', 'minMagicDefence', 'maxMagicDefence'];
const COLUMNS = ['hp', ...ATTACKS, ...DEFENCES, 'crit', 'monsterDamageAdd'];

function attributes(good: string, level: number): number[] {
  const step = level + 1;
  const attack = step * (good === 'Attack' ? 4 : 2);
  const attacks = ATTACKS.map((_, i) => (i % 2 ? attack * 2 : attack));
  return [
    step * 40,
    ...attacks,
    step,
    step * 3,
    step,
    step * 3,
    good === 'crit' ? step * 60 : 0,
    good === 'crit' ? step * 50 : 0,
  ];
}

/** What raises a pet from a level: the item that calls it, then food. */
export const petCost = ({ call }: (typeof pets)[number], level: number): [item: number, num: number] => {
  if (level === 0) return [call, 1];
  return level < PET_TOP ? [PET_FOOD, level] : [0, 0];
};

export const petTables: FeatureTables = {
  tables: {
    PetCreate: table(
      `index id lv costType costNum icon mod name des desTips ${COLUMNS.join(' ')}`,
      pets.flatMap((pet) =>
        Array.from({ length: PET_TOP + 1 }, (_, level) => [
          ...[pet.id * 100 + level, pet.id, level, ...petCost(pet, level), pet.id, pet.look, pet.name],
          ...[pet.skill, [`等级越高，效果越强`], ...attributes(pet.good, level)],
        ]),
      ),
    ),
    PetSkin: table('index id itemId mod name', []),
  },
  items: [
    thing(PET_FOOD, '灵果', 62, 3, '宠物爱吃的果子，用来提升宠物', spentIn(WINDOW)),
    thing(LEOPARD_SOUL, '雪豹兽魂', 63, 5, '召唤雪豹相伴', spentIn(WINDOW)),
  ],
  texts: { petTip1: "<font color='#ff0000'>激活后可出战</font>" },
};
