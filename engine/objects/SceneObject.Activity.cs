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
            Parent?.ReportLayoutChange();
            UpdateActivity();
        }
    }

    /// <summary>True if this object, all objects above it and its scene are switched on.</summary>
    public bool IsActiveInHierarchy => isActiveInHierarchy && !IsDestroyed;

    public void SetActive(bool active) => IsActiveSelf = active;

    /// <summary>True if the parent is active or, without a parent, if the scene is.</summary>
    bool IsParentActive => Parent?.isActiveInHierarchy ?? Scene.IsActive;

    /// <summary>Starts or stops the components of this object and of all objects below it. Called after this object or its scene was switched on or off, or
    /// after it was moved to another parent.</summary>
    internal void UpdateActivity()
    {
        using var _ = World.DelayComponentCreation();
        UpdateBranchActivity(IsParentActive);
    }

    void UpdateBranchActivity(bool isParentActive)
    {
        var isActive = isParentActive && isActiveSelf;
        if (isActive == isActiveInHierarchy)
            return;

        isActiveInHierarchy = isActive;

        // uses indexes instead of foreach, because a component that stops may add or remove components and objects
        for (var index = 0; index < components.Count; index++)
            World.UpdateActivity(components[index]);
        for (var index = 0; index < children.Count; index++)
            children[index].UpdateBranchActivity(isActive);
    }
}
