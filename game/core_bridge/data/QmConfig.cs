using Engine.Content;
using QmCore.Data;
using Wire;

namespace VX.Core.QmCore.Data;

/// <summary>What tunes the match core, as the game side reads it: each record once, when the first of them is asked for.</summary>
public sealed class QmConfig
{
    public QmConfigAnimationConfig AnimationConfig = new();
    public QmConfigLogicConfig LogicConfig = new();
    public QmConfigEffectConfig EffectConfig = new();
    public QmConfigRainbowConfig RainbowConfig = new();
    public QmConfigResultConfig ResultConfig = new();
    public QmConfigDropConfig DropConfig = new();
    public QmConfigCollectConfig CollectConfig = new();
    public QmConfigBombConfig BombConfig = new();
    public QmConfigCrashConfig CrashConfig = new();
    public QmConfigItemIdConfig ItemIdConfig = new();
    public QmConfigParterreConfig ParterreConfig = new();
    public QmConfigToolIdConfig ToolIdConfig = new();
    public QmConfigPoolIdConfig PoolIdConfig = new();
    public QmConfigGameConstConfig GameConstConfig = new();
    public QmConfigTubeSkinConfig TubeSkinConfig = new();
    public QmConfigTubeArrowConfig TubeArrowConfig = new();
    public QmConfigReloadConfig ReloadConfig = new();
    public QmConfigRocketConfig RocketConfig = new();
    public QmConfigDragonflyConfig DragonflyConfig = new();
    public QmConfigRailwaySkinConfig RailwaySkinConfig = new();
    public QmConfigTrainConfig TrainConfig = new();
    public QmConfigSteamSkinConfig SteamSkinConfig = new();

    bool _loaded;

    public static QmConfig Instance
    {
        get
        {
            var config = PerWorld<QmConfig>.Current;
            config.Load();
            return config;
        }
    }

    /// <summary>Makes the first reading quick, on any thread.</summary>
    public static void Prepare()
    {
        foreach (var field in typeof(QmConfig).GetFields()) Codec.Prepare(field.FieldType);
    }

    /// <summary>Reads all records. One that is missing or damaged is logged and keeps its defaults.</summary>
    public void Load()
    {
        if (_loaded) return;
        _loaded = true;
        foreach (var field in typeof(QmConfig).GetFields())
        {
            if (QmTableConst.ReadFile(field.Name) is not { } bytes) continue;   // the reader has logged why
            try
            {
                field.SetValue(this, Codec.Decode(field.FieldType, bytes));
            }
            catch (InvalidDataException damage)
            {
                VXDebug.LogErrorFormat("[QmConfig][Load] {0} is damaged, its defaults are used: {1}", field.Name, damage.Message);
                ContentUpdates.Blame($"{field.Name}: {damage.Message}");
            }
        }
    }
}
