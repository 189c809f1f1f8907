namespace Vantor.Tutorial;

/// <summary>The most common tutorial step: a glove points at a target, with an optional text, until the player has done what is asked.</summary>
public sealed class PointingTutorialState : ObjectEffectTutorialState
{
    /// <param name="at">The object on which the glove taps.</param>
    /// <param name="isDone">Returns whether the player has done what the step asks for, in whatever way.</param>
    public PointingTutorialState(string name, TargetObject at,
        Func<bool>? isDone = null, CharacterType speaker = CharacterType.NONE, string sentence = "", bool isLed = false, params TriggerSettings[] ends)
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
                    .. sentence.Length > 0
                        ? (EffectSettingsBase[])[new ActionBalloonEffectSettings { characterType = speaker, dialogueText = new(Texts.Guide, sentence) }] : [],
                ],
            },
        ];
    }

    public ActionBalloonEffectSettings Balloon =>
        targetObjectsSettings.targetSettingsData.SelectMany(static one => one.effectSettings).OfType<ActionBalloonEffectSettings>().First();

    /// <summary>Sets where the balloon is shown.</summary>
    /// <param name="spot">Null to choose the position by itself.</param>
    /// <param name="place">The object beside which it is shown. Null for the glove's target.</param>
    public PointingTutorialState PlaceBalloon(TransformEffect? spot, TargetObject? place = null)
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

    /// <summary>Makes the glove drag the target to a destination.</summary>
    public PointingTutorialState DragTo(TargetObject place)
    {
        var data = targetObjectsSettings.targetSettingsData;
        targetObjectsSettings.targetSettingsData = [data[0], new() { target = place, setLoadingReference = false }, .. data[1..]];
        (Hand.handEffectType, Hand.indexTargetObject) = (HandEffectType.DRAG, 1);
        return this;
    }

    /// <summary>Creates an arrow that points at a target from the left.</summary>
    public static TargetObjectSettingsData CreateArrow(TargetObject at) => new()
    {
        target = at,
        setLoadingReference = false,
        effectSettings = [new ArrowEffectSettings { directionAnimationActive = true, transformEffect = new() { anchor = new(0, 0.5f), pivot = new(1, 0.5f) } }],
    };

    /// <summary>Targets a part of the screen whose component has type <typeparamref name="T"/>.</summary>
    public static LocalTarget FindPart<T>(Func<T, Component?> part) where T : Component => new()
    {
        find = () => World.Current.Scenes.Find<T>() is { } screen ? part(screen)?.Object : null,
    };

    /// <summary>Targets the object with this name.</summary>
    public static LocalTarget FindByName(string name, string? within = null) => new()
    {
        find = () => within is null ? World.Current.Scenes.FindObject(name) : World.Current.Scenes.FindObject(within)?.Find(name),
    };
}
