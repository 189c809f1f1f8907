namespace Vantor;

/// <summary>Stays touchable while the game guides the player.</summary>
public class TagIgnoreDisableComponent : Component
{
    /// <summary>All that stands below it too.</summary>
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
            InteractionManager.InstanceOrNone?.RemoveAllowedObject(one);
    }
}
