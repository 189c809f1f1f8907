namespace Vantor.Effects;

/// <summary>The effects that point the player at one object, and the settings that limit what the player can tap while the effects are visible.</summary>
public class TargetObjectSettingsData
{
    /// <summary>The way to find the object.</summary>
    public TargetObject target = new LocalTarget();

    /// <summary>True to block input to all objects except those that are explicitly allowed.</summary>
    public bool disableComponents;

    /// <summary>True to allow input to the object at which the effects point, while input to other objects is blocked.</summary>
    public bool ignoreThisObjectComponent = true;

    /// <summary>True to limit taps in the city to the object at which the effects point, and to others with the same setting.</summary>
    public bool addOnlyClickableCityItems;

    /// <summary>
    /// True to end the effects when any trigger in <see cref="triggersSettings"/> fires. The effects on all other objects of the same request end too.
    /// </summary>
    public bool hasTrigger;
    public TriggerSettings[] triggersSettings = [];
    public EffectSettingsBase[] effectSettings = [];

    /// <summary>True to include the children of the object at which the effects point when its size is measured.</summary>
    public bool includeChildrens;

    /// <summary>True to place the effects in the parent that <see cref="contentType"/> names, instead of the default one.</summary>
    public bool overrideContent;
    public ContentType contentType;

    /// <summary>The parent of the effects if <see cref="contentType"/> is LOCAL.</summary>
    public AnchoredRect? content;

    /// <summary>True to draw the effects in front of their siblings, false to draw them behind.</summary>
    public bool setAsLastSibling = true;

    /// <summary>True to block all input until the target object is found.</summary>
    public bool setLoadingReference = true;

    /// <summary>
    /// True to store the object's own canvas in <see cref="EffectReferences.targetCanvas"/>, false to store the canvas that shows the effects.
    /// </summary>
    public bool useParentCanvas;

    /// <summary>The delay in seconds before effects are shown on the target object.</summary>
    public float delayEnter;

    /// <summary>True until it is known whether the object exists.</summary>
    public bool IsWaitingTarget
    {
        get
        {
            target.CheckIsInitialized();
            return !target.CanGetTarget();
        }
    }

    /// <summary>Makes the effects appear in this parent, instead of the default one.</summary>
    public void SetEffectParent(AnchoredRect parent)
    {
        overrideContent = true;
        contentType = ContentType.LOCAL;
        content = parent;
    }

    /// <summary>Returns the object in which the effects must be created. Null for the default one.</summary>
    public SceneObject? GetContent(SceneObject target)
    {
        if (!overrideContent)
            return null;

        var hasOwnEffectParent = contentType == ContentType.LOCAL;
        if (hasOwnEffectParent)
            return content?.Object;

        // create the effects beside the target, unless it is an object of the 3D world
        var targetParent = target.Parent;
        var isInInterface = targetParent?.Rect is not null;
        return isInInterface ? targetParent : null;
    }
}
