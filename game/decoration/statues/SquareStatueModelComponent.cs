namespace Vantor;

/// <summary>The model of a statue on its pedestal. Both are larger for a better metal.</summary>
public class SquareStatueModelComponent : Component
{
    const float GlowSeconds = 0.9f;

    /// <summary>The height of a statue's lowest point above the origin of its model, in metres.</summary>
    const float ModelBottom = 1;

    /// <summary>The height of the pedestal in metres and the scale of the statue, for each level.</summary>
    static readonly (float PedestalHeight, float StatueScale)[] levelSizes = [(1.5f, 0.95f), (1.8f, 1.05f), (2.1f, 1.15f)];

    public ModelView statueVisual = null!, statueBase = null!;

    public StatuesLevel currentLevel { get; private set; } = StatuesLevel.NONE;

    /// <summary>The height of the statue's top above the ground, in metres.</summary>
    public float TopHeight
    {
        get
        {
            var (pedestalHeight, statueScale) = levelSizes[(int)GetShownLevel(currentLevel)];
            var statueHeight = statueVisual.Model.Bounds.Max.Y - ModelBottom;
            return pedestalHeight + statueHeight * statueScale;
        }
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

    /// <summary>Shows the statue in the metal of its level, which is 1 for bronze. The statues of special collections are always golden.</summary>
    public void SetLoadedVisual(CollectionType statueType, int level)
    {
        var statue = new StatueBuildingData { statueType = statueType };
        SetVisualLevel(StatueBuildingData.GetStatueLevel(statue, level));
    }

    /// <summary>Shows the statue and its pedestal in the metal and the size of a level.</summary>
    public void SetVisualLevel(StatuesLevel level)
    {
        currentLevel = level;

        // the levels have the names of their metals
        var shownLevel = GetShownLevel(level);
        var metal = shownLevel.ToString().ToLowerInvariant();
        statueBase.ModelName = $"pedestal_{metal}";
        statueVisual.SkinName = metal;

        // lowers the statue onto the pedestal
        var (pedestalHeight, statueScale) = levelSizes[(int)shownLevel];
        statueVisual.Object.LocalPosition = new(0, pedestalHeight - ModelBottom * statueScale, 0);
        statueVisual.Object.LocalScale = new(statueScale);
    }

    /// <summary>Plays the upgrade to a better metal: the statue glows, changes, and gets a larger pedestal. Replaces a running upgrade.</summary>
    public void AnimateUpgrade(StatuesLevel level)
    {
        World.Tweens.Kill(statueVisual);
        StartRoutine(nameof(PlayUpgrade), PlayUpgrade(level));
    }

    /// <summary>Lets the statue glow, and changes its metal when the glow is brightest.</summary>
    IEnumerator PlayUpgrade(StatuesLevel level)
    {
        var sparks = AddFallingSparks();
        try
        {
            // the statue already glows if the player has earned two upgrades
            yield return FadeGlow(startStrength: statueVisual.HighlightStrength, endStrength: 1, Ease.QuadIn);
        }
        finally
        {
            sparks.Stop();
        }

        // the new pedestal grows to its full size
        SetVisualLevel(level);
        statueBase.Object.LocalScale = new(0.7f, 0.5f, 0.7f);
        statueBase.Object.TweenScale(Vector3.One, 0.5f, Ease.BackOut);
        yield return FadeGlow(startStrength: 1, endStrength: 0, Ease.QuadOut);
    }

    ValueTween<float> FadeGlow(float startStrength, float endStrength, Ease ease) =>
        statueVisual.TweenValue(() => startStrength, endStrength, strength => statueVisual.HighlightStrength = strength, GlowSeconds, ease);

    /// <summary>Lets sparks fall from the top of the statue, until the returned effect is stopped.</summary>
    ParticleEffect AddFallingSparks()
    {
        var sparksObject = new SceneObject("sparks", Object) { LocalPosition = new(0, TopHeight, 0) };
        return sparksObject.Add<ParticleEffect>(static effect => effect.Style = ParticleStyle.Sparkles with
        {
            ParticlesAtStart = 0,
            ParticlesPerSecond = 46,
            MaxParticleCount = 70,
            LifetimeSeconds = 1,
            StartArea = new(1.6f, 0.2f, 1.6f),
            Speed = new(0, -2.6f, 0),
            SpeedSpread = new(0.7f, 0.5f, 0.7f),
            SizeOverTime = new(1.2f, 1, 0),
        });
    }

    public void SetMaintenanceMaterial() => statueVisual.Look = statueBase.Look = ModelLook.Maintenance;

    public void ReturnToNormalMaterial() => statueVisual.Look = statueBase.Look = ModelLook.Normal;
}
