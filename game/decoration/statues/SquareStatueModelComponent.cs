namespace Vantor;

/// <summary>The model of a statue on its pedestal. Both are larger for a better metal.</summary>
public class SquareStatueModelComponent : Component
{
    const float GlowSeconds = 0.7f, PedestalRiseSeconds = 1.2f, GlowStrength = 0.6f;

    /// <summary>The height of a statue's lowest point above the origin of its model, in metres.</summary>
    const float ModelBottom = 1;

    /// <summary>The height of the pedestal in metres and the scale of the statue, for each level.</summary>
    static readonly (float PedestalHeight, float StatueScale)[] levelSizes = [(1.5f, 0.95f), (1.8f, 1.05f), (2.1f, 1.15f)];

    public ModelView statueVisual = null!, statueBase = null!;

    public StatuesLevel currentLevel { get; private set; } = StatuesLevel.NONE;

    /// <summary>True from the beginning of an upgrade until the statue has its new metal.</summary>
    public bool IsWaitingForMetal { get; private set; }

    /// <summary>The height of the statue's top above the ground, in metres.</summary>
    public float TopHeight => GetTopHeight(statueVisual.ModelName, currentLevel);

    /// <summary>Returns the height at which the top of a statue is if it has this level, in metres above the ground.</summary>
    public static float GetTopHeight(string statueId, StatuesLevel level)
    {
        var (pedestalHeight, statueScale) = levelSizes[(int)GetShownLevel(level)];
        var statueHeight = ModelLibrary.Shared.GetModel(statueId).Bounds.Max.Y - ModelBottom;
        return pedestalHeight + statueHeight * statueScale;
    }

    /// <summary>Returns the level whose metal and size are shown. A statue above the golden level also looks golden.</summary>
    static StatuesLevel GetShownLevel(StatuesLevel level) => (StatuesLevel)Math.Clamp((int)level, 0, levelSizes.Length - 1);

    public static SceneObject Build(SceneObject? parent, string statueId)
    {
        var root = new SceneObject(statueId, parent) { Layer = (int)LayerType.BUILDING };
        return root.Add<SquareStatueModelComponent>(model =>
        {
            model.statueBase = new SceneObject("pedestal", root).Add<ModelView>(static view => view.ModelName = "pedestal_bronze");
            model.statueVisual = new SceneObject("statue", root).Add<ModelView>(view =>
            {
                view.ModelName = statueId;
                view.ModelStateName = "placed";
            });
        }).Object;
    }

    /// <summary>Shows the statue in the metal of its level, which is 1 for bronze.</summary>
    public void SetLoadedVisual(CollectionType statueType, int level) => SetVisualLevel(GetVisualLevel(statueType, level));

    /// <summary>Returns the level whose metal a statue has. The statues of special collections are always golden.</summary>
    public static StatuesLevel GetVisualLevel(CollectionType statueType, int level) =>
        StatueBuildingData.GetStatueLevel(new StatueBuildingData { statueType = statueType }, level);

    /// <summary>Shows the statue and its pedestal in the metal and the size of a level.</summary>
    public void SetVisualLevel(StatuesLevel level)
    {
        currentLevel = level;

        var shownLevel = GetShownLevel(level);
        statueBase.ModelName = GetPedestalModel(shownLevel);
        statueVisual.SkinName = GetMetal(shownLevel);

        var (pedestalHeight, statueScale) = levelSizes[(int)shownLevel];
        PutStatueOnPedestal(pedestalHeight, statueScale);
    }

    void PutStatueOnPedestal(float pedestalHeight, float statueScale)
    {
        statueVisual.Object.LocalPosition = new(0, pedestalHeight - ModelBottom * statueScale, 0);
        statueVisual.Object.LocalScale = new(statueScale);
    }

    /// <summary>Plays the upgrade to a better metal: the statue glows, changes, and gets a larger pedestal. Replaces a running upgrade.</summary>
    public void AnimateUpgrade(StatuesLevel level)
    {
        World.Tweens.Kill(statueVisual);
        World.Tweens.Kill(this);
        StartRoutine(nameof(PlayUpgrade), PlayUpgrade(level));
    }

