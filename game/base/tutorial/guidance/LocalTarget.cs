namespace Vantor;

/// <summary>An object at which tutorials can point. It is set directly, set later by a scene, or found by a function.</summary>
public class LocalTarget : TargetObject, ISetTarget
{
    /// <summary>True if a scene sets the object later by calling SetTarget.</summary>
    public bool waitReference;
    public SceneObject? target;

    /// <summary>Finds the target object each time it is needed. If this function is set, the field <c>target</c> isn't used.</summary>
    public Func<SceneObject?>? findTarget;

    /// <summary>Creates a target that is the object with this name.</summary>
    /// <param name="containerName">The name of an object that contains it. Null to search everywhere.</param>
    public static LocalTarget ForObjectNamed(string name, string? containerName = null)
    {
        return new() { findTarget = FindByName };

        SceneObject? FindByName()
        {
            var scenes = World.Current.Scenes;
            return containerName is null ? scenes.FindObject(name) : scenes.FindObject(containerName)?.Find(name);
        }
    }

    /// <summary>Creates a target that is a part of a view, for example a button. <typeparamref name="T"/> is the class of the view.</summary>
    /// <param name="getPart">Returns the part, or null while it doesn't exist.</param>
    public static LocalTarget ForPartOf<T>(Func<T, Component?> getPart) where T : Component
    {
        return new() { findTarget = FindPart };

        SceneObject? FindPart()
        {
            var view = World.Current.Scenes.Find<T>();
            return view is null ? null : getPart(view)?.Object;
        }
    }

    public override bool CanGetTarget()
    {
        // a tutorial doesn't wait for an object that was set directly
        var isSetDirectly = !waitReference && findTarget is null;
        return isSetDirectly || GetTarget() is { IsActiveInHierarchy: true };
    }

    public override SceneObject? GetTarget() => findTarget is null ? target.NullIfDestroyed() : findTarget();

    public override void Release() { }

    public void SetTarget(TargetReferencesSettings reference)
    {
        if (waitReference)
            target = reference.target;
    }
}
