namespace Engine;

/// <summary>Calculates all layouts: first the widths, then the heights, which can depend on the widths. Each of these two runs first adds up the sizes that
/// objects need, from the innermost ones to the canvas. Then it distributes the available space, from the canvas inwards.</summary>
public sealed class LayoutUpdater
{
    const int MaxRounds = 3;

    int settledChangeCount = -1;

    internal void Update(Ui ui)
    {
        // one layout can change what another one has measured, so everything is calculated up to three times
        for (var round = 0; round < MaxRounds && settledChangeCount != ui.LayoutChangeCount; round++)
        {
            settledChangeCount = ui.LayoutChangeCount;
            for (var index = 0; index < ui.Canvases.Count; index++)
                UpdateLayoutsInBranch(ui.Canvases[index].Object);
        }

        settledChangeCount = ui.LayoutChangeCount;
    }

    /// <summary>Immediately updates the layouts of an object and of everything below it.</summary>
    public static void UpdateLayoutsInBranch(SceneObject branch)
    {
        for (var axis = 0; axis < 2; axis++)
        {
            MeasureBranch(branch, axis);
            ArrangeBranch(branch, axis);
        }
    }

    static void MeasureBranch(SceneObject at, int axis)
    {
        if (!at.IsActiveSelf)
            return;

        for (var index = 0; index < at.ChildList.Count; index++)
            MeasureBranch(at.ChildList[index], axis);
        if (FindLayout(at) is not { } group)
            return;

        if (axis == 0)
            group.CollectChildren();
        group.MeasureChildren(axis);
    }

    static void ArrangeBranch(SceneObject at, int axis)
    {
        if (!at.IsActiveSelf)
            return;

        if (at.Get<AutoSize>() is { IsActiveAndEnabled: true } fit && (axis == 0 ? fit.FitsWidthToContent : fit.FitsHeightToContent))
        {
            var size = at.Rect!.Size;
            size[axis] = MeasureObject(at, axis).Preferred;
            at.Rect.Size = size;
        }

        FindLayout(at)?.ArrangeChildren(axis);
        for (var index = 0; index < at.ChildList.Count; index++)
            ArrangeBranch(at.ChildList[index], axis);
    }

    static Layout? FindLayout(SceneObject at) => at.Get<Layout>() is { Enabled: true } group ? group : null;

    /// <summary>Returns the size that an object needs: the largest one that its components need, unless a <see cref="LayoutElement"/> sets another. An object
    /// without such components keeps its current size.</summary>
    internal static LayoutSize MeasureObject(SceneObject item, int axis)
    {
        var size = new LayoutSize();
        LayoutElement? element = null;
        var asks = false;
        foreach (var component in item.ComponentList)
        {
            element ??= component as LayoutElement;
            if (component is not ILayoutItem { } measured || !component.Enabled)
                continue;
            asks = true;
            var wish = measured.Measure(axis);
            size = new LayoutSize(MathF.Max(size.Minimum, wish.Minimum), MathF.Max(size.Preferred, wish.Preferred), MathF.Max(size.Flexible, wish.Flexible));
        }

        if (!asks)
            size = new LayoutSize(0, item.Rect!.SizeDelta[axis]);
        return element?.ApplyTo(size, axis) ?? size;
    }
}
