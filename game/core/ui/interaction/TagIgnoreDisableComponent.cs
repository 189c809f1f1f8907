namespace Vantor;

/// <summary>Keeps an object touchable while <see cref="InteractionManager"/> restricts touches.</summary>
public class TagIgnoreDisableComponent : Component
{
    /// <summary>Keeps all its children touchable too.</summary>
    public bool addChildrens;

    readonly List<SceneObject> _childrens = [];

    protected override void OnStarted() => Add(Object);

    void Add(SceneObject one)
    {
        _childrens.Add(one);
        InteractionManager.Instance.AddAllowedObject(one);
        foreach (var child in addChildrens ? one.Children : [])
            Add(child);
    }

    protected override void OnDestroyed()
    {
        foreach (var one in _childrens)
            InteractionManager.InstanceOrNull?.RemoveAllowedObject(one);
    }
}