    /// <summary>Lets the statue glow, and changes its metal when the glow is brightest.</summary>
    IEnumerator PlayUpgrade(StatuesLevel level)
    {
        IsWaitingForMetal = true;
        var sparks = AddFallingSparks();
        try
        {
            // the statue already glows if the player has earned two upgrades
            yield return FadeGlow(startStrength: statueVisual.HighlightStrength, endStrength: GlowStrength, Ease.QuadIn);
        }
        finally
        {
            sparks.Stop();
            IsWaitingForMetal = false;
        }

        var oldLevel = GetShownLevel(currentLevel);
        SetVisualLevel(level);
        FadeGlow(startStrength: GlowStrength, endStrength: 0, Ease.QuadOut);
        yield return RaisePedestal(oldLevel);
    }

    /// <summary>Lets the new pedestal rise out of the ground around the one of a lower level. It lifts the statue, which grows to its new size.</summary>
    IEnumerator RaisePedestal(StatuesLevel oldLevel)
    {
        var newLevel = GetShownLevel(currentLevel);
        if (newLevel == oldLevel)
            yield break;

        var (oldHeight, oldScale) = levelSizes[(int)oldLevel];
        var (newHeight, newScale) = levelSizes[(int)newLevel];
        var oldPedestal = new SceneObject("old pedestal", Object);
        oldPedestal.Add<ModelView>(view => view.ModelName = GetPedestalModel(oldLevel));
        try
        {
            yield return this.TweenValue(static () => 0, 1, ShowProgress, PedestalRiseSeconds, Ease.QuadInOut);
        }
        finally
        {
            oldPedestal.Destroy();
            ShowProgress(1);
        }

        void ShowProgress(float progress)
        {
            var newPedestal = statueBase.Object;
            var newPedestalTop = newHeight * progress;
            newPedestal.LocalPosition = new(0, newPedestalTop - newHeight, 0);

            // the statue stays on the old pedestal until the top of the new one has reached it
            var pedestalHeight = MathF.Max(oldHeight, newPedestalTop);
            PutStatueOnPedestal(pedestalHeight, Maths.Lerp(oldScale, newScale, progress));
        }
    }

    static string GetPedestalModel(StatuesLevel shownLevel) => $"pedestal_{GetMetal(shownLevel)}";

    /// <summary>Returns the name of a level's metal in the models. The levels have the names of their metals.</summary>
    static string GetMetal(StatuesLevel shownLevel) => shownLevel.ToString().ToLowerInvariant();

    ValueTween<float> FadeGlow(float startStrength, float endStrength, Ease ease) =>
        statueVisual.TweenValue(() => startStrength, endStrength, strength => statueVisual.HighlightStrength = strength, GlowSeconds, ease);

    /// <summary>Lets small sparks fall around the statue, until the returned effect is stopped.</summary>
    ParticleEffect AddFallingSparks()
    {
        var sparksObject = new SceneObject("sparks", Object) { LocalPosition = new(0, TopHeight, 0) };
        return sparksObject.Add<ParticleEffect>(static effect => effect.Style = ParticleStyle.Sparkles with
        {
            ParticlesAtStart = 0,
            ParticlesPerSecond = 40,
            MaxParticleCount = 60,
            LifetimeSeconds = 1,
            StartArea = new(2.4f, 0.2f, 2.4f),
            Speed = new(0, -2.6f, 0),
            SpeedSpread = new(0.7f, 0.5f, 0.7f),
            SizeOverTime = new(0.5f, 0.45f, 0),
        });
    }

    public void SetMaintenanceMaterial() => statueVisual.Look = statueBase.Look = ModelLook.Maintenance;

    public void ReturnToNormalMaterial() => statueVisual.Look = statueBase.Look = ModelLook.Normal;
}
