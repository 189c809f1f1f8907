namespace Vantor.Effects;

/// <summary>Creates effects in which a white glove points the player at an object, without a text.</summary>
public static class PointingHandFactory
{
    /// <summary>Creates a white glove that taps on an object, to show the player what to tap.</summary>
    public static TargetObjectSettingsData CreatePointingHandSettings(TargetObject target) =>
        new() { target = target, setLoadingReference = false, ignoreThisObjectComponent = false, effectSettings = [new HandEffectSettings()] };

    /// <summary>
    /// Creates the settings for a pointing hand that taps on an object. Taps on other objects are blocked until the player has tapped this one.
    /// </summary>
    public static TargetObjectSettingsData CreateHandSettingsBlockingOtherTaps(SceneObject target)
    {
        var glove = CreatePointingHandSettings(new LocalTarget { target = target });
        glove.includeChildrens = true;
        glove.disableComponents = true;
        glove.ignoreThisObjectComponent = true;
        glove.hasTrigger = true;
        glove.triggersSettings = [new UITriggerSettings()];
        return glove;
    }

    /// <summary>Creates a glove that drags an object to a destination.</summary>
    public static TargetObjectSettingsData[] CreateDraggingHandSettings(TargetObject draggedTarget, SceneObject destination)
    {
        var from = CreatePointingHandSettings(draggedTarget);
        var to = CreatePointingHandSettings(new LocalTarget { target = destination });
        from.effectSettings = [new HandEffectSettings { handEffectType = HandEffectType.DRAG, indexTargetObject = 1 }];
        to.effectSettings = [];
        return [from, to];
    }

    /// <summary>Creates a feedback that points a glove at an object.</summary>
    public static FeedbacksSystem AddPointingHand(this SceneObject owner, Func<SceneObject?> findTarget)
    {
        var effect = owner.Add<ObjectEffectMonoBehaviour>(effects => effects.targetObjectsSettings.targetSettingsData =
            [CreatePointingHandSettings(new LocalTarget { findTarget = findTarget })]);
        return owner.Add<FeedbacksSystem>(system => system.feedbacks.Add(new ObjectEffectFeedback { objectsEffect = [effect] }));
    }
}
