namespace Engine;

/// <summary>Brings layouts up to date: widths from the inside out and back, then heights, which may depend on them.</summary>
public sealed class Layouts
{
    const int MostRounds = 3;

    int settledAt = -1;

    internal void Settle(Ui ui)
    {
        // a layout that changes what another one measures gets a further round
        for (var round = 0; round < MostRounds && settledAt != ui.LayoutChanges; round++)
        {
            settledAt = ui.LayoutChanges;
            for (var index = 0; index < ui.Canvases.Count; index++)
                Rebuild(ui.Canvases[index].Object);
        }
        settledAt = ui.LayoutChanges;
    }

    /// <summary>Lays out a branch at once.</summary>
    public static void Rebuild(SceneObject branch)
    {
        for (var axis = 0; axis < 2; axis++)
        {
            Sum(branch, axis);
            Arrange(branch, axis);
        }
    }

    static void Sum(SceneObject at, int axis)
    {
        if (!at.ActiveSelf)
            return;
        for (var index = 0; index < at.ChildList.Count; index++)
            Sum(at.ChildList[index], axis);
        if (GroupOf(at) is not { } group)
            return;
        if (axis == 0)
            group.Collect();
        group.Sum(axis);
    }

    static void Arrange(SceneObject at, int axis)
    {
        if (!at.ActiveSelf)
            return;
        if (at.Get<FitSize>() is { IsActiveAndEnabled: true } fit && (axis == 0 ? fit.Width : fit.Height))
        {
            var size = at.Rect!.Size;
            size[axis] = Measure(at, axis).Preferred;
            at.Rect.Size = size;
        }
        GroupOf(at)?.Arrange(axis);
        for (var index = 0; index < at.ChildList.Count; index++)
            Arrange(at.ChildList[index], axis);
    }

    static LayoutGroup? GroupOf(SceneObject at) => at.Get<LayoutGroup>() is { Enabled: true } group ? group : null;

    /// <summary>What an object would like to have: the most that one of its components asks for, unless a layout element
    /// says otherwise. One that asks for nothing keeps the size that it has.</summary>
    internal static LayoutSize Measure(SceneObject item, int axis)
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
            size = new LayoutSize(MathF.Max(size.Least, wish.Least), MathF.Max(size.Preferred, wish.Preferred), MathF.Max(size.Flexible, wish.Flexible));
        }
        if (!asks)
            size = new LayoutSize(0, item.Rect!.SizeDelta[axis]);
        return element?.Over(size, axis) ?? size;
    }
}
