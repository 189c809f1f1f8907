namespace Vantor.Effects;

/// <summary>The settings of one target: the effects shown on it, and what the player can tap during this time.</summary>
public class TargetObjectSettingsData
{
    public TargetObject target = new LocalTarget();

    /// <summary>True to block input to everything but the allowed objects.</summary>
    public bool disableComponents;

    /// <summary>True to add the target to the allowed objects.</summary>
    public bool ignoreThisObjectComponent = true;

    /// <summary>True to block taps on all other objects of the city.</summary>
    public bool addOnlyClickableCityItems;

    /// <summary>True if <see cref="triggersSettings"/> end the effects. The first trigger that fires ends the whole request.</summary>
    public bool hasTrigger;
    public TriggerSettings[] triggersSettings = [];
    public EffectSettingsBase[] effectSettings = [];

    /// <summary>True to include the target's children when its size is measured.</summary>
    public bool includeChildrens;

    /// <summary>True to place the effects where <see cref="contentType"/> says.</summary>
    public bool overrideContent;
    public ContentType contentType;
    public Rect? content;

    /// <summary>True to draw the effects in front of their siblings, false to draw them behind.</summary>
    public bool setAsLastSibling = true;

    /// <summary>True to block input by the invisible loading screen until the target is found.</summary>
    public bool setLoadingReference = true;

    /// <summary>True to measure the target on its own canvas.</summary>
    public bool useParentCanvas;

    /// <summary>Seconds before the effects are shown.</summary>
    public float delayEnter;

    public bool IsWaitingTarget
    {
        get
        {
            target.CheckIsInitialized();
            return !target.CanGetTarget();
        }
    }

    /// <summary>Returns the parent for the effects, or null for the default one.</summary>
    public SceneObject? GetContent(SceneObject target) =>
        !overrideContent ? null : contentType == ContentType.LOCAL ? content?.Object : target.Parent is { Rect: not null } parent ? parent : null;
}
