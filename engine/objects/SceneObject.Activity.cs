namespace Engine;

public sealed partial class SceneObject
{
    bool activeSelf = true;
    bool activeInHierarchy;

    /// <summary>True if this object is switched on. It is active only if all objects above it are switched on too.</summary>
    public bool ActiveSelf
    {
        get => activeSelf;
        set
        {
            if (activeSelf == value || IsDestroyed)
                return;
            activeSelf = value;
            Parent?.ChildrenChanged();
            RefreshActive();
        }
    }

    public bool ActiveInHierarchy => activeInHierarchy && !IsDestroyed;

    public void SetActive(bool active) => ActiveSelf = active;

    internal void RefreshActive()
    {
        using var _ = World.BeginBuild();
        SpreadActive(Parent?.activeInHierarchy ?? Scene?.IsActive ?? false);
    }

    void SpreadActive(bool isParentActive)
    {
        var active = isParentActive && activeSelf;
        if (active == activeInHierarchy)
            return;
        activeInHierarchy = active;
        for (var index = 0; index < components.Count; index++)
            World.UpdateActivity(components[index]);
        for (var index = 0; index < children.Count; index++)
            children[index].SpreadActive(active);
    }
}
