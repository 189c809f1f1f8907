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
        var handSettings = CreatePointingHandSettings(new LocalTarget { target = target });

        handSettings.includeChildrens = true;

        // block taps on all objects except for this one
        handSettings.disableComponents = true;
        handSettings.ignoreThisObjectComponent = true;

        // remove the hand when the player taps the object
        handSettings.hasTrigger = true;
        handSettings.triggersSettings = [new UITriggerSettings()];
        return handSettings;
    }

    /// <summary>Creates the settings for a pointing hand that drags an object to a destination.
    /// The result contains the settings for both objects, and must be used as a whole.</summary>
    public static TargetObjectSettingsData[] CreateDraggingHandSettings(TargetObject draggedTarget, SceneObject destination)
    {
        // the hand finds its destination by the index in the returned array
        const int destinationIndex = 1;
        var draggedSettings = CreatePointingHandSettings(draggedTarget);
        draggedSettings.effectSettings = [new HandEffectSettings { handEffectType = HandEffectType.DRAG, indexTargetObject = destinationIndex }];

        // there is no second hand at the destination
        var destinationSettings = CreatePointingHandSettings(new LocalTarget { target = destination });
        destinationSettings.effectSettings = [];
        return [draggedSettings, destinationSettings];
    }

    /// <summary>Adds a feedback that points a glove at an object while it is playing.</summary>
    /// <param name="findTarget">Returns the object, or null while it doesn't exist.</param>
    public static FeedbacksSystem AddPointingHand(this SceneObject owner, Func<SceneObject?> findTarget)
    {
        var handSettings = CreatePointingHandSettings(new LocalTarget { findTarget = findTarget });
        var effect = owner.Add<ObjectEffectMonoBehaviour>(effects => effects.targetObjectsSettings.targetSettingsData = [handSettings]);
        return owner.Add<FeedbacksSystem>(system => system.feedbacks.Add(new ObjectEffectFeedback { objectsEffect = [effect] }));
    }
}
