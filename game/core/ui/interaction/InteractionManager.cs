namespace Vantor.Interaction;

/// <summary>Restricts which objects the player can touch, for example during the tutorial.</summary>
public class InteractionManager : Singleton<InteractionManager>
{
    /// <summary>Objects with this tag can always be touched.</summary>
    public const string AlwaysTouchableTag = "QATool";

    /// <summary>The only objects that can be touched while <see cref="InteractionEnabled"/> is false.
    /// An object is listed once for each call of <see cref="AddAllowedObject"/> that has allowed it.</summary>
    readonly List<SceneObject> allowedObjects = [];
    readonly Dictionary<SceneObject, List<SceneObject>> allowedObjectsByTarget = [];

    public bool InteractionEnabled { get; private set; } = true;

    protected override void OnCreated()
    {
        base.OnCreated();
        World.Ui.Input.IsElementBlocked = IsBlocked;
    }

    public void SetEnableComponents(bool enable) => InteractionEnabled = enable;

    public void AddAllowedObject(SceneObject? target)
    {
        if (target is null || allowedObjectsByTarget.ContainsKey(target))
            return;
        allowedObjects.AddRange(allowedObjectsByTarget[target] = GetInteractableObjects(target));
    }

    /// <summary>Undoes a call of <see cref="AddAllowedObject"/>. Objects that another call has allowed too can still be touched.</summary>
    public void RemoveAllowedObject(SceneObject? target)
    {
        if (target is null || !allowedObjectsByTarget.Remove(target, out var allowed))
            return;

        foreach (var one in allowed)
            allowedObjects.Remove(one);
        allowedObjects.RemoveAll(static one => one.IsDestroyed);
    }

    /// <summary>Returns the objects that the player must be able to touch in order to use a button, a building or another object.</summary>
    public static List<SceneObject> GetInteractableObjects(SceneObject target) =>
        target.Get<IHasTouchableParts>() is { } component ? [.. component.TouchableParts]
        : target.Get<Control>() is not null ? [GetTouchedObject(target)]
        : [target];

    /// <summary>Returns the object that receives the touches of a control: the first one in its branch that catches touches.</summary>
    static SceneObject GetTouchedObject(SceneObject control) =>
        control.GetAllInBranch<Graphic>(withInactive: true).Find(static graphic => graphic.CatchesTouches)?.Object ?? control;

    /// <summary>Checks whether an object must ignore touches now. Canvases above all scenes, such as error messages, are never blocked.</summary>
    public bool IsBlocked(SceneObject? target)
    {
        if (InteractionEnabled || target is null || target.Tag == AlwaysTouchableTag || allowedObjects.Contains(target))
            return false;
        return target.GetInParents<Canvas>() is { } canvas ? canvas.SortOrder < CanvasSortOrder.LoadingOverlays : !IsAllowed(target);
    }

    // this is a separate method, because its lambda would otherwise allocate memory at each call of IsBlocked
    bool IsAllowed(SceneObject target) => allowedObjects.Exists(allowed => IsPartOf(target, allowed) || IsPartOf(allowed, target));

    /// <summary>Checks whether <paramref name="part"/> is the same object as <paramref name="whole"/>, or lies below it.</summary>
    public static bool IsPartOf(SceneObject part, SceneObject whole)
    {
        for (var current = part; current is not null; current = current.Parent)
            if (current == whole)
                return true;
        return false;
    }
}
