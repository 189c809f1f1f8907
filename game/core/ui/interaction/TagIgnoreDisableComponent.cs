namespace Vantor;

/// <summary>Keeps an object touchable while <see cref="InteractionManager"/> restricts touches.</summary>
public class TagIgnoreDisableComponent : Component
{
    /// <summary>True if all objects below this component's object stay touchable too.</summary>
    public bool addChildrens;

    /// <summary>The component's object and, if <see cref="addChildrens"/> is true, all objects below it.</summary>
    readonly List<SceneObject> _childrens = [];

    protected override void OnStarted() => KeepTouchable(Object);

    /// <summary>Keeps an object touchable and, if <see cref="addChildrens"/> is true, all objects below it.</summary>
    void KeepTouchable(SceneObject target)
    {
        InteractionManager.Instance.AddAllowedObject(target);
        _childrens.Add(target);
        if (!addChildrens)
            return;

        foreach (var child in target.Children)
            KeepTouchable(child);
    }

    protected override void OnDestroyed()
    {
        foreach (var allowedObject in _childrens)
            InteractionManager.InstanceOrNull?.RemoveAllowedObject(allowedObject);
    }
}
