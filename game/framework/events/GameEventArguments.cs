/*
 * Holds the objects that raisers fill and hand to GameEventManager, which passes them on as plain
 * GameEventArgs without looking inside. Nothing here ties an event name to a class, so a wrong
 * pairing compiles and shows only when a handler converts. Fields are public and unchecked, and
 * what a raiser leaves out keeps its default, such as 0, false or an empty string. A raise can
 * also come without an argument, so handlers may get null.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Lua;

// What the events of the game carry; a handler converts the argument to the class that its event has.
public static partial class GameEventDefine
{
    /// <summary>
    /// Numbered by position, None 0 to Exchange 6: a new entry in the middle shifts the numbers
    /// behind it.
    /// </summary>
    public enum ItemType { None, Avion, Bomb, Rainbow, SpotRemove, CrossRemove, Exchange }

    /// <summary>
    /// ProcedureBase sends one static instance at the end of each switch and writes the procedure's
    /// Name into it, not its SceneName. A handler that keeps the object sees the text change with
    /// the next switch.
    /// </summary>
    public sealed class NotifySceneLoadArg : GameEventArgs { public string SceneName = ""; }
    public sealed class EnterGardenArg : GameEventArgs { public int gardenId; }
    public sealed class LeaveGardenArg : GameEventArgs { public int gardenId; }
    public sealed class EnableArg : GameEventArgs { public bool Enable; }
    /// <summary>
    /// Here an unset flag means on and without delay, whereas EnableArg starts with false.
    /// </summary>
    public sealed class EnableSettingArg : GameEventArgs { public bool bEnable = true; public float delayEnableTime; }
    public sealed class StartRainbowArg : GameEventArgs { public float Time; public bool isNewBie; }
    public sealed class ReloadArg : GameEventArgs { public bool isNewBie; }
    /// <summary>
    /// CombType is a plain int, so comparing it with the nested Type (Item 0, Boom 1) needs a cast.
    /// </summary>
    public sealed class ComboEndArg : GameEventArgs { public enum Type { Item, Boom } public int CombType, Count; }
    public sealed class CreateRainbowArg : GameEventArgs { public bool isNewBie; }
    public sealed class GamePlayStateChangedArg : GameEventArgs { public int State; }
    public sealed class LoginPullDataArg : GameEventArgs { public int cmdID; }
    public sealed class UIGameEndColldecArg : GameEventArgs { public Transform? Target; public Vector3 TopLeft, BottomRight; }
    public sealed class LoadingEndArg : GameEventArgs { public string lastScene = "", currScene = ""; }
    public sealed class OnGMCmdArgs : GameEventArgs { public bool success; }
    public sealed class FloatArg : GameEventArgs { public float value; }
    public sealed class StringArg : GameEventArgs { public string value = ""; }
    public sealed class IntArg : GameEventArgs { public int value; }
    /// <summary>
    /// A class, not a value: == compares references, so two objects with x 1 and y 2 are unequal.
    /// </summary>
    public sealed class IntVec2 : GameEventArgs { public int x, y; }
    public sealed class RewardReachedArg : GameEventArgs { public int Id; }
    public sealed class StepChangedArg : GameEventArgs { public int Step, max_step_add; }
    public sealed class ItemNumChangeArg : GameEventArgs { public int Count, type, change_type; }
    public sealed class MoneyInitArg : GameEventArgs { public int Count; }
    public sealed class MoneyChangeArg : GameEventArgs { public int Count; public bool IgnoreCollect; }
    public sealed class EnergyChangedArg : GameEventArgs
    {
        public float Percent;
        public bool bAdd;
        public float RealPercent;
        public int Level;
        public Vector3 StartPosition;
        public bool isNewBie;
    }
    public sealed class CollectChangedArg : GameEventArgs
    {
        public int CollectID, Current, Target, EntityID;
        public bool isNewbie;
        public (int x, int y) Pos;
        public int Collect_delay;
    }
    /// <summary>
    /// Delta starts at 1, so a raiser that leaves it out reports a step of one; zero has to be set
    /// explicitly.
    /// </summary>
    public sealed class CollectReachedArg : GameEventArgs { public int CollectID, Delta = 1; public bool isNewbie; }
    public sealed class CollectTargetChangeArg : GameEventArgs { public int CollectID, Number; }
    public sealed class ItemCollectFinishedArg : GameEventArgs { public int CollectID; }
    public sealed class CollectReachedLockArg : GameEventArgs { public int InstanceID; public bool isNewbie; public int TargetInstanceID; }
    public sealed class AvatarAnimationArg : GameEventArgs { public string AnimName = ""; }
    public sealed class BagItemChangedArg : GameEventArgs { public int ID; public long UUID; public int Count; }
    public sealed class MapInitArg : GameEventArgs { public int MapID; }
    public sealed class GameResultArg : GameEventArgs { public bool result; }
    /// <summary>
    /// Each object creates its own two lists. Only the references are readonly: whoever uses an
    /// object again must clear both, and nothing here keeps them the same length.
    /// </summary>
    public sealed class AddCrashInfoArg : GameEventArgs { public readonly List<uint> piece_id_list = [], piece_number_list = []; }
    public sealed class GoldLevelSuccessArgs : GameEventArgs { public int gold_max_count; }
    public sealed class SessionErrorArg : GameEventArgs { public int sessionType, error; }
    /// <summary>
    /// StateBehaviourPersisted fills this. Its instances share the same two event names, so a
    /// handler that cares about one object has to compare the animator.
    /// </summary>
    public sealed class AnimatorStateEventArgs : GameEventArgs { public Animator? animator; public AnimatorState? stateInfo; public int layerIndex; }
    public sealed class SkinTaskServerOkEventArgs : GameEventArgs;
    /// <summary>
    /// GameEventManagerExport.SendEvent wraps the script's table in this class whatever the event
    /// name is, so a handler of a name that scripts raise has to expect it.
    /// </summary>
    public sealed class LuaToCSharpEventArgs : GameEventArgs { public LuaTable? data; }
    public sealed class PanelAnimationEvent : GameEventArgs { public bool end; }
    public sealed class AlertEvent : GameEventArgs { public int alertId; }
    public sealed class NPCWorkspaceChangeEventArgs : GameEventArgs;
    public sealed class SelectCinematicEventArgs : GameEventArgs { public int dialogueId; }
    public sealed class AIGroupCompletedEventArgs : GameEventArgs { public string npcName = ""; public int aiGroupId; }
    public sealed class NpcLeaveInCinematicCompletedEventArgs : GameEventArgs { public string npcName = ""; }

    /// <summary>Where a bubble hangs, in the world of the interface, and how far below the middle of the speaker's face is and how large that is, in pixels.</summary>
    public sealed class PopupChatUpdatePositionEventArgs : GameEventArgs { public int id; public float x, y, below, radius; public int dir; }

    public sealed class OnOnCamearOrthgraphicSizeChangeEventArgs : GameEventArgs { public Camera? camera; public float size; }
    public sealed class OnChangeCameraBG : GameEventArgs { public string bgName = ""; }
    public sealed class PlayShakeEffectArg : GameEventArgs { public int type = 1; }
    public sealed class InterativeEventArgs : GameEventArgs
    {
        public SceneObject? Parent;
        public string name = "", effect_parent_path = "", objPath = "";
    }
    public sealed class MakeFoodFinishArgs : GameEventArgs { public int task_id; }
    public sealed class OnSkinCouponTreasureBoxProcessedEventArgs : GameEventArgs { public int idSkinCouponTreasureBox; }
    public sealed class EasterLevelFailArgs : GameEventArgs { public int egg_id; public bool is_success; }
    public sealed class EasterObjectUpdateArgs : GameEventArgs { public int egg_id; }
    public sealed class InteractiveAgentArgs : GameEventArgs { public string AnimName = ""; }
}
