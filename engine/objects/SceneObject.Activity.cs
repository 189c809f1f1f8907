namespace Engine;

public sealed partial class SceneObject
{
    bool isActiveSelf = true;
    bool isActiveInHierarchy;

    /// <summary>True if this object is switched on. It is active only if all objects above it are switched on too.</summary>
    public bool IsActiveSelf
    {
        get => isActiveSelf;
        set
        {
            if (isActiveSelf == value || IsDestroyed)
                return;

            isActiveSelf = value;
            Parent?.ChildrenChanged();
            RefreshActive();
        }
    }

    public bool IsActiveInHierarchy => isActiveInHierarchy && !IsDestroyed;

    public void SetActive(bool active) => IsActiveSelf = active;

    internal void RefreshActive()
    {
        using var _ = World.DelayComponentCreation();
        SpreadActive(Parent?.isActiveInHierarchy ?? Scene?.IsActive ?? false);
    }

    void SpreadActive(bool isParentActive)
    {
        var active = isParentActive && isActiveSelf;
        if (active == isActiveInHierarchy)
            return;

        isActiveInHierarchy = active;
        for (var index = 0; index < components.Count; index++)
            World.UpdateActivity(components[index]);
        for (var index = 0; index < children.Count; index++)
            children[index].SpreadActive(active);
    }
}
