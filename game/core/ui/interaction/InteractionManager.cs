namespace Vantor.Interaction;

/// <summary>Lets the player touch only what is allowed while the game guides him.</summary>
public class InteractionManager : Singleton<InteractionManager>
{
    /// <summary>Objects with this tag can always be touched.</summary>
    public const string AlwaysAllowedTag = "QATool";

    /// <summary>What can be touched while interaction is off, once for each target that allows it.</summary>
    readonly List<SceneObject> allowedObjects = [];
    readonly Dictionary<SceneObject, List<SceneObject>> allowedObjectsByTarget = [];

    public bool InteractionEnabled { get; private set; } = true;

    protected override void OnCreated()
    {
        base.OnCreated();
        World.Ui.Pointers.IsBlocked = IsBlocked;
    }

    public void SetEnableComponents(bool enable) => InteractionEnabled = enable;

    public void AddAllowedObject(SceneObject? target)
    {
        if (target is null || allowedObjectsByTarget.ContainsKey(target))
            return;
        allowedObjects.AddRange(allowedObjectsByTarget[target] = GetInteractableObjects(target));
    }

    /// <summary>Takes a target's permissions back; what another target allows too stays allowed.</summary>
    public void RemoveAllowedObject(SceneObject? target)
    {
        if (target is null || !allowedObjectsByTarget.Remove(target, out var allowed))
            return;
        foreach (var one in allowed)
            allowedObjects.Remove(one);
        allowedObjects.RemoveAll(static one => one.IsDestroyed);
    }

    /// <summary>What has to be touchable so that a target can be used.</summary>
    public static List<SceneObject> GetInteractableObjects(SceneObject target) =>
        target.Get<ITouchParts>() is { } several ? [.. several.TouchParts]
        : target.Get<Control>() is not null ? [FaceOf(target)]
        : [target];

    /// <summary>What a finger meets on a control: its own picture or the first below it.</summary>
    static SceneObject FaceOf(SceneObject control) =>
        control.GetAllInBranch<Graphic>(withInactive: true).Find(static graphic => graphic.RaycastTarget)?.Object ?? control;

    /// <summary>Overlays, questions and errors above all scenes work at any time, and shield what lies below them.</summary>
    public bool IsBlocked(SceneObject? one)
    {
        if (InteractionEnabled || one is null || one.Tag == AlwaysAllowedTag || allowedObjects.Contains(one))
            return false;
        return one.GetInParents<Canvas>() is { } canvas ? canvas.SortOrder < ScreenOrder.LoadingOverlays : !IsAllowed(one);
    }

    // apart, so that an ordinary look allocates nothing
    bool IsAllowed(SceneObject one) => allowedObjects.Exists(allowed => IsPartOf(one, allowed) || IsPartOf(allowed, one));

    /// <summary>A thing of the world is touched at whatever belongs to it: a sign on it, the ground of its model.</summary>
    public static bool IsPartOf(SceneObject part, SceneObject whole)
    {
        for (var at = part; at is not null; at = at.Parent)
            if (at == whole)
                return true;
        return false;
    }
}
