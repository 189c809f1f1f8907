namespace Engine;

/// <summary>Calculates all layouts: first the widths, then the heights, which can depend on the widths. Each of these two runs first adds up the sizes that
/// objects need, from the innermost ones to the canvas. Then it distributes the available space, from the canvas inwards.</summary>
public sealed class LayoutUpdater
{
    const int MaxRounds = 3;

    /// <summary>The value of <see cref="Ui.LayoutChangeCount"/> up to which all changes have been handled.</summary>
    int handledChangeCount = -1;

    /// <summary>Updates the layouts of all canvases if something has changed since the last call.</summary>
    internal void Update(Ui ui)
    {
        // one layout can change what another one has measured, so everything is calculated up to three times
        for (var round = 0; round < MaxRounds && handledChangeCount != ui.LayoutChangeCount; round++)
        {
            handledChangeCount = ui.LayoutChangeCount;
            for (var index = 0; index < ui.Canvases.Count; index++)
                UpdateLayoutsInBranch(ui.Canvases[index].Object);
        }

        // the changes made by the last round itself don't count, so that layouts which never agree aren't calculated in every step
        handledChangeCount = ui.LayoutChangeCount;
    }

    /// <summary>Immediately updates the layouts of an object and of everything below it.</summary>
    public static void UpdateLayoutsInBranch(SceneObject branch)
    {
        MeasureBranch(branch, LayoutAxis.Horizontal);
        ArrangeBranch(branch, LayoutAxis.Horizontal);

        MeasureBranch(branch, LayoutAxis.Vertical);
        ArrangeBranch(branch, LayoutAxis.Vertical);
    }

    /// <summary>Calculates the sizes that all layouts in a branch need on an axis. The innermost layouts come first, because the outer ones need their
    /// sizes.</summary>
    static void MeasureBranch(SceneObject branch, int axis)
    {
        if (!branch.IsActiveSelf)
            return;

        for (var index = 0; index < branch.ChildList.Count; index++)
            MeasureBranch(branch.ChildList[index], axis);

        var layout = GetEnabledLayout(branch);
        if (layout is null)
            return;

        // the vertical run, which follows, uses the same children
        if (axis == LayoutAxis.Horizontal)
            layout.CollectChildren();
        layout.MeasureChildren(axis);
    }

    /// <summary>Sets the sizes and positions on an axis for all objects in a branch that are in a layout or have an <see cref="AutoSize"/>. The outermost
    /// objects come first, because the inner ones share their space.</summary>
    static void ArrangeBranch(SceneObject branch, int axis)
    {
        if (!branch.IsActiveSelf)
            return;

        if (FitsSizeToContent(branch, axis))
        {
            var size = branch.Rect!.Size;
            size[axis] = MeasureObject(branch, axis).Preferred;
            branch.Rect.Size = size;
        }

        GetEnabledLayout(branch)?.ArrangeChildren(axis);
        for (var index = 0; index < branch.ChildList.Count; index++)
            ArrangeBranch(branch.ChildList[index], axis);
    }

    static bool FitsSizeToContent(SceneObject sceneObject, int axis)
    {
        var autoSize = sceneObject.Get<AutoSize>();
        if (autoSize is not { IsActiveAndEnabled: true })
            return false;

        return axis == LayoutAxis.Horizontal ? autoSize.FitsWidthToContent : autoSize.FitsHeightToContent;
    }

    static Layout? GetEnabledLayout(SceneObject sceneObject)
    {
        var layout = sceneObject.Get<Layout>();
        return layout is { Enabled: true } ? layout : null;
    }

    /// <summary>Returns the size that an object needs: the largest one that its components need, unless a <see cref="LayoutElement"/> sets another. An object
    /// without such components keeps its current size.</summary>
    internal static LayoutSize MeasureObject(SceneObject sceneObject, int axis)
    {
        var contentSize = new LayoutSize();
        var hasContent = false;
        LayoutElement? layoutElement = null;
        foreach (var component in sceneObject.ComponentList)
        {
            layoutElement ??= component as LayoutElement;
            if (component is not ILayoutItem content || !component.Enabled)
                continue;

            hasContent = true;
            contentSize = LayoutSize.Max(contentSize, content.Measure(axis));
        }

        if (!hasContent)
            contentSize = new LayoutSize(0, sceneObject.Rect!.SizeDelta[axis]);
        return layoutElement?.GetSize(contentSize, axis) ?? contentSize;
    }
}
