// Loads all classes whose objects are pooled. Each of them registers itself in `PoolAnimation`.
import './avatar/Monster';
import './avatar/SceneHero';
import './avatar/SceneNpc';
import './avatar/ScenePet';
import './avatar/ScenePlayer';
import './avatar/UIAvatar';
import './drops/DropItem';
import './drops/DropItemEff';
import './movies/SceneCollect';
import './movies/SceneMovie';
import './movies/ScenePort';
import './movies/SkillEffMovie';
import './movies/UIMovie';
import './SceneUnit';
