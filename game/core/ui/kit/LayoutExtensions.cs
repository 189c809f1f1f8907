namespace Vantor.UI.Kit;

/// <summary>Methods that arrange the objects of a page. They add a child, or set the size or position of an object.</summary>
public static class LayoutExtensions
{
    public static SceneObject Child(this SceneObject parent, string name) => new(name, parent, rect: true);

    /// <summary>Adds a child that places its own children below each other, over its full width.</summary>
    public static SceneObject Column(this SceneObject parent,
        Action<SceneObject>? buildContent = null, float spacing = Theme.SpacingS, Insets padding = default, string name = "column") =>
        Line<ColumnLayout>(parent, name, buildContent, spacing, padding);

    /// <summary>Adds a child that places its own children side by side.</summary>
    public static SceneObject Row(this SceneObject parent,
        Action<SceneObject>? buildContent = null, float spacing = Theme.SpacingS, Insets padding = default, string name = "row") =>
        Line<RowLayout>(parent, name, buildContent, spacing, padding);

    /// <summary>Centres the children of a row vertically. They keep their own heights instead of being stretched.</summary>
    public static SceneObject CentreChildren(this SceneObject row)
    {
        var group = row.Get<RowLayout>()!;
        group.StretchesChildren = false;
        group.Alignment = new(0, 0.5f);
        return row;
    }

    static SceneObject Line<T>(SceneObject parent, string name, Action<SceneObject>? buildContent, float spacing, Insets padding) where T : LinearLayout, new()
    {
        var line = parent.Child(name);
        line.Add<T>(group =>
        {
            group.Spacing = spacing;
            group.Padding = padding;
        });
        buildContent?.Invoke(line);
        return line;
    }

    public static SceneObject Grid(this SceneObject parent, Vector2 cellSize,
        int columns = 0, float spacing = Theme.SpacingS, Action<SceneObject>? buildContent = null, string name = "grid")
    {
        var grid = parent.Child(name);
        grid.Add<GridLayout>(group =>
        {
            group.CellSize = cellSize;
            group.Columns = columns;
            group.Gap = new(spacing);
        });
        buildContent?.Invoke(grid);
        return grid;
    }

    /// <summary>Sets the size that the parent's layout gives to this object. With -1, the content decides.</summary>
    public static SceneObject SetSize(this SceneObject target, float width = -1, float height = -1, float grow = -1)
    {
        var element = target.Get<LayoutElement>() ?? target.Add<LayoutElement>();
        if (width >= 0)
        {
            element.Width = width;
            element.MinWidth = width;
        }
        if (height >= 0)
        {
            element.Height = height;
            element.MinHeight = height;
        }
        if (grow >= 0)
            element.FlexibleWidth = grow;
        return target;
    }

    /// <summary>Adds an empty child that takes all space that its siblings leave.</summary>
    public static void FlexibleSpace(this SceneObject parent)
    {
        var element = parent.Child("spring").SetSize(0, 0).Get<LayoutElement>()!;
        element.FlexibleWidth = 1;
        element.FlexibleHeight = 1;
    }

    /// <summary>Places an object at a point of its parent, from (0, 0) at the lower left to (1, 1). The parent's layout ignores it.</summary>
    public static SceneObject PinAt(this SceneObject target, Vector2 anchor, Vector2 size, Vector2 offset = default)
    {
        (target.Get<LayoutElement>() ?? target.Add<LayoutElement>()).IgnoresLayout = true;
        target.Rect!.PlaceAt(anchor, size, offset);
        return target;
    }

    /// <summary>Stretches an object over its whole parent. The parent's layout ignores it.</summary>
    public static SceneObject FillParent(this SceneObject target, float margin = 0)
    {
        (target.Get<LayoutElement>() ?? target.Add<LayoutElement>()).IgnoresLayout = true;
        target.Rect!.Stretch(margin);
        return target;
    }

    /// <summary>Adds a scroll view. <paramref name="buildContent"/> adds its content.</summary>
    public static ScrollView Scroll(this SceneObject parent, Action<SceneObject> buildContent,
        float height = -1, bool isHorizontal = false, float spacing = Theme.SpacingS, Insets padding = default)
    {
        var view = parent.Child("scroll").SetSize(height: height);
        view.Add<Mask>(mask => mask.Overhang = new(Theme.CardOverhang, isHorizontal ? Theme.CardOverhang : 0));
        view.Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        var content = isHorizontal ? view.Row(buildContent, spacing, padding, "content") : view.Column(buildContent, spacing, padding, "content");
        content.Add<TextureLayer>();
        content.Add<AutoSize>(fit =>
        {
            fit.Width = isHorizontal;
            fit.Height = !isHorizontal;
        });
        return view.Add<ScrollView>(scroll =>
        {
            scroll.Content = content.Rect!;
            scroll.Horizontal = isHorizontal;
            scroll.Vertical = !isHorizontal;
            scroll.Scrollbar = isHorizontal ? null : view.Scrollbar(isHorizontal);
        });
    }
}
