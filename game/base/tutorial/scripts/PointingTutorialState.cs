namespace Vantor.Tutorial;

/// <summary>
/// A tutorial step in which a white glove points at an object until the player has done what the step asks for. A speech balloon can explain the step.
/// </summary>
public sealed class PointingTutorialState : ObjectEffectTutorialState
{
    /// <param name="target">The object on which the tutorial's pointing hand taps.</param>
    /// <param name="isDone">Returns whether the player has done what the step asks for.</param>
    /// <param name="textKey">The key of the text in the step's speech balloon. Empty for no balloon.</param>
    /// <param name="blocksOtherTaps">True to darken the rest of the screen and to block all taps outside the target.</param>
    /// <param name="endTriggers">The events that end the step.</param>
    public PointingTutorialState(string name, TargetObject target,
        Func<bool>? isDone = null, CharacterType speaker = CharacterType.NONE, string textKey = "",
        bool blocksOtherTaps = false, params TriggerSettings[] endTriggers)
    {
        tutorialName = name;
        this.isDone = isDone;
        targetObjectsSettings.targetSettingsData =
        [
            new()
            {
                target = target,
                disableComponents = blocksOtherTaps,
                setLoadingReference = false,
                hasTrigger = endTriggers.Length > 0,
                triggersSettings = endTriggers,
                effectSettings =
                [
                    .. blocksOtherTaps ? (EffectSettingsBase[])[new FocusEffectSettings { size = new(1.9f) }] : [],
                    new HandEffectSettings(),
                    .. textKey.Length > 0
                        ? (EffectSettingsBase[])[new ActionBalloonEffectSettings
                        {
                            characterType = speaker,
                            dialogueText = new(TextTables.TutorialTableName, textKey),
                        }] : [],
                ],
            },
        ];
    }

    public ActionBalloonEffectSettings BalloonSettings =>
        targetObjectsSettings.targetSettingsData.SelectMany(static settings => settings.effectSettings).OfType<ActionBalloonEffectSettings>().First();

    /// <summary>Sets the position of the speech balloon.</summary>
    /// <param name="balloonPlacement">The position relative to the object beside the balloon. Null to choose the position automatically.</param>
    /// <param name="objectBesideBalloon">The object beside which the balloon is shown. Null for the object at which the tutorial's glove points.</param>
    public PointingTutorialState PlaceBalloon(TransformEffect? balloonPlacement, TargetObject? objectBesideBalloon = null)
    {
        var data = targetObjectsSettings.targetSettingsData;
        var balloon = BalloonSettings;
        balloon.transformEffect = balloonPlacement;
        if (objectBesideBalloon is null)
            return this;

        data[0].effectSettings = [.. data[0].effectSettings.Where(effect => effect != balloon)];
        targetObjectsSettings.targetSettingsData = [.. data, new() { target = objectBesideBalloon, setLoadingReference = false, effectSettings = [balloon] }];
        return this;
    }

    HandEffectSettings HandSettings => targetObjectsSettings.targetSettingsData[0].effectSettings.OfType<HandEffectSettings>().First();

    /// <summary>Makes the tutorial's pointing glove drag the target object to a destination, as a demonstration for the player.</summary>
    public PointingTutorialState DemonstrateDragTo(TargetObject destination)
    {
        var data = targetObjectsSettings.targetSettingsData;
        targetObjectsSettings.targetSettingsData = [data[0], new() { target = destination, setLoadingReference = false }, .. data[1..]];
        HandSettings.handEffectType = HandEffectType.DRAG;
        HandSettings.indexTargetObject = 1;
        return this;
    }

    /// <summary>Creates an arrow that points at a tutorial's target object from the left.</summary>
    public static TargetObjectSettingsData CreateArrowSettings(TargetObject target) => new()
    {
        target = target,
        setLoadingReference = false,
        effectSettings = [new ArrowEffectSettings { directionAnimationActive = true, transformEffect = new() { anchor = new(0, 0.5f), pivot = new(1, 0.5f) } }],
    };

    /// <summary>Creates a target at which tutorials can point: a component inside a view. <typeparamref name="T"/> is the class of the view.</summary>
    public static LocalTarget CreatePartTarget<T>(Func<T, Component?> getPart) where T : Component => new()
    {
        findTarget = () => World.Current.Scenes.Find<T>() is { } view ? getPart(view)?.Object : null,
    };

    /// <summary>Creates a target at which tutorials can point: the object with this name.</summary>
    /// <param name="containerName">The name of an object that contains it. Null to search everywhere.</param>
    public static LocalTarget CreateNamedTarget(string name, string? containerName = null) => new()
    {
        findTarget = () => containerName is null ? World.Current.Scenes.FindObject(name) : World.Current.Scenes.FindObject(containerName)?.Find(name),
    };
}
