/*
 * Loads a fixed list of tables by calling Load on each accessor in turn. The private All property
 * builds the list as delegates, in the order in which the public Load then runs them. The class
 * keeps no rows and no record of what has been read. Nothing finds tables by itself, so a new
 * accessor joins this early read only when its Load is added to All.
 */
using tbl;

namespace QmCore.Data;

/// <summary>Reads every table at once. The game reads each when it is first asked for; this is for those who want them all.</summary>
public static class QmTableLoader
{
    /// <summary>All tables of the present world, those of the match core first.</summary>
    static Action[] All =>
    [
        MapTableUtility.Instance.Load, BlockTableUtility.Instance.Load, CollectItemEffectUtility.Instance.Load,
        DwarfTableUtility.Instance.Load, EffectTableUtility.Instance.Load, ItemPoolTableUtility.Instance.Load,
        PieceTableUtility.Instance.Load, AnimationStateTableUtility.Instance.Load, NewbieTableUtility.Instance.Load,
        ForceNewbieTableUtility.Instance.Load, TrainTableUtility.Instance.Load, ItemBaseUtility.Instance.Load,
        ShopBaseUtility.Instance.Load, PlayerHeartBuyUtility.Instance.Load, CharacterAnimationPartUtility.Instance.Load,
        CharacterAnimationEffectUtility.Instance.Load, CharacterAnimationEffectMapUtility.Instance.Load,
        CharacterAnimationInteractiveMapUtility.Instance.Load, AIGroupUtility.Instance.Load, AIBehaviourUtility.Instance.Load,
        AIUnitUtility.Instance.Load, AIAnimationUtility.Instance.Load, AITaskPopupUtility.Instance.Load, RandomNPCUtility.Instance.Load,
        ScheduledAIUtility.Instance.Load, InGameItemBaseUtility.Instance.Load, TableTaskUtility.Instance.Load,
        TableTaskPrefabUtility.Instance.Load, TableTaskSkinUtility.Instance.Load, NewbieItemUtility.Instance.Load,
        TableTaskPrefabAnimationUtility.Instance.Load, EffectEventBaseUtility.Instance.Load, UIBundleBaseUtility.Instance.Load,
        TablePrefabEffectUtility.Instance.Load, TablePrefabEffectResUtility.Instance.Load, TableGardenUtility.Instance.Load,
        TableRegionUtility.Instance.Load, TableGardenAudioUtility.Instance.Load, AudioEventBaseUtility.Instance.Load,
        CollectItemBaseUtility.Instance.Load, StartBattleItemBaseUtility.Instance.Load, TimeItemMapBaseUtility.Instance.Load,
        DialogueGroupUtility.Instance.Load, DialogueEventBaseUtility.Instance.Load, TableObjectSkinUtility.Instance.Load,
        TableObjectSkinSetActiveUtility.Instance.Load, TableSkinConditionUtility.Instance.Load, CurveConfigBaseUtility.Instance.Load,
        NormalMapSequenceBaseUtility.Instance.Load, CrashEffectConfigUtility.Instance.Load, CommonEffectConfigUtility.Instance.Load,
        TableCollectTasksRewardUtility.Instance.Load, ConstTableUtility.Instance.Load, TableGardenAreaUtility.Instance.Load,
        TableNPCAnimationStateUtility.Instance.Load, TableNPCInfoUtility.Instance.Load, TableCarSkinUtility.Instance.Load,
        TableLevelGuideUtility.Instance.Load, TableOutsideLevelGuideUtility.Instance.Load, TableSystemUnlockUtility.Instance.Load,
        MobileFromUtility.Instance.Load, MobileFromDialogueUtility.Instance.Load, TableContinueStepUtility.Instance.Load,
        ClothingConfigUtility.Instance.Load, ClothingDefaultUtility.Instance.Load, ClothingTextureUtility.Instance.Load,
        ClothingTypeUtility.Instance.Load, ClothingTaskUtility.Instance.Load, ClothingCameraUtility.Instance.Load,
        TableTaskDayUtility.Instance.Load, TableRewardGroupUtility.Instance.Load, TableLevelEditorUtility.Instance.Load,
        TableGardenCameraConfigUtility.Instance.Load, TableChapterChooseUtility.Instance.Load,
        TablePrivateServerListUtility.Instance.Load, TableNewGardenCameraConfigUtility.Instance.Load,
        TableFoodMaterialUtility.Instance.Load, TableFoodRecipeUtility.Instance.Load, TableFoodTaskUtility.Instance.Load,
        TableEasterEggsUtility.Instance.Load, TableCinematicInfoUtility.Instance.Load, FreeBuildFurnitureUtility.Instance.Load,
        TableHomeUtility.Instance.Load, TableCityMapUtility.Instance.Load, BuffListTableUtility.Instance.Load,
        OnClickAITableUtility.Instance.Load, TableCommodityUtility.Instance.Load, PopularityLevelUtility.Instance.Load,
        TreasureChestDropMasterListUtility.Instance.Load, TreasureChestDropSubListUtility.Instance.Load,
        TableStoreUtility.Instance.Load, TableStoreRewardUtility.Instance.Load, TableActivityUtility.Instance.Load,
        TableGamertagScoreUtility.Instance.Load, TableSprogUtility.Instance.Load, TablebuyResultItemPositionUtility.Instance.Load,
        TableHomeOfUtility.Instance.Load,
    ];

    /// <summary>
    /// Set up the byte source before calling this: a table read through QmTableConst.ReadFile takes
    /// the Loader installed at that moment, and with none installed the first read puts
    /// DefaultLoader in place. A tool that wants the content tables therefore calls
    /// InitContentLoader first. The index in QmAnimationStateTableHelper is not rebuilt from here;
    /// its own Init or Load fills it from the animation state table.
    /// </summary>
    public static void Load()
    {
        // All is read once here, so the whole array is built before the first load runs: each
        // entry, such as MapTableUtility.Instance.Load, fetches its Instance then and binds the
        // delegate to it. The loads run one after another on the calling thread. There is no
        // catch: if the third one throws, the first two have run, the rest are skipped and the
        // exception goes to the caller.
        foreach (var load in All) load();
    }
}
