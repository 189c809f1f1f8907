namespace Vantor.Interaction;

/// <summary>Restricts which objects the player can touch, for example during the tutorial.</summary>
public class InteractionManager : Singleton<InteractionManager>
{
    /// <summary>Objects with this tag can always be touched.</summary>
    public const string AlwaysTouchableTag = "QATool";

    /// <summary>The only objects that can be touched while <see cref="InteractionEnabled"/> is false.
    /// An object is listed once for each call of <see cref="AddAllowedObject"/> that has allowed it.</summary>
    readonly List<SceneObject> allowedObjects = [];

    /// <summary>For each object that <see cref="AddAllowedObject"/> got, the objects that can be touched because of it.</summary>
    readonly Dictionary<SceneObject, List<SceneObject>> allowedObjectsByTarget = [];

    public bool InteractionEnabled { get; private set; } = true;

    protected override void OnCreated()
    {
        base.OnCreated();
        World.Ui.Input.IsElementBlocked = IsBlocked;
    }

    /// <summary>Allows the player to touch everything, or only the allowed objects if <paramref name="enable"/> is false.</summary>
    public void SetEnableComponents(bool enable) => InteractionEnabled = enable;

    /// <summary>Lets the player touch an object even while touches are restricted.</summary>
    public void AddAllowedObject(SceneObject? target)
    {
        if (target is null || allowedObjectsByTarget.ContainsKey(target))
            return;

        var touchableObjects = GetInteractableObjects(target);
        allowedObjectsByTarget.Add(target, touchableObjects);
        allowedObjects.AddRange(touchableObjects);
    }

    /// <summary>Undoes a call of <see cref="AddAllowedObject"/>. Objects that another call has allowed too can still be touched.</summary>
    public void RemoveAllowedObject(SceneObject? target)
    {
        if (target is null || !allowedObjectsByTarget.Remove(target, out var touchableObjects))
            return;

        foreach (var touchableObject in touchableObjects)
            allowedObjects.Remove(touchableObject);
        allowedObjects.RemoveAll(static allowedObject => allowedObject.IsDestroyed);
    }

    /// <summary>Returns the objects that the player must be able to touch in order to use a button, a building or another object.</summary>
    public static List<SceneObject> GetInteractableObjects(SceneObject target)
    {
        if (target.Get<IHasTouchableParts>() is { } objectWithParts)
            return [.. objectWithParts.TouchableParts];

        var isControl = target.Get<Control>() is not null;
        return isControl ? [GetTouchedObject(target)] : [target];
    }

    /// <summary>Returns the object that receives the touches of a control: the first one in its branch that catches touches.</summary>
    static SceneObject GetTouchedObject(SceneObject control) =>
        control.GetAllInBranch<Graphic>(withInactive: true).Find(static graphic => graphic.CatchesTouches)?.Object ?? control;

    /// <summary>Checks whether an object must ignore touches now.</summary>
    public bool IsBlocked(SceneObject? target)
    {
        if (InteractionEnabled || target is null)
            return false;

        var isAllowed = target.Tag == AlwaysTouchableTag || allowedObjects.Contains(target);
        if (isAllowed)
            return false;

        // only objects of the 3D world have no canvas
        var canvas = target.GetInParents<Canvas>();
        if (canvas is null)
            return !IsAllowedThroughParentOrChild(target);

        // canvases above all scenes, such as error messages, are never blocked
        var isAboveAllScenes = canvas.SortOrder >= CanvasSortOrder.LoadingOverlays;
        return !isAboveAllScenes;
    }

    /// <summary>Checks whether a 3D object is part of an allowed object, or contains one.</summary>
    // this is a separate method, because its lambda would otherwise allocate memory at each call of IsBlocked
    bool IsAllowedThroughParentOrChild(SceneObject target) => allowedObjects.Exists(allowed => IsPartOf(target, allowed) || IsPartOf(allowed, target));

    /// <summary>Checks whether <paramref name="part"/> is the same object as <paramref name="whole"/>, or lies below it.</summary>
    public static bool IsPartOf(SceneObject part, SceneObject whole)
    {
        for (var current = part; current is not null; current = current.Parent)
            if (current == whole)
                return true;
        return false;
    }
}
