import type { FeatureTables } from '../tables/FeatureTables';
import { LEOPARD_SOUL, PET_FOOD, TALISMAN } from '../tables/itemIds';
import { spentIn, thing } from '../tables/itemRows';
import { table, tableOfRecords } from '../tables/table';

/** The highest level of pets. */
const PET_TOP = 10;
const WINDOW = 307;

/** The pets. `call` is the item that calls the pet, `good` the attribute that it raises especially. */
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

/** The attributes that a pet gives to the player. */
function attributes(good: string, level: number): Record<string, number> {
  const step = level + 1;
  const attack = step * (good === 'Attack' ? 4 : 2);
  const columns: Record<string, number> = { hp: step * 40 };
  for (const column of ATTACKS) columns[column] = column.startsWith('max') ? attack * 2 : attack;
  for (const column of DEFENCES) columns[column] = column.startsWith('max') ? step * 3 : step;
  columns.crit = good === 'crit' ? step * 60 : 0;
  columns.monsterDamageAdd = good === 'crit' ? step * 50 : 0;
  return columns;
}

/** The price for the next level: at level 0 the item that calls the pet, then food. Nothing at the highest level. */
export const petCost = ({ call }: (typeof pets)[number], level: number): [item: number, num: number] => {
  if (level === 0) return [call, 1];
  return level < PET_TOP ? [PET_FOOD, level] : [0, 0];
};

/** Pets, which follow the player. */
export const petTables: FeatureTables = {
  tables: {
    PetCreate: tableOfRecords(
      pets.flatMap((pet) =>
        Array.from({ length: PET_TOP + 1 }, (_, level) => {
          const [costType, costNum] = petCost(pet, level);
          return {
            index: pet.id * 100 + level,
            id: pet.id,
            lv: level,
            costType,
            costNum,
            icon: pet.id,
            mod: pet.look,
            name: pet.name,
            des: pet.skill,
            desTips: ['等级越高，效果越强'],
            ...attributes(pet.good, level),
          };
        }),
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
