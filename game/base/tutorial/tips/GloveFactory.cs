namespace Vantor.Effects;

/// <summary>Creates effects in which a glove points at a target without a text.</summary>
public static class GloveFactory
{
    public static TargetObjectSettingsData PointAt(TargetObject target) =>
        new() { target = target, setLoadingReference = false, ignoreThisObjectComponent = false, effectSettings = [new HandEffectSettings()] };

    /// <summary>Blocks taps on everything else until the player has tapped on the target.</summary>
    public static TargetObjectSettingsData AllowOnlyTapOn(SceneObject target)
    {
        var glove = PointAt(new LocalTarget { target = target });
        (glove.includeChildrens, glove.disableComponents, glove.ignoreThisObjectComponent) = (true, true, true);
        (glove.hasTrigger, glove.triggersSettings) = (true, [new UITriggerSettings()]);
        return glove;
    }

    /// <summary>Makes the glove drag an object to a destination.</summary>
    public static TargetObjectSettingsData[] DragTo(TargetObject what, SceneObject place)
    {
        var (from, to) = (PointAt(what), PointAt(new LocalTarget { target = place }));
        (from.effectSettings, to.effectSettings) = ([new HandEffectSettings { handEffectType = HandEffectType.DRAG, indexTargetObject = 1 }], []);
        return [from, to];
    }

    /// <summary>Creates a feedback that points a glove at an object.</summary>
    public static FeedbacksSystem AddGloveFeedback(this SceneObject owner, Func<SceneObject?> find)
    {
        var effect = owner.Add<ObjectEffectMonoBehaviour>(one => one.targetObjectsSettings.targetSettingsData = [PointAt(new LocalTarget { find = find })]);
        return owner.Add<FeedbacksSystem>(system => system.feedbacks.Add(new ObjectEffectFeedback { objectsEffect = [effect] }));
    }
}
