namespace Vantor.Tutorial;

/// <summary>What most steps are: a glove on something, and perhaps a sentence beside it, until a deed is done.</summary>
public sealed class Point : ObjectEffectTutorialState
{
    /// <param name="at">Where the glove taps. It may look for it again and again.</param>
    /// <param name="isDone">The deed, however the player comes to it.</param>
    public Point(string name, TargetObject at, Func<bool>? isDone = null, CharacterType speaker = CharacterType.NONE, string sentence = "", bool isLed = false, params TriggerSettings[] ends)
    {
        (tutorialName, this.isDone) = (name, isDone);
        targetObjectsSettings.targetSettingsData =
        [
            new()
            {
                target = at,
                disableComponents = isLed,
                setLoadingReference = false,
                hasTrigger = ends.Length > 0,
                triggersSettings = ends,
                effectSettings =
                [
                    .. isLed ? (EffectSettingsBase[])[new FocusEffectSettings { size = new(1.9f) }] : [],
                    new HandEffectSettings(),
                    .. sentence.Length > 0 ? (EffectSettingsBase[])[new ActionBalloonEffectSettings { characterType = speaker, dialogueText = new(Texts.Guide, sentence) }] : [],
                ],
            },
        ];
    }

    public ActionBalloonEffectSettings Balloon => targetObjectsSettings.targetSettingsData.SelectMany(static one => one.effectSettings).OfType<ActionBalloonEffectSettings>().First();

    /// <summary>Where the balloon stands, if not right above.</summary>
    /// <param name="place">At what, if not where the glove taps.</param>
    public Point SpeakAt(TransformEffect? spot, TargetObject? place = null)
    {
        var (data, balloon) = (targetObjectsSettings.targetSettingsData, Balloon);
        balloon.transformEffect = spot;
        if (place is null)
            return this;
        data[0].effectSettings = [.. data[0].effectSettings.Where(effect => effect != balloon)];
        targetObjectsSettings.targetSettingsData = [.. data, new() { target = place, setLoadingReference = false, effectSettings = [balloon] }];
        return this;
    }

    HandEffectSettings Hand => targetObjectsSettings.targetSettingsData[0].effectSettings.OfType<HandEffectSettings>().First();

    /// <summary>The glove carries it to another place.</summary>
    public Point To(TargetObject place)
    {
        var data = targetObjectsSettings.targetSettingsData;
        targetObjectsSettings.targetSettingsData = [data[0], new() { target = place, setLoadingReference = false }, .. data[1..]];
        (Hand.handEffectType, Hand.indexTargetObject) = (HandEffectType.DRAG, 1);
        return this;
    }

    /// <summary>An arrow from the left.</summary>
    public static TargetObjectSettingsData Arrow(TargetObject at) => new()
    {
        target = at,
        setLoadingReference = false,
        effectSettings = [new ArrowEffectSettings { directionAnimationActive = true, transformEffect = new() { anchor = new(0, 0.5f), pivot = new(1, 0.5f) } }],
    };

    /// <summary>A part of a screen.</summary>
    public static LocalTarget PartOf<T>(Func<T, Component?> part) where T : Component => new()
    {
        find = () => World.Current.Scenes.Find<T>() is { } screen ? part(screen)?.Object : null,
    };

    /// <summary>An object that is looked for by its name.</summary>
    public static LocalTarget Named(string name, string? within = null) => new()
    {
        find = () => within is null ? World.Current.Scenes.FindObject(name) : World.Current.Scenes.FindObject(within)?.Find(name),
    };
}
