namespace Engine;

/// <summary>A component that gives its object, with everything below it, textures of its own. The object can then
/// be moved, rotated and scaled without being painted again.</summary>
public sealed class CachedUiLayer : Component
{
    /// <summary>True if the object keeps its own textures while a parent object fades. Everything behind the object is then visible through it, so use this
    /// only for an object that covers little.</summary>
    public bool StaysCachedWhileParentFades { get; set; }

    /// <summary>True if the object stays opaque while a parent object fades, so that nothing behind it shows through. It disappears only when the parent is
    /// completely transparent. It then needs an animation of its own, such as a change of its size.</summary>
    public bool StaysOpaqueWhileParentFades { get; set; }

    /// <summary>True while the object looks as it did in the last frame before this was set, even if something in it changes or disappears. It can still be
    /// moved, scaled and faded.</summary>
    public bool KeepsLastPicture
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            World.Ui.ReportChange();
        }
    }
}
