namespace Vantor.Effects;

/// <summary>One target, with the effects on it and what the player may touch meanwhile.</summary>
public class TargetObjectSettingsData
{
    public TargetObject target = new LocalTarget();

    /// <summary>Nothing but the allowed objects can be touched.</summary>
    public bool disableComponents;

    /// <summary>The target is one of the allowed objects.</summary>
    public bool ignoreThisObjectComponent = true;

    /// <summary>Nothing else of the city can be tapped.</summary>
    public bool addOnlyClickableCityItems;

    /// <summary>The first trigger that fires ends the whole request.</summary>
    public bool hasTrigger;
    public TriggerSettings[] triggersSettings = [];
    public EffectSettingsBase[] effectSettings = [];

    /// <summary>What lies below the target counts for its size.</summary>
    public bool includeChildrens;

    /// <summary>The effects go where <see cref="contentType"/> says.</summary>
    public bool overrideContent;
    public ContentType contentType;
    public Rect? content;

    /// <summary>In front of their siblings; else behind them.</summary>
    public bool setAsLastSibling = true;

    /// <summary>The invisible overlay is up while the target is awaited.</summary>
    public bool setLoadingReference = true;

    /// <summary>Measured on the target's own canvas.</summary>
    public bool useParentCanvas;

    /// <summary>Seconds.</summary>
    public float delayEnter;

    public bool IsWaitingTarget
    {
        get
        {
            target.CheckIsInitialized();
            return !target.CanGetTarget();
        }
    }

    /// <summary>Under what the effects stand; none for the usual place.</summary>
    public SceneObject? GetContent(SceneObject target) => !overrideContent ? null : contentType == ContentType.LOCAL ? content?.Object : target.Parent is { Rect: not null } parent ? parent : null;
}
