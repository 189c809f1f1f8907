namespace Vantor.Tutorial;

/// <summary>
/// A tutorial step in which a white glove points at an object until the player has done what the step asks for. A speech balloon can explain the step.
/// </summary>
public sealed class PointingTutorialState : ObjectEffectTutorialState
{
    /// <summary>The size of the spotlight on the target, as a multiple of the target's size.</summary>
    const float SpotlightScale = 1.9f;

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

        var effects = new List<EffectSettingsBase>();
        if (blocksOtherTaps)
            effects.Add(new FocusEffectSettings { size = new(SpotlightScale) });
        effects.Add(new HandEffectSettings());
        if (textKey.Length > 0)
            effects.Add(new ActionBalloonEffectSettings { characterType = speaker, dialogueText = new(TextTables.TutorialTableName, textKey) });

        targetObjectsSettings.targetSettingsData =
        [
            new()
            {
                target = target,
                disableComponents = blocksOtherTaps,
                setLoadingReference = false,
                hasTrigger = endTriggers.Length > 0,
                triggersSettings = endTriggers,
                effectSettings = [.. effects],
            },
        ];
    }

    /// <summary>The settings of the step's speech balloon. Only steps with a text have one.</summary>
    public ActionBalloonEffectSettings BalloonSettings =>
        targetObjectsSettings.targetSettingsData.SelectMany(static target => target.effectSettings).OfType<ActionBalloonEffectSettings>().First();

    /// <summary>The object at which the tutorial's glove points. It is always the first object of the step.</summary>
    TargetObjectSettingsData GloveTarget => targetObjectsSettings.targetSettingsData[0];

    HandEffectSettings HandSettings => GloveTarget.effectSettings.OfType<HandEffectSettings>().First();

    /// <summary>Sets the position of the speech balloon, and the object beside which it is shown.</summary>
    /// <param name="balloonPlacement">The position relative to the object beside the balloon. Null to choose the position automatically.</param>
    /// <param name="objectBesideBalloon">The object beside which the balloon is shown. Null for the object at which the tutorial's glove points.</param>
    public PointingTutorialState PlaceBalloon(TransformEffect? balloonPlacement, TargetObject? objectBesideBalloon = null)
    {
        var balloon = BalloonSettings;
        balloon.transformEffect = balloonPlacement;
        if (objectBesideBalloon is null)
            return this;

        // remove the balloon from the effects of the glove's object, and add it to the other object
        GloveTarget.effectSettings = Array.FindAll(GloveTarget.effectSettings, effect => effect != balloon);
        var balloonTarget = CreateSettings(objectBesideBalloon, balloon);

        // the same events must end the step if only the object beside the balloon is there, and the glove's object is missing
        balloonTarget.hasTrigger = GloveTarget.hasTrigger;
        balloonTarget.triggersSettings = GloveTarget.triggersSettings;
        AddObject(balloonTarget);
        return this;
    }

    /// <summary>Adds another object to the step, with the effects that point at it.</summary>
    void AddObject(TargetObjectSettingsData settings) =>
        targetObjectsSettings.targetSettingsData = [.. targetObjectsSettings.targetSettingsData, settings];

    /// <summary>Creates the settings of a further object. The player can use the page until the object is found.</summary>
    static TargetObjectSettingsData CreateSettings(TargetObject target, params EffectSettingsBase[] effects) =>
        new() { target = target, setLoadingReference = false, effectSettings = effects };

    /// <summary>Removes the glove from a step in which the player can only wait. Its speech balloon says for what.</summary>
    public PointingTutorialState WithoutGlove()
    {
        GloveTarget.effectSettings = Array.FindAll(GloveTarget.effectSettings, static effect => effect is not HandEffectSettings);
        return this;
    }

    /// <summary>Makes the tutorial's pointing glove drag the target object to a destination, as a demonstration for the player.</summary>
    public PointingTutorialState DemonstrateDragTo(TargetObject destination)
    {
        const int destinationIndex = 1;
        var targets = targetObjectsSettings.targetSettingsData.ToList();
        targets.Insert(destinationIndex, CreateSettings(destination));
        targetObjectsSettings.targetSettingsData = [.. targets];

        HandSettings.handEffectType = HandEffectType.DRAG;
        HandSettings.indexTargetObject = destinationIndex;
        return this;
    }

    /// <summary>Adds an arrow, which points at another object from the left.</summary>
    public void AddArrow(TargetObject target) => AddObject(CreateArrowSettings(target));

    /// <summary>Creates an arrow that points at a tutorial's target object from the left.</summary>
    public static TargetObjectSettingsData CreateArrowSettings(TargetObject target)
    {
        var placement = new TransformEffect { anchor = Anchor.Left, pivot = Anchor.Right };
        return CreateSettings(target, new ArrowEffectSettings { directionAnimationActive = true, transformEffect = placement });
    }
}
